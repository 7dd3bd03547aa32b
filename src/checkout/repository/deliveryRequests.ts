import type { Answer } from '#/core/repository/http'

/*
 * Each request for the totals of a cart also sets the cart's delivery. The service may apply a slow request long after its page was
 * closed, and an order would then get the wrong delivery. So the app tracks here which delivery the service's cart has.
 */

/** The requests that are still running, each with the key of its delivery: see `getDeliveryKey`. */
const pendingRequests = new Map<Promise<unknown>, string>()
/** The key of the delivery that the service's cart has. A symbol while a request changes it, undefined if it is unknown. */
let currentDelivery: string | symbol | undefined

export const isCurrentDelivery = (delivery: string) => currentDelivery === delivery

/** Sends a request that sets the delivery of the service's cart. If it works, remembers this delivery as the current one. */
export async function sendDeliveryRequest(delivery: string, send: () => Promise<Answer>) {
  const hadDelivery = isCurrentDelivery(delivery)
  // each change has its own symbol, so that it notices at its end if another change has begun
  const ownMark = hadDelivery ? delivery : Symbol('changing')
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
    // it is unknown which of two overlapping changes the service has applied last
    const hasOtherChange = currentDelivery !== ownMark
    currentDelivery = hasDelivery && !hasOtherChange ? delivery : undefined
  }
}

/**
 * Waits for the running requests that would give this cart a different delivery. It doesn't wait for other requests, because they
 * do no harm and may never get an answer.
 */
export async function waitForOtherDeliveries(delivery: string) {
  const isOtherDelivery = (key: string) => key !== delivery && readCartId(key) === readCartId(delivery)
  const otherRequests = [...pendingRequests].filter(([, key]) => isOtherDelivery(key))
  await Promise.allSettled(otherRequests.map(([request]) => request))
}

/** Returns 7 for the delivery key `[7,"01001000",0,false,false]`. */
const readCartId = (deliveryKey: string): number => JSON.parse(deliveryKey)[0]
