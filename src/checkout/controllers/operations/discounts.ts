import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { roundToCents } from '#/core/utils/money'
import type { CheckoutController } from '../CheckoutController'
import { showDiscountRemoved } from '../cart/cartNotices'
import { toDeliveryParams } from './deliveryChoice'
import { clearDiscountCode, hasDiscountCode } from './discountState'
import { changeCartAndInvalidatePayment } from './removePayment'
import { loadTotalsForDelivery } from './resume'

const acceptedReply = 'Voucher adicionado com sucesso.'

/** Applies a coupon or a voucher. Returns the service's reply, a text that can be shown to the customer. */
export const setCoupon = (checkout: CheckoutController, code: string) =>
  changeDiscountAndLoadTotals(checkout, async (checkoutId, delivery) => {
    // Set this before the request, because the code may be in use even if the answer gets lost. `CouponController` clears it
    // after a refusal.
    checkout.voucherCode = code
    const total = roundToCents(checkout.totalValueDeadline) // the price in instalments
    const reply = await CheckoutRepository.setCoupon({ ...delivery, checkoutId, code, total })
    if (reply === acceptedReply) checkout.hasVoucherOrCoupon = true
    return reply
  })

/** Removes a coupon or a voucher. Returns the service's reply, a text that can be shown to the customer. */
export async function removeCoupon(checkout: CheckoutController) {
  const reply = await changeDiscountAndLoadTotals(checkout, CheckoutRepository.removeCoupon)
  if (isUnreadable(reply)) return reply
  // The service also refuses to remove a code that is already gone, so check the new totals instead of its reply.
  const newTotals = checkout.totalsForDelivery
  const isRemoved = !hasDiscountCode(newTotals)
  if (isRemoved) clearDiscountCode(checkout)
  return reply
}

/** Pays a part of the order with points, or stops doing so. `checkout.usesPoints` tells whether the service has accepted this. */
export const setPointsPayment = (checkout: CheckoutController, usesPoints: boolean) =>
  changeDiscountAndLoadTotals(checkout, (checkoutId, delivery) => CheckoutRepository.setPoints(checkoutId, usesPoints, delivery))

/** Returns the service's reply. Loads the totals even if the service refuses the change. */
const changeDiscountAndLoadTotals = (
  checkout: CheckoutController,
  sendChange: (checkoutId: number, delivery: ReturnType<typeof toDeliveryParams>) => Promise<string>,
) =>
  changeCartAndInvalidatePayment(checkout, async () => {
    const { checkoutId, deliveryChoice } = checkout
    if (checkoutId === null || !deliveryChoice) throw new Error('Nothing is chosen')
    try {
      const reply = await sendChange(checkoutId, toDeliveryParams(deliveryChoice))
      await loadTotalsForDelivery(checkout, deliveryChoice, 'orderResume')
      return reply
    } finally {
      // Do this after a failure too, because the cart may have changed although its totals couldn't be loaded.
      checkout.notifyListeners()
    }
  })

/** To remove a discount, the service requires a postal code, but ignores it. */
const dummyAddress = { zipCode: '0000000' }

function sendDiscountRemovals({ usesPoints, hasVoucherOrCoupon }: CheckoutController, checkoutId: number) {
  // After a restart, the app doesn't know whether the discount comes from points or from a code, so it removes both.
  const isKindUnknown = !usesPoints && !hasVoucherOrCoupon
  const replies: Promise<string>[] = []
  if (usesPoints || isKindUnknown) replies.push(removePointsPayment(checkoutId))
  if (hasVoucherOrCoupon || isKindUnknown) replies.push(CheckoutRepository.removeCoupon(checkoutId, dummyAddress))
  return Promise.all(replies)
}

function removePointsPayment(checkoutId: number) {
  const usesPoints = false
  return CheckoutRepository.setPoints(checkoutId, usesPoints, dummyAddress)
}

/**
 * Returns true if the service has answered the removal. A refusal counts too, because the service also refuses if there is no
 * discount. Returns false if there is nothing to remove, or if the cart may still have the discount.
 */
async function removePointsAndCoupon(checkout: CheckoutController) {
  const { checkoutId, usesPoints, hasVoucherOrCoupon, cart } = checkout
  const mayHaveDiscount = usesPoints || hasVoucherOrCoupon || cart.hasDiscount
  if (checkoutId === null || !mayHaveDiscount) return false // nothing to remove
  // The payment was accepted for the total with the discount.
  checkout.isPaymentValid = false
  const replies = await sendDiscountRemovals(checkout, checkoutId)
  const hasOtherCart = checkout.checkoutId !== checkoutId
  // After an unreadable reply, the cart may still have the discount.
  if (hasOtherCart || replies.some(isUnreadable)) return false
  clearDiscountCode(checkout)
  // Save that the discount is gone. Otherwise the next start would remove it again, and tell the customer again.
  checkout.cart = { ...checkout.cart, hasDiscount: false }
  return true
}

/**
 * Removes the discount after a change of the cart or a restart of the app, because the total that the customer has seen with it
 * may be outdated. If that fails, the next start of the app tries again.
 */
export async function removeDiscountsAndShowNotice(checkout: CheckoutController) {
  // If `hasDiscount` is "perhaps", show no notice, because there may have been no discount.
  const hadDiscount = checkout.cart.hasDiscount === true
  const isRemoved = await removePointsAndCoupon(checkout).catch(() => false)
  if (isRemoved && hadDiscount) showDiscountRemoved()
}

/** Removes the discount of a customer who has signed out, because the next customer takes over the cart. */
export const removeDiscountsOfCustomer = (checkout: CheckoutController) =>
  changeCartAndInvalidatePayment(checkout, () => removePointsAndCoupon(checkout))

/** If an answer is unreadable or a change of the points fails, `CheckoutRepository` returns a text that begins with "Falha". */
const isUnreadable = (reply: string) => reply.startsWith('Falha')
