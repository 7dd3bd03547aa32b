import type { Answer } from '#/core/repository/http'

/*
 * Each request for the totals of a cart also sets the cart's delivery. The service may apply a slow request long after its page
 * was closed, and an order would then get the wrong delivery. So the app tracks here which delivery the service's cart has.
 */

/**
 * The requests that are still running, each with the key of the delivery that it sets, such as `[7,"01001000",0,false,false]`:
 * the cart, the postal code, the pickup store (0 for none), true for fewer but later parcels, and true for the express delivery.
 */
const pendingRequests = new Map<Promise<unknown>, string>()

/** The key of the delivery that the service's cart has. Undefined if it is unknown. */
let currentDelivery: string | undefined
/** Increases whenever `currentDelivery` becomes unknown. So a request can tell whether another one has overlapped with it. */
let deliveryVersion = 0

export const isCurrentDelivery = (deliveryKey: string) => currentDelivery === deliveryKey

function forgetCurrentDelivery() {
  currentDelivery = undefined
  deliveryVersion++
}

/** Sends a request that sets the delivery of the service's cart, and updates `currentDelivery`. */
export async function sendDeliveryRequest(deliveryKey: string, send: () => Promise<Answer>) {
  if (!isCurrentDelivery(deliveryKey)) forgetCurrentDelivery() // it is unknown until the answer comes
  const versionAtStart = deliveryVersion
  const request = send()
  pendingRequests.set(request, deliveryKey)
  try {
    const answer = await request
    if (answer.isOk) currentDelivery = deliveryKey
    return answer
  } finally {
    pendingRequests.delete(request)
    const hasOverlapped = deliveryVersion !== versionAtStart // with a request that may have set another delivery
    if (hasOverlapped) forgetCurrentDelivery() // the service may have applied the two requests in either order
  }
}

/** Waits for the running requests that set a delivery other than `deliveryKey` for the same cart. */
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
