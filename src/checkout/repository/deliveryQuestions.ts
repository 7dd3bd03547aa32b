import type { Answer } from '#/core/repository/http'

/*
 * The service keeps one delivery for each cart: that of the last question, whoever asked. A slow one may be taken up long after
 * its page was left: an order that is sent meanwhile would get its delivery. Deliveries are named by `deliveryOf`.
 */

/** The questions without an answer yet, and the delivery that each brings onto its cart. */
const underWay = new Map<Promise<unknown>, string>()
/** The delivery that the service's cart holds, or the question that is changing it; nothing while nobody knows. */
let held: string | symbol | undefined

export const isHeld = (delivery: string) => held === delivery

export async function askFor(delivery: string, ask: () => Promise<Answer>) {
  // one for the delivery that is held takes nothing away, though it may stay without an answer
  let isKnown = isHeld(delivery)
  const mine = isKnown ? delivery : Symbol()
  held = mine
  const question = ask()
  underWay.set(question, delivery)
  try {
    const answer = await question
    isKnown ||= answer.isOk
    return answer
  } finally {
    underWay.delete(question)
    // where another question has come between, nobody knows which was the last
    held = isKnown && held === mine ? delivery : undefined
  }
}

/** Ends once nobody asks for another delivery of that cart any more. Those for this one may stay without an answer. */
export async function othersAreAnswered(delivery: string) {
  const cart = delivery.slice(0, delivery.indexOf(',') + 1)
  const others = [...underWay].filter(([, each]) => each.startsWith(cart) && each !== delivery)
  await Promise.allSettled(others.map(([question]) => question))
}
