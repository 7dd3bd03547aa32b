import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { CheckoutController } from '../CheckoutController'
import { showDiscountRemoved } from '../cart/cartNotices'

export function clearDiscountCode(checkout: CheckoutController) {
  checkout.hasVoucherOrCoupon = false
  checkout.isVoucher = false
  checkout.voucherCode = ''
}

/** Returns true if a coupon or a voucher lowers the total. */
export const isLoweredByCode = (totals: ResumeOrderModel | null | undefined) =>
  !!totals && !totals.isUsesPoints && totals.valueCouponValueDeadline > 0

export const hasAnyDiscount = (totals: ResumeOrderModel | null) => !!totals?.isUsesPoints || isLoweredByCode(totals)

/** Returns true if the cart certainly has a discount. While the cart says "perhaps", its latest totals tell. */
export const hasKnownDiscount = ({ cart, resumeOrderModel }: CheckoutController) =>
  cart.hasDiscount === 'perhaps' ? hasAnyDiscount(resumeOrderModel) : cart.hasDiscount

/** Call this before `newTotals` replace the old ones in `resumeOrderModel`, because it compares them. */
export function updateDiscountAndShowRemoval(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  const isRemoved = wasDiscountRemovedOutsideApp(checkout, newTotals)
  syncDiscountCodeWithTotals(checkout, newTotals)
  if (isRemoved) showDiscountRemoved()
}

/** Returns true if the discount was removed on the store's site, or because the cart has another buyer now. */
function wasDiscountRemovedOutsideApp(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  const isPaymentStepSaving = checkout.loading
  if (isPaymentStepSaving) return false // it may be removing the discount itself, and shows its own notice
  const isDiscountGone = hasAnyDiscount(checkout.resumeOrderModel) && !hasAnyDiscount(newTotals)
  // If the app had removed the discount itself, it would already have reset both of these fields.
  const doesAppExpectDiscount = checkout.hasVoucherOrCoupon || checkout.cart.hasDiscount === true
  return isDiscountGone && doesAppExpectDiscount
}

function syncDiscountCodeWithTotals(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  if (isLoweredByCode(newTotals)) {
    checkout.hasVoucherOrCoupon = true
    return
  }
  const wasLoweredByCode = isLoweredByCode(checkout.resumeOrderModel)
  const havePointsReplacedCode = newTotals.isUsesPoints
  if (wasLoweredByCode || havePointsReplacedCode) clearDiscountCode(checkout)
  // Otherwise keep the code. The cart may have it although no totals have shown it yet, for example because an answer got lost.
}
