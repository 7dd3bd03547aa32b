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
  syncDiscountCodeWithTotals(checkout, newTotals)
  // The payment step shows its own notice after saving a payment or a discount.
  const isPaymentStepSaving = checkout.loading
  if (isRemoved && !isPaymentStepSaving) showDiscountRemoved()
}

/** Returns true if the discount was removed on the store's site, or because the cart has another buyer now. */
function wasDiscountRemovedElsewhere(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  const isDiscountGone = hasAnyDiscount(checkout.resumeOrderModel) && !hasAnyDiscount(newTotals)
  // When the app itself removes the discount, it resets both of these fields.
  const isDiscountExpected = checkout.hasVoucherOrCoupon || checkout.cart.hasDiscount === true
  return isDiscountGone && isDiscountExpected
}

function syncDiscountCodeWithTotals(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  if (hasDiscountCode(newTotals)) {
    checkout.hasVoucherOrCoupon = true
    return
  }
  // No code lowers the new total. So if a code has lowered it until now, the code is gone. Points replace any code. But a code
  // that has never lowered the total may still be in the cart, for example if the answer about it got lost.
  const hasCodeEnded = hasDiscountCode(checkout.resumeOrderModel)
  const havePointsReplacedCode = newTotals.isUsesPoints
  if (hasCodeEnded || havePointsReplacedCode) clearDiscountCode(checkout)
}
