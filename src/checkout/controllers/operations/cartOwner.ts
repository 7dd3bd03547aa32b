import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'

let lastAssignment: { checkoutId: number; customer: number; acceptance: Promise<boolean> } | undefined

/** Tells the service that the cart now belongs to this customer. Another customer may have left it on this phone. */
export function assignCart({ checkoutId }: CheckoutController, customer: number) {
  if (checkoutId === null) return
  const acceptance = CheckoutRepository.updateOrder(checkoutId, customer).catch(() => false)
  lastAssignment = { checkoutId, customer, acceptance }
}

/** If this returns true, the delivery step needn't assign the cart again. */
export async function wasCartJustAssigned({ checkoutId }: CheckoutController, customer: number) {
  const assignment = lastAssignment
  // Use it only once, because the store's site may assign the cart to somebody else afterwards.
  lastAssignment = undefined
  const isSameAssignment = assignment?.checkoutId === checkoutId && assignment.customer === customer
  return isSameAssignment && assignment.acceptance
}
