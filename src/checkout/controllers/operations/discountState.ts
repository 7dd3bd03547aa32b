import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { CheckoutController } from '../CheckoutController'
import { showDiscountRemoved } from '../cart/cartNotices'

export function clearDiscountCode(checkout: CheckoutController) {
  checkout.hasVoucherOrCoupon = false
  checkout.isVoucher = false
  checkout.voucherCode = ''
}

/** Returns true if a coupon or a voucher lowers the total. */
export const hasDiscountCode = (order: ResumeOrderModel | null | undefined) =>
  !!order && !order.isUsesPoints && order.valueCouponValueDeadline > 0

/** Returns true if points, a coupon or a voucher lower the total. */
const hasAnyDiscount = (order: ResumeOrderModel | null) => !!order?.isUsesPoints || hasDiscountCode(order)

/**
 * Call this with a new answer of the service, before it becomes the `resumeOrderModel`. If a discount was added or removed elsewhere,
 * updates the checkout. If it was removed, also tells the customer.
 */
export function updateDiscountAndShowRemoval(checkout: CheckoutController, order: ResumeOrderModel) {
  const isRemoved = wasDiscountRemovedElsewhere(checkout, order)
  updateDiscountCode(checkout, order)
  if (isRemoved) showDiscountRemoved()
}

/** Returns true if the discount was removed on the store's site, or because the cart has another buyer now. */
function wasDiscountRemovedElsewhere(checkout: CheckoutController, order: ResumeOrderModel) {
  const isDiscountGone = hasAnyDiscount(checkout.resumeOrderModel) && !hasAnyDiscount(order)
  // When the app removes a discount, it also resets these fields.
  const wasRemovedByApp = !checkout.hasVoucherOrCoupon && checkout.cart.hasDiscount !== true
  // After saving a payment or a discount, the payment step shows a notice of its own.
  const isPaymentStepSaving = checkout.loading
  return isDiscountGone && !wasRemovedByApp && !isPaymentStepSaving
}

function updateDiscountCode(checkout: CheckoutController, order: ResumeOrderModel) {
  if (hasDiscountCode(order)) {
    checkout.hasVoucherOrCoupon = true
    return
  }
  // A code that never lowered the total may still be on the cart, so only these two facts prove that it is gone.
  const isReplacedByPoints = order.isUsesPoints
  const hasStoppedWorking = hasDiscountCode(checkout.resumeOrderModel)
  if (isReplacedByPoints || hasStoppedWorking) clearDiscountCode(checkout)
}
