import type { Answer } from '#/core/repository/http'

/*
 * Each request for the totals of a cart also sets the cart's delivery. The service may apply a slow request long after its page was
 * closed, and an order would then get the wrong delivery. So the app tracks here which delivery the service's cart has.
 */

/** The requests that are still running, each with the `getDeliveryKey` of its delivery. */
const pendingRequests = new Map<Promise<unknown>, string>()
/** The key of the current delivery. A symbol while a request changes the delivery, undefined if it is unknown. */
let currentDelivery: string | symbol | undefined

export const isCurrentDelivery = (delivery: string) => currentDelivery === delivery

/** Sends a request that sets the delivery of the service's cart, and remembers whether it has worked. */
export async function sendDeliveryRequest(delivery: string, send: () => Promise<Answer>) {
  const hadDelivery = isCurrentDelivery(delivery)
  // a request that changes the delivery gets its own symbol, to notice at its end if another change has begun meanwhile
  const mark = hadDelivery ? delivery : Symbol('changing')
  currentDelivery = mark
  const request = send()
  pendingRequests.set(request, delivery)
  let isAccepted = false
  try {
    const answer = await request
    isAccepted = answer.isOk
    return answer
  } finally {
    pendingRequests.delete(request)
    const hasOtherChange = currentDelivery !== mark
    // it is unknown which of two overlapping changes the service has applied last
    if (hasOtherChange) currentDelivery = undefined
    // a cart that already had this delivery keeps it, even if the request has failed
    else if (!hadDelivery) currentDelivery = isAccepted ? delivery : undefined
  }
}

/**
 * Waits for the running requests that would give this cart a different delivery. It doesn't wait for other requests, because they
 * do no harm and may never get an answer.
 */
export async function waitForOtherDeliveries(delivery: string) {
  // the keys of one cart begin alike, for example with "[7,"
  const cartPrefix = delivery.slice(0, delivery.indexOf(',') + 1)
  const otherRequests: Promise<unknown>[] = []
  for (const [request, key] of pendingRequests) {
    const isOtherDelivery = key.startsWith(cartPrefix) && key !== delivery
    if (isOtherDelivery) otherRequests.push(request)
  }
  await Promise.allSettled(otherRequests)
}
