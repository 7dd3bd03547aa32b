import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { CheckoutController } from '../CheckoutController'
import { showDiscountRemoved } from '../cart/cartNotices'

export function clearDiscountCode(checkout: CheckoutController) {
  checkout.hasVoucherOrCoupon = false
  checkout.isVoucher = false
  checkout.voucherCode = ''
}

/** Tells whether a coupon or a voucher lowers the total. */
export const hasDiscountCode = (order: ResumeOrderModel | null | undefined) =>
  !!order && !order.isUsesPoints && order.valueCouponValueDeadline > 0

const hasAnyDiscount = (order: ResumeOrderModel | null) => !!order?.isUsesPoints || hasDiscountCode(order)

/** Compares `order` with the `resumeOrderModel`, so call this before `order` takes its place. */
export function updateDiscountAndShowRemoval(checkout: CheckoutController, order: ResumeOrderModel) {
  const isRemoved = wasDiscountRemovedElsewhere(checkout, order)
  updateDiscountCode(checkout, order)
  // The payment step shows its own notice after saving a payment or a discount.
  const isPaymentStepSaving = checkout.loading
  if (isRemoved && !isPaymentStepSaving) showDiscountRemoved()
}

/** Returns true if the discount was removed on the store's site, or because the cart has another buyer now. */
function wasDiscountRemovedElsewhere(checkout: CheckoutController, order: ResumeOrderModel) {
  const isDiscountGone = hasAnyDiscount(checkout.resumeOrderModel) && !hasAnyDiscount(order)
  // If the app itself had removed the discount, it would have reset these fields.
  const isDiscountExpected = checkout.hasVoucherOrCoupon || checkout.cart.hasDiscount === true
  return isDiscountGone && isDiscountExpected
}

function updateDiscountCode(checkout: CheckoutController, order: ResumeOrderModel) {
  if (hasDiscountCode(order)) {
    checkout.hasVoucherOrCoupon = true
    return
  }
  // Keep a code that has never lowered the total, because the cart may still have it.
  const isCodeGone = hasDiscountCode(checkout.resumeOrderModel) || order.isUsesPoints
  if (isCodeGone) clearDiscountCode(checkout)
}
