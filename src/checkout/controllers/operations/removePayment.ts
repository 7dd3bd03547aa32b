import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CheckoutController } from '../CheckoutController'

/** Removes the payment from the service's cart. Returns false if it may still be there. A new payment is sent only after that. */
export function removePayment(checkout: CheckoutController) {
  checkout.isPaymentValid = false
  const { checkoutId } = checkout
  return runInQueue('payment', async () => {
    const isGone = checkoutId === null || (await CheckoutRepository.deletePaymentFromCheckout(checkoutId))
    if (isGone && checkout.checkoutId === checkoutId) checkout.paymentToRemove = 'none'
    return isGone
  })
}

/** Runs a change of the cart under its lock. The saved payment becomes invalid, because it was accepted for another total. */
export const changeCartAndInvalidatePayment = <R>(checkout: CheckoutController, change: () => Promise<R>) =>
  checkout.withCartLock(() => {
    checkout.isPaymentValid = false
    return change()
  })
