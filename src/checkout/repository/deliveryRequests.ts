import type { Answer } from '#/core/repository/http'

/*
 * Each request for the totals of a cart also sets the cart's delivery. The service may apply a slow request long after its page
 * was closed, and an order would then get the wrong delivery. So the app tracks here which delivery the service's cart has.
 */

// A delivery key is a text such as `[7,"01001000",0,false,false]`: the cart, the postal code, the store where the customer picks
// the order up (0 for none), whether the alternative option is chosen, and whether the express delivery is.

/** The requests that are still running, each with the key of the delivery that it sets. */
const pendingRequests = new Map<Promise<unknown>, string>()

/**
 * What the app knows about the service's cart. Without a `deliveryKey`, it is unknown which delivery the cart has. A request that
 * changes the delivery puts a new object here, so that requests that are still running notice the change.
 */
let serverCart: { deliveryKey?: string } = {}

export const isCurrentDelivery = (deliveryKey: string) => serverCart.deliveryKey === deliveryKey

/** Sends a request that sets the delivery of the service's cart, and keeps in `serverCart` which delivery the cart has. */
export async function sendDeliveryRequest(deliveryKey: string, send: () => Promise<Answer>) {
  const isChange = !isCurrentDelivery(deliveryKey)
  if (isChange) serverCart = {} // the delivery is unknown until the answer comes
  const cartAtStart = serverCart
  const request = send()
  pendingRequests.set(request, deliveryKey)
  try {
    const answer = await request
    if (answer.isOk) cartAtStart.deliveryKey = deliveryKey
    return answer
  } finally {
    pendingRequests.delete(request)
    const hasOtherRequestChangedCart = serverCart !== cartAtStart // each change creates a new object
    // the service may have applied the two requests in either order, so forget which delivery the cart has
    if (hasOtherRequestChangedCart) serverCart = {}
  }
}

/** Waits for the running requests that set another delivery for the same cart. */
export async function waitForConflictingRequests(deliveryKey: string) {
  const conflictingRequests: Promise<unknown>[] = []
  for (const [request, otherKey] of pendingRequests) {
    const isSameCart = readCartId(otherKey) === readCartId(deliveryKey)
    if (isSameCart && otherKey !== deliveryKey) conflictingRequests.push(request)
  }
  await Promise.allSettled(conflictingRequests)
}

/** Reads the first value of a delivery key: 7 from `[7,"01001000",0,false,false]`. */
const readCartId = (deliveryKey: string): number => JSON.parse(deliveryKey)[0]
