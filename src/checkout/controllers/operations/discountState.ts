import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { CheckoutController } from '../CheckoutController'
import { showDiscountRemoved } from '../cart/cartNotices'

export function clearDiscountCode(checkout: CheckoutController) {
  checkout.hasVoucherOrCoupon = false
  checkout.isVoucher = false
  checkout.voucherCode = ''
}

export const hasDiscountCode = (totals: ResumeOrderModel | null | undefined) =>
  !!totals && !totals.isUsesPoints && totals.valueCouponValueDeadline > 0

export const hasAnyDiscount = (totals: ResumeOrderModel | null) => !!totals?.isUsesPoints || hasDiscountCode(totals)

/** Call this before `newTotals` replace the old ones in `resumeOrderModel`, because it compares them. */
export function updateDiscountAndShowRemoval(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  const isRemoved = wasDiscountRemovedOutsideApp(checkout, newTotals)
  syncDiscountCodeWithTotals(checkout, newTotals)
  // The payment step shows its own notice after saving a payment or a discount.
  const isPaymentStepSaving = checkout.loading
  if (isRemoved && !isPaymentStepSaving) showDiscountRemoved()
}

/**
 * Returns true if the discount was removed on the store's site, or because the cart has another buyer now. Also returns true
 * while the payment step removes it, so the caller has to check that.
 */
function wasDiscountRemovedOutsideApp(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  const isDiscountGone = hasAnyDiscount(checkout.resumeOrderModel) && !hasAnyDiscount(newTotals)
  // If the app itself had removed the discount from the cart, it would have reset both of these fields.
  const isDiscountExpected = checkout.hasVoucherOrCoupon || checkout.cart.hasDiscount === true
  return isDiscountGone && isDiscountExpected
}

function syncDiscountCodeWithTotals(checkout: CheckoutController, newTotals: ResumeOrderModel) {
  if (hasDiscountCode(newTotals)) {
    checkout.hasVoucherOrCoupon = true
    return
  }
  // No code lowers the new total any more. If a code has lowered the old total, that code is gone. Otherwise, a code may still be
  // in the cart, for example if the answer about it got lost.
  const hadDiscountCode = hasDiscountCode(checkout.resumeOrderModel)
  const havePointsReplacedCode = newTotals.isUsesPoints
  if (hadDiscountCode || havePointsReplacedCode) clearDiscountCode(checkout)
}
