import type { Answer } from '#/core/repository/http'

/*
 * Each request for the totals of a cart also sets the cart's delivery. The service may apply a slow request long after its page
 * was closed, and an order would then get the wrong delivery. So the app tracks here which delivery the service's cart has.
 */

// In this file, a delivery is a text such as `[7,"01001000",0,false,false]`: the cart, the postal code, the store where the
// customer picks the order up (0 for none), whether the alternative option is chosen, and whether the express delivery is.

/** The requests that are still running, each with the delivery that it sets. */
const pendingRequests = new Map<Promise<unknown>, string>()
/**
 * The delivery of the service's cart:
 *
 * - text: the delivery is known.
 * - symbol: a request is replacing the delivery. Each such request has its own symbol.
 * - undefined: the delivery is unknown.
 */
let currentDelivery: string | symbol | undefined

export const isCurrentDelivery = (delivery: string) => currentDelivery === delivery

/** Sends a request that sets the delivery of the service's cart, and keeps in `currentDelivery` which delivery the cart has. */
export async function sendDeliveryRequest(delivery: string, send: () => Promise<Answer>) {
  const hadDelivery = isCurrentDelivery(delivery)
  // until the answer comes, `currentDelivery` is a `Symbol`, which equals no delivery, unless the cart has this delivery already
  const deliveryWhileWaiting = hadDelivery ? delivery : Symbol('changing')
  currentDelivery = deliveryWhileWaiting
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
    // if another request has changed `currentDelivery`, nobody knows which of the two deliveries the service has applied last
    const isUnchanged = currentDelivery === deliveryWhileWaiting
    currentDelivery = isUnchanged && hasDelivery ? delivery : undefined
  }
}

/** Waits for the running requests that set another delivery for the same cart. */
export async function waitForConflictingRequests(delivery: string) {
  // don't wait for requests that can't change the delivery of this cart, because they may never get an answer
  const isConflicting = (other: string) => other !== delivery && readCartId(other) === readCartId(delivery)
  const requests = [...pendingRequests.keys()]
  const conflictingRequests = requests.filter(request => isConflicting(pendingRequests.get(request)!))
  await Promise.allSettled(conflictingRequests)
}

/** Returns 7 for the delivery `[7,"01001000",0,false,false]`. */
const readCartId = (delivery: string): number => JSON.parse(delivery)[0]
