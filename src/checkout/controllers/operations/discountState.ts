import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { CheckoutController } from '../CheckoutController'
import { showDiscountRemoved } from '../cart/cartNotices'

/** No coupon and no voucher is in use. */
export function clearDiscountCode(checkout: CheckoutController) {
  checkout.hasVoucherOrCoupon = false
  checkout.isVoucher = false
  checkout.voucherCode = ''
}

export const hasDiscountCode = (order: ResumeOrderModel | null | undefined) =>
  !!order && !order.isUsesPoints && order.valueCouponValueDeadline > 0

/** What the service says next tells of a discount that came or went while nobody heard: on the store's site, or with another buyer. */
export function updateDiscountState(checkout: CheckoutController, order: ResumeOrderModel) {
  const { resumeOrderModel: before, hasVoucherOrCoupon, cart, loading } = checkout
  if (hasDiscountCode(order)) checkout.hasVoucherOrCoupon = true
  // a code that took nothing off may still be there
  else if (order.isUsesPoints || hasDiscountCode(before)) clearDiscountCode(checkout)

  const isLost = !order.isUsesPoints && !hasDiscountCode(order) && (before?.isUsesPoints || hasDiscountCode(before))
  // while the payment step itself takes it off, that one tells
  if (isLost && !loading && (hasVoucherOrCoupon || cart.hasDiscount === true)) showDiscountRemoved()
}
