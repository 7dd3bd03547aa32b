import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CheckoutController } from '../CheckoutController'

/** Removes the payment from the service's cart. Returns false if it may still be there. A new payment waits until this is done. */
export function removePayment(checkout: CheckoutController) {
  checkout.isPaymentValid = false
  const { checkoutId } = checkout
  return runInQueue('payment', async () => {
    const hasCart = checkoutId !== null
    const isRemoved = hasCart ? await CheckoutRepository.deletePaymentFromCheckout(checkoutId) : true
    const isSameCart = checkout.checkoutId === checkoutId
    if (isRemoved && isSameCart) checkout.paymentToRemove = 'none'
    return isRemoved
  })
}

/** Runs a change of the cart under its lock. The saved payment becomes invalid, because it was accepted for another total. */
export const changeCartAndInvalidatePayment = <R>(checkout: CheckoutController, change: () => Promise<R>) =>
  checkout.withCartLock(() => {
    checkout.isPaymentValid = false
    return change()
  })
