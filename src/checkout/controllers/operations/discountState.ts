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

/**
 * Notices in the service's answer that a discount was added or removed elsewhere: on the store's site, or because the cart has
 * another buyer now. If the discount is gone, the customer is told.
 */
export function updateDiscountAndShowRemoval(checkout: CheckoutController, order: ResumeOrderModel) {
  const { resumeOrderModel: before, hasVoucherOrCoupon, cart, loading } = checkout
  if (hasDiscountCode(order)) checkout.hasVoucherOrCoupon = true
  // If the last answer had no discount either, a code that doesn't lower the total may still be on the cart.
  else if (order.isUsesPoints || hasDiscountCode(before)) clearDiscountCode(checkout)

  const hadDiscount = before?.isUsesPoints || hasDiscountCode(before)
  const hasDiscount = order.isUsesPoints || hasDiscountCode(order)
  // If the app has removed the discount itself, the customer knows already. While `loading`, the payment step is about to tell them.
  const wasRemovedByApp = loading || !(hasVoucherOrCoupon || cart.hasDiscount === true)
  if (hadDiscount && !hasDiscount && !wasRemovedByApp) showDiscountRemoved()
}
