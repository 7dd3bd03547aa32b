import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CheckoutController } from '../CheckoutController'

/** Removes the payment from the service's cart. Returns false if it may still be there. The next payment is recorded after that. */
export function removePayment(checkout: CheckoutController) {
  checkout.isPaymentValid = false
  const { checkoutId } = checkout
  return runInQueue('payment', async () => {
    const isGone = checkoutId === null || (await CheckoutRepository.deletePaymentFromCheckout(checkoutId))
    if (isGone && checkout.checkoutId === checkoutId) checkout.hasPaymentToRemove = false
    return isGone
  })
}

/** A change of the cart, in its turn. From now on nobody orders with the payment recorded before. */
export const changeCart = <R>(checkout: CheckoutController, change: () => Promise<R>) =>
  checkout.withCartLock(() => {
    checkout.isPaymentValid = false
    return change()
  })
