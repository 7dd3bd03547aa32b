import type { Answer } from '#/core/repository/http'

/*
 * The service keeps one delivery for each cart: that of the last question, whoever asked. A slow one may be taken up long after
 * its page was left: an order that is sent meanwhile would get its delivery. Deliveries are named by `getDeliveryKey`.
 */

/** The questions without an answer yet, and the delivery that each brings onto its cart. */
const pendingRequests = new Map<Promise<unknown>, string>()
/** The delivery that the service's cart holds, or the question that is changing it; nothing while nobody knows. */
let currentDelivery: string | symbol | undefined

export const isCurrentDelivery = (delivery: string) => currentDelivery === delivery

export async function sendDeliveryRequest(delivery: string, ask: () => Promise<Answer>) {
  // one for the delivery that is held takes nothing away, though it may stay without an answer
  let isKnown = isCurrentDelivery(delivery)
  const mine = isKnown ? delivery : Symbol()
  currentDelivery = mine
  const question = ask()
  pendingRequests.set(question, delivery)
  try {
    const answer = await question
    isKnown ||= answer.isOk
    return answer
  } finally {
    pendingRequests.delete(question)
    // where another question has come between, nobody knows which was the last
    currentDelivery = isKnown && currentDelivery === mine ? delivery : undefined
  }
}

/** Ends once nobody asks for another delivery of that cart any more. Those for this one may stay without an answer. */
export async function waitForOtherDeliveries(delivery: string) {
  const cart = delivery.slice(0, delivery.indexOf(',') + 1)
  const others = [...pendingRequests].filter(([, each]) => each.startsWith(cart) && each !== delivery)
  await Promise.allSettled(others.map(([question]) => question))
}
