import { inTurn } from '#/core/functions/inTurn'

/** By then the longest order is through. A tab that the phone has put to sleep must not keep the cart for ever. */
const longestTurn = 150_000

/** Runs works one after another, in all tabs together. Without locks (an address that isn't secure) this tab keeps its own order. */
export const inCartTurn = <R>(work: () => Promise<R>): Promise<R> =>
  navigator.locks ? withLock(work) : inTurn('cart', work, longestTurn)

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
