import { wait } from '#/platform/wait'

/*
 * The questions under way that bring a delivery onto the service's cart, in all tabs. A slow one may be taken up long after
 * its page was left: an order that is sent meanwhile would get its delivery.
 */

/** By then every question has ended. A tab that the phone has put to sleep must not hold up an order. */
const longestQuestion = 15_000
/** Without locks (an address that isn't secure) this tab knows of its own ones. */
const underWay = new Map<Promise<unknown>, string>()

/** The delivery is named by `deliveryOf`, which begins with the cart. */
export function askFor<R>(delivery: string, ask: () => Promise<R>): Promise<R> {
  // at once: a lock comes only after the page is drawn, or after an order
  const question = ask()
  if (navigator.locks) {
    void navigator.locks.request(delivery, { mode: 'shared' }, () => question.catch(() => undefined))
    return question
  }
  const end = () => underWay.delete(question)
  underWay.set(question, delivery)
  question.then(end, end)
  return question
}

/** Ends once nobody asks for another delivery of that cart any more. Those for this one may stay without an answer. */
export async function othersAreAnswered(delivery: string) {
  const cart = delivery.slice(0, delivery.indexOf(',') + 1)
  const isOther = (each: string) => each.startsWith(cart) && each !== delivery
  if (!navigator.locks) {
    const others = [...underWay].filter(([, each]) => isOther(each)).map(([question]) => question)
    await Promise.race([Promise.allSettled(others), wait(longestQuestion)])
    return
  }
  const { held = [], pending = [] } = await navigator.locks.query()
  const others = new Set([...held, ...pending].map(({ name }) => name!).filter(isOther))
  const signal = AbortSignal.timeout(longestQuestion)
  await Promise.allSettled([...others].map(each => navigator.locks.request(each, { signal }, async () => undefined)))
}
