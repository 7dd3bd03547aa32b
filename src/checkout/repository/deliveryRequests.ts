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
  // a cart that already has this delivery keeps it, even if the request fails
  let hasDelivery = isCurrentDelivery(delivery)
  // each change has its own symbol, so that it notices if another change has begun meanwhile
  const mark = hasDelivery ? delivery : Symbol('changing')
  currentDelivery = mark
  const request = send()
  pendingRequests.set(request, delivery)
  try {
    const answer = await request
    if (answer.isOk) hasDelivery = true
    return answer
  } finally {
    pendingRequests.delete(request)
    // if two changes overlap, it is unknown which of them the service has applied last
    const hasOtherChange = currentDelivery !== mark
    currentDelivery = hasDelivery && !hasOtherChange ? delivery : undefined
  }
}

/** Waits for the requests that set another delivery of the same cart. All others are harmless, and may never get an answer. */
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
