import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'

let lastAssignment: { checkoutId: number; customer: number; acceptanceRequest: Promise<boolean> } | undefined

/** Tells the service that the cart now belongs to this customer. Another customer may have left it on this phone. */
export function assignCartToCustomer({ checkoutId }: CheckoutController, customer: number) {
  if (checkoutId === null) return
  // `updateOrder` sets the customer of the service's cart, and resolves to true if the service accepts them.
  const acceptanceRequest = CheckoutRepository.updateOrder(checkoutId, customer).catch(() => false)
  lastAssignment = { checkoutId, customer, acceptanceRequest }
}

/** If this returns true, the delivery step needn't assign the cart to the customer again. */
export async function takeAssignmentResult({ checkoutId }: CheckoutController, customer: number) {
  const assignment = lastAssignment
  // Use the assignment only once, because the store's site may later assign the cart to somebody else.
  lastAssignment = undefined
  const isSameAssignment = assignment?.checkoutId === checkoutId && assignment.customer === customer
  if (!isSameAssignment) return false
  return assignment.acceptanceRequest
}
