import type { Answer } from '#/core/repository/http'

/*
 * Each request for the totals of a cart also sets the cart's delivery. The service may apply a slow request long after its page
 * was closed, and an order would then get the wrong delivery. So the app tracks here which delivery the service's cart has.
 */

/**
 * The requests that are still running, each with a key for the delivery that it sets, such as `[7,"01001000",0,false,false]`: the
 * cart, the postal code, the store for a pickup (0 for none), whether the alternative option is chosen, and whether express is.
 */
const pendingRequests = new Map<Promise<unknown>, string>()

/** The key of the delivery that the service's cart has. Undefined if it is unknown. */
let currentDelivery: string | undefined
/** Increases whenever the delivery becomes unknown, so that requests that are still running notice it. */
let deliveryVersion = 0

export const isCurrentDelivery = (deliveryKey: string) => currentDelivery === deliveryKey

function forgetCurrentDelivery() {
  currentDelivery = undefined
  deliveryVersion++
}

/** Sends a request that sets the delivery of the service's cart, and keeps in `currentDelivery` which one the cart has. */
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
