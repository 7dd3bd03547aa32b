import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CheckoutController } from '../CheckoutController'

/** Returns false if the service's cart may still have the payment. */
export function removePayment(checkout: CheckoutController) {
  checkout.isPaymentValid = false
  const { checkoutId } = checkout
  // If the customer pays again now, the new payment waits in this queue until the removal has succeeded or failed.
  return runInQueue('payment', async () => {
    if (checkoutId !== null) {
      const isRemoved = await CheckoutRepository.deletePaymentFromCheckout(checkoutId)
      if (!isRemoved) return false
    }
    const isSameCart = checkout.checkoutId === checkoutId
    if (isSameCart) checkout.paymentAtService = 'none'
    return true
  })
}

/** Runs a change under the cart's lock. The payment becomes invalid, because it was accepted for the old total. */
export const changeCartAndInvalidatePayment = <R>(checkout: CheckoutController, change: () => Promise<R>) =>
  checkout.withCartLock(() => {
    // Set this before the request, because the service may change the cart even if its answer gets lost.
    checkout.isPaymentValid = false
    return change()
  })
