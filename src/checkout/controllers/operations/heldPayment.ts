import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { inTurn } from '#/core/functions/inTurn'
import type { CheckoutController } from '../CheckoutController'

/** Removes the payment from the service's cart. Returns false if it may still be there. The next payment is recorded after that. */
export function takeBackPayment(checkout: CheckoutController) {
  checkout.isPaymentCurrent = false
  const { checkoutId } = checkout
  return inTurn('payment', async () => {
    const isGone = checkoutId === null || (await CheckoutRepository.deletePaymentFromCheckout(checkoutId))
    if (isGone && checkout.checkoutId === checkoutId) checkout.mayHavePayment = false
    return isGone
  })
}

/** A change of the cart, in its turn. From now on nobody orders with the payment recorded before. */
export const inChange = <R>(checkout: CheckoutController, change: () => Promise<R>) =>
  checkout.inTurn(() => {
    checkout.isPaymentCurrent = false
    return change()
  })
