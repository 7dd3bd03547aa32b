import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'

/** The latest assignment that the service has accepted. A sign-out removes the owner from the cart, but not from here. */
let acceptedAssignment: { checkoutId: number; buyer: number } | undefined
let lastAssignment: { checkoutId: number; customer: number; acceptanceRequest: Promise<boolean> } | undefined

/** Assigns the cart to a customer or a company. Returns false if the service refuses, or if it fails with an error status. */
export async function assignCart(checkout: CheckoutController, checkoutId: number, buyer: number) {
  const isAccepted = await CheckoutRepository.updateOrder(checkoutId, buyer)
  if (isAccepted) {
    acceptedAssignment = { checkoutId, buyer }
    setCartOwner(checkout, checkoutId, buyer)
  }
  return isAccepted
}

/** Returns the customer or the company that probably owns the cart, if the service doesn't name them. Null if nobody is known. */
export function getLastKnownOwner({ checkoutId, cart }: CheckoutController) {
  const wasAcceptedForCart = acceptedAssignment?.checkoutId === checkoutId
  return cart.customer ?? (wasAcceptedForCart ? acceptedAssignment!.buyer : null)
}

/** Saves the owner, because the service may not name them in its answers, and may refuse to assign the cart to them again. */
function setCartOwner(checkout: CheckoutController, checkoutId: number, customer: number) {
  if (checkout.checkoutId === checkoutId) checkout.cart = { ...checkout.cart, customer }
}

/** Tells the service that the cart now belongs to this customer. Another customer may have left it on this phone. */
export function assignCartToCustomer(checkout: CheckoutController, customer: number) {
  const { checkoutId } = checkout
  if (checkoutId === null) return
  const acceptanceRequest = assignCart(checkout, checkoutId, customer).catch(() => false)
  // Keep the request: `takeCartAssignmentResult` gives its result to the delivery step, which then needn't send it again.
  lastAssignment = { checkoutId, customer, acceptanceRequest }
}

/** Returns true if the service has just assigned the cart to this customer. The delivery step then needn't do it again. */
export async function takeCartAssignmentResult(checkout: CheckoutController, customer: number) {
  const { checkoutId } = checkout
  const assignment = lastAssignment
  // Use the assignment only once, because the store's site may later assign the cart to somebody else.
  lastAssignment = undefined
  const isSameAssignment = assignment?.checkoutId === checkoutId && assignment.customer === customer
  if (!isSameAssignment) return false
  const isAccepted = await assignment.acceptanceRequest
  // Save the owner again: if somebody else was signed in before, the end of the sign-in has removed the owner from the cart.
  if (isAccepted) setCartOwner(checkout, assignment.checkoutId, customer)
  return isAccepted
}
