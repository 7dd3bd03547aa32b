import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { CheckoutController } from '../CheckoutController'
import { showDiscountRemoved } from '../cart/cartNotices'

export function clearDiscountCode(checkout: CheckoutController) {
  checkout.hasVoucherOrCoupon = false
  checkout.isVoucher = false
  checkout.voucherCode = ''
}

/** Tells whether a coupon or a voucher lowers the total. */
export const hasDiscountCode = (totals: ResumeOrderModel | null | undefined) =>
  !!totals && !totals.isUsesPoints && totals.valueCouponValueDeadline > 0

const hasAnyDiscount = (totals: ResumeOrderModel | null) => !!totals?.isUsesPoints || hasDiscountCode(totals)

/** Call this before `newTotals` replace the old ones in `resumeOrderModel`, because it compares them. */
export function updateDiscountAndShowRemoval(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  const isRemoved = wasDiscountRemovedElsewhere(checkout, newTotals)
  updateDiscountCode(checkout, newTotals)
  // The payment step shows its own notice after saving a payment or a discount.
  const isPaymentStepSaving = checkout.loading
  if (isRemoved && !isPaymentStepSaving) showDiscountRemoved()
}

/** Returns true if the discount was removed on the store's site, or because the cart has another buyer now. */
function wasDiscountRemovedElsewhere(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  const isDiscountGone = hasAnyDiscount(checkout.resumeOrderModel) && !hasAnyDiscount(newTotals)
  // After a change of the cart, the app itself removes the discount, and resets both of these fields.
  const wasRemovedByApp = !checkout.hasVoucherOrCoupon && checkout.cart.hasDiscount !== true
  return isDiscountGone && !wasRemovedByApp
}

function updateDiscountCode(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  if (hasDiscountCode(newTotals)) {
    checkout.hasVoucherOrCoupon = true
    return
  }
  // A code that has lowered the total until now is gone, and points replace any code. Otherwise, the cart may still have it.
  const isCodeGone = hasDiscountCode(checkout.resumeOrderModel) || newTotals.isUsesPoints
  if (isCodeGone) clearDiscountCode(checkout)
}
