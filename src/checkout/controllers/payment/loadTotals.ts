import type { CheckoutController } from '../CheckoutController'

/** The totals as the service has them now. They also tell of a discount that came or went while nobody heard. */
export async function loadTotals(checkout: CheckoutController, step?: string) {
  const { clientId, pickupSelected, establishmentPickup, zipCode, appliedDiscountValue: before } = checkout
  const store = (pickupSelected && establishmentPickup?.id) || null
  await checkout.getResumeOrder(clientId, store, pickupSelected, 'resumeOrder', true, false, zipCode, { step })
  if (checkout.appliedDiscountValue > 0 && !checkout.usesPoints) {
    checkout.hasVoucherOrCoupon = true
  } else if (before > 0) {
    checkout.hasVoucherOrCoupon = false
    checkout.isVoucher = false
    checkout.voucherCode = ''
  }
}
