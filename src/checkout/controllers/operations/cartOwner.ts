import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'

let lastAssignment: { checkoutId: number; customer: number; acceptance: Promise<boolean> } | undefined

/** Tells the service that the cart now belongs to this customer. Another customer may have left it on this phone. */
export function assignCartToCustomer({ checkoutId }: CheckoutController, customer: number) {
  if (checkoutId === null) return
  const acceptance = CheckoutRepository.updateOrder(checkoutId, customer).catch(() => false)
  lastAssignment = { checkoutId, customer, acceptance }
}

/** If this returns true, the delivery step needn't assign the cart again. Returns true only once after an assignment. */
export async function wasCartJustAssigned({ checkoutId }: CheckoutController, customer: number) {
  const assignment = lastAssignment
  // Forget the assignment, because the store's site may assign the cart to somebody else afterwards.
  lastAssignment = undefined
  const isSameAssignment = assignment?.checkoutId === checkoutId && assignment.customer === customer
  return isSameAssignment && assignment.acceptance
}
