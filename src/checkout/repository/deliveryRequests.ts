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
 * What the app knows about the service's cart. Without a `delivery`, it is unknown which one the cart has. Each request that
 * changes the delivery replaces this record.
 */
let serverCart: { delivery?: string } = {}

export const isCurrentDelivery = (delivery: string) => serverCart.delivery === delivery

/** Sends a request that sets the delivery of the service's cart, and keeps in `serverCart` which delivery the cart has. */
export async function sendDeliveryRequest(delivery: string, send: () => Promise<Answer>) {
  const isChange = !isCurrentDelivery(delivery)
  if (isChange) serverCart = {} // the delivery is unknown until the answer comes
  const cartAtStart = serverCart
  const request = send()
  pendingRequests.set(request, delivery)
  try {
    const answer = await request
    if (answer.isOk) cartAtStart.delivery = delivery
    return answer
  } finally {
    pendingRequests.delete(request)
    const hasOtherRequestChangedCart = serverCart !== cartAtStart
    // nobody knows which of the two deliveries the service has applied last
    if (hasOtherRequestChangedCart) serverCart = {}
  }
}

/** Waits for the running requests that set another delivery for the same cart. */
export async function waitForConflictingRequests(delivery: string) {
  const conflictingRequests: Promise<unknown>[] = []
  for (const [request, otherDelivery] of pendingRequests) {
    const isSameCart = readCartId(otherDelivery) === readCartId(delivery)
    if (isSameCart && otherDelivery !== delivery) conflictingRequests.push(request)
  }
  await Promise.allSettled(conflictingRequests)
}

/** Returns 7 for the delivery `[7,"01001000",0,false,false]`. */
const readCartId = (delivery: string): number => JSON.parse(delivery)[0]
