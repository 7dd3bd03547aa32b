import type { Answer } from '#/core/repository/http'

/*
 * Each request for the totals of a cart also sets the cart's delivery. The service may apply a slow request long after its page
 * was closed, and an order would then get the wrong delivery. So the app tracks here which delivery the service's cart has.
 */

// In this file, a delivery is the text that `getDeliveryKey` returns.

/** The requests that are still running, each with the delivery that it sets. */
const pendingRequests = new Map<Promise<unknown>, string>()
/** The delivery of the service's cart. A symbol, which equals no delivery, while a request replaces it. Undefined if unknown. */
let currentDelivery: string | symbol | undefined

export const isCurrentDelivery = (delivery: string) => currentDelivery === delivery

/** Sends a request that sets the delivery of the service's cart. If the service accepts it, this delivery is the current one. */
export async function sendDeliveryRequest(delivery: string, send: () => Promise<Answer>) {
  const hadDelivery = isCurrentDelivery(delivery)
  const ownMark = hadDelivery ? delivery : Symbol('changing') // differs from the mark of every other change
  currentDelivery = ownMark
  const request = send()
  pendingRequests.set(request, delivery)
  let isAccepted = false
  try {
    const answer = await request
    isAccepted = answer.isOk
    return answer
  } finally {
    pendingRequests.delete(request)
    // a cart that already had this delivery keeps it, even if the request has failed
    const hasDelivery = hadDelivery || isAccepted
    // if another request has replaced the mark, it is unknown which of the two deliveries the service has applied last
    const hasOtherChange = currentDelivery !== ownMark
    currentDelivery = hasDelivery && !hasOtherChange ? delivery : undefined
  }
}

/**
 * Waits for the running requests that would give the same cart a different delivery. It doesn't wait for other requests, because
 * they do no harm and may never get an answer.
 */
export async function waitForOtherDeliveries(delivery: string) {
  const isHarmful = (other: string) => other !== delivery && readCartId(other) === readCartId(delivery)
  const harmfulRequests = [...pendingRequests].filter(([, other]) => isHarmful(other)).map(([request]) => request)
  await Promise.allSettled(harmfulRequests)
}

/** Returns 7 for the delivery `[7,"01001000",0,false,false]`. */
const readCartId = (delivery: string): number => JSON.parse(delivery)[0]
