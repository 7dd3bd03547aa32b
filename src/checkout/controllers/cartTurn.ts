import { wait } from '#/platform/wait'

/** By then the longest order is through. A tab that the phone has put to sleep must not keep the cart for ever. */
const longestTurn = 150_000

let last: Promise<unknown> = Promise.resolve()

/** Runs works one after another, in all tabs together. Without locks (an address that isn't secure) this tab keeps its own order. */
export function inCartTurn<R>(work: () => Promise<R>): Promise<R> {
  if (navigator.locks) return withLock(work)
  const turn = Promise.race([last, wait(longestTurn)]).then(work)
  last = turn.catch(() => undefined)
  return turn
}

async function withLock<R>(work: () => Promise<R>): Promise<R> {
  let hasBegun = false
  const begin = () => {
    hasBegun = true
    return work()
  }
  try {
    return await navigator.locks.request('cart', { signal: AbortSignal.timeout(longestTurn) }, begin)
  } catch (error) {
    if (hasBegun) throw error
    return work()
  }
}
