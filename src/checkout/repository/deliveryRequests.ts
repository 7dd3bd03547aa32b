import type { Answer } from '#/core/repository/http'

/*
 * The service keeps one delivery for each cart: that of the latest request for the cart's totals, whichever page sent it. It may
 * apply a slow request long after that page was closed, and an order that is sent meanwhile gets the wrong delivery. So the app
 * tracks here which delivery the service's cart has. `getDeliveryKey` returns the key of a delivery.
 */

/** Requests without an answer yet, each with the key of the delivery that it puts onto its cart. */
const pendingRequests = new Map<Promise<unknown>, string>()
/** The key of the delivery that the service's cart has. While a request changes it, a symbol. Undefined if it is unknown. */
let currentDelivery: string | symbol | undefined

export const isCurrentDelivery = (delivery: string) => currentDelivery === delivery

/** Sends a request that puts a delivery onto the service's cart, and remembers whether the cart has it then. */
export async function sendRequestAndTrackDelivery(delivery: string, send: () => Promise<Answer>) {
  // a cart that already has this delivery keeps it, even if the request fails
  let hasDelivery = isCurrentDelivery(delivery)
  // the symbol lets this request see later whether another one has changed the delivery meanwhile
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
    // if two changes overlap, nobody knows which of them the service has applied last
    const hasOtherChange = currentDelivery !== mark
    currentDelivery = hasDelivery && !hasOtherChange ? delivery : undefined
  }
}

/**
 * Waits until no request for another delivery of the same cart is pending. Requests for the given delivery don't matter: they change
 * nothing, and may never get an answer.
 */
export async function waitForOtherDeliveries(delivery: string) {
  // each key begins with the number of its cart: "[7," is the beginning of `[7,"01001000",0,false,false]`
  const cartPrefix = delivery.slice(0, delivery.indexOf(',') + 1)
  const otherRequests: Promise<unknown>[] = []
  for (const [request, key] of pendingRequests) {
    const isOtherDelivery = key.startsWith(cartPrefix) && key !== delivery
    if (isOtherDelivery) otherRequests.push(request)
  }
  await Promise.allSettled(otherRequests)
}
