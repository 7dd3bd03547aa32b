import type { Answer } from '#/core/repository/http'

/*
 * The service keeps one delivery for each cart: that of the latest request for the cart's totals, whichever page sent it. It may
 * apply a slow request long after that page was closed, and an order that is sent meanwhile gets the wrong delivery. So the app
 * tracks here which delivery the service's cart has. `getDeliveryKey` returns the key of a delivery.
 */

/** Requests without an answer yet, each with the key of the delivery that it puts onto its cart. */
const pendingRequests = new Map<Promise<unknown>, string>()
/** The key of the delivery that the service's cart has. A symbol while a request changes it, and undefined if it is unknown. */
let currentDelivery: string | symbol | undefined

export const isCurrentDelivery = (delivery: string) => currentDelivery === delivery

/** Sends a request that puts a delivery onto the service's cart, and remembers whether the cart has it then. */
export async function sendRequestAndTrackDelivery(delivery: string, send: () => Promise<Answer>) {
  // if the cart has this delivery already, it keeps it even if the answer gets lost
  let isCertain = isCurrentDelivery(delivery)
  const stateDuringRequest = isCertain ? delivery : Symbol()
  currentDelivery = stateDuringRequest
  const request = send()
  pendingRequests.set(request, delivery)
  try {
    const answer = await request
    isCertain ||= answer.isOk
    return answer
  } finally {
    pendingRequests.delete(request)
    // if another request was sent meanwhile, nobody knows which of the two the service applied last
    const isOnlyRequest = currentDelivery === stateDuringRequest
    currentDelivery = isCertain && isOnlyRequest ? delivery : undefined
  }
}

/**
 * Waits until no request for another delivery of the same cart is pending. Requests for the given delivery don't matter: they change
 * nothing, and may never get an answer.
 */
export async function waitForOtherDeliveries(delivery: string) {
  const cartPrefix = delivery.slice(0, delivery.indexOf(',') + 1) // each key begins with the number of its cart
  const otherRequests = [...pendingRequests].filter(([, key]) => key.startsWith(cartPrefix) && key !== delivery)
  await Promise.allSettled(otherRequests.map(([request]) => request))
}
