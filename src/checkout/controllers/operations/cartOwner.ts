import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'

/** The cart that was assigned to a customer at the last sign-in. `isAccepted` tells whether the service has accepted that. */
let lastAssignment: { checkoutId: number; customer: number; isAccepted: Promise<boolean> } | undefined

/** Tells the service that the cart now belongs to this customer. Another one may have left it on this phone. */
export function assignCart({ checkoutId }: CheckoutController, customer: number) {
  if (checkoutId === null) return
  const isAccepted = CheckoutRepository.updateOrder(checkoutId, customer).catch(() => false)
  lastAssignment = { checkoutId, customer, isAccepted }
}

/** Returns true if the sign-in has just assigned this cart to this customer, so that the delivery step needn't do it again. */
export async function wasCartJustAssigned({ checkoutId }: CheckoutController, customer: number) {
  const assignment = lastAssignment
  // This counts only once, because the store's site may assign the cart to somebody else afterwards.
  lastAssignment = undefined
  const isSameAssignment = assignment?.checkoutId === checkoutId && assignment.customer === customer
  return isSameAssignment ? assignment.isAccepted : false
}
