import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'

let lastAssignment: { checkoutId: number; customer: number; acceptanceRequest: Promise<boolean> } | undefined

/** Tells the service that the cart now belongs to this customer. Another customer may have left it on this phone. */
export function assignCartToCustomer({ checkoutId }: CheckoutController, customer: number) {
  if (checkoutId === null) return
  // This resolves to true if the service accepts the customer.
  const acceptanceRequest = CheckoutRepository.updateOrder(checkoutId, customer).catch(() => false)
  // Keep the request: `takeCartAssignmentResult` gives its result to the delivery step, which then needn't send it again.
  lastAssignment = { checkoutId, customer, acceptanceRequest }
}

/** Returns true if the service has just assigned the cart to this customer. The delivery step then needn't do it again. */
export async function takeCartAssignmentResult({ checkoutId }: CheckoutController, customer: number) {
  const assignment = lastAssignment
  // Use the assignment only once, because the store's site may later assign the cart to somebody else.
  lastAssignment = undefined
  const isSameAssignment = assignment?.checkoutId === checkoutId && assignment.customer === customer
  if (!isSameAssignment) return false
  const isAccepted = await assignment.acceptanceRequest
  return isAccepted
}
