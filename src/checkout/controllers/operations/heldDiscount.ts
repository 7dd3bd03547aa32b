import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { CheckoutController } from '../CheckoutController'
import { sayDiscountIsLost } from '../cart/tellOfCart'

/** No coupon and no voucher is in use. */
export function forgetCode(checkout: CheckoutController) {
  checkout.hasVoucherOrCoupon = false
  checkout.isVoucher = false
  checkout.voucherCode = ''
}

export const isCodeUsed = (order: ResumeOrderModel | null | undefined) =>
  !!order && !order.isUsesPoints && order.valueCouponValueDeadline > 0

/** What the service says next tells of a discount that came or went while nobody heard: on the store's site, or with another buyer. */
export function followDiscount(checkout: CheckoutController, order: ResumeOrderModel) {
  const { resumeOrderModel: before, hasVoucherOrCoupon, cart, loading } = checkout
  if (isCodeUsed(order)) checkout.hasVoucherOrCoupon = true
  // a code that took nothing off may still be there
  else if (order.isUsesPoints || isCodeUsed(before)) forgetCode(checkout)

  const isLost = !order.isUsesPoints && !isCodeUsed(order) && (before?.isUsesPoints || isCodeUsed(before))
  // while the payment step itself takes it off, that one tells
  if (isLost && !loading && (hasVoucherOrCoupon || cart.hasDiscount === true)) sayDiscountIsLost()
}
