import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'

/** Takes the payment off the service's cart. */
export async function takeBackPayment(checkout: CheckoutController) {
  checkout.isPaymentCurrent = false
  const { checkoutId, turns } = checkout
  const isGone = checkoutId === null || (await CheckoutRepository.deletePaymentFromCheckout(checkoutId))
  // the next one may have been recorded meanwhile
  checkout.mayHavePayment = !isGone || checkout.turns !== turns
}

/** A change of the cart, in its turn. From now on nobody orders with the payment recorded before. */
export const inChange = <R>(checkout: CheckoutController, change: () => Promise<R>) =>
  checkout.inTurn(() => {
    checkout.isPaymentCurrent = false
    return change()
  })
