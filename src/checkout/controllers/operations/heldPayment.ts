import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'

/**
 * Comes before whatever deletes the cart's payment or changes what it was recorded for: from then on no tab orders with
 * it, though the answer may get lost.
 */
export function giveUpPayment(checkout: CheckoutController) {
  checkout.followPhone()
  if (!checkout.cart.payment) return
  checkout.cart = { ...checkout.cart, payment: undefined }
  checkout.mayHavePayment = true
}

/** Takes the payment off the service's cart too. */
export async function takeBackPayment(checkout: CheckoutController) {
  giveUpPayment(checkout)
  const { checkoutId } = checkout
  checkout.mayHavePayment = checkoutId !== null && !(await CheckoutRepository.deletePaymentFromCheckout(checkoutId))
}

/** A change of the cart, in its turn. */
export const inChange = <R>(checkout: CheckoutController, change: () => Promise<R>) =>
  checkout.inTurn(() => {
    giveUpPayment(checkout)
    return change()
  })
