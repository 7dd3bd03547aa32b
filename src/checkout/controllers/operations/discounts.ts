import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'
import { showDiscountRemoved } from '../cart/cartNotices'
import { toDeliveryParams } from './deliveryChoice'
import { clearDiscountCode, hasDiscountCode } from './discountState'
import { changeCartAndInvalidatePayment } from './removePayment'
import { loadTotalsForDelivery } from './resume'

const voucherAccepted = 'Voucher adicionado com sucesso.'

/** Applies a coupon or a voucher. Returns the service's reply, which the customer may read. */
export const setCoupon = (checkout: CheckoutController, code: string) =>
  changeDiscountAndLoadTotals(checkout, async (checkoutId, delivery) => {
    checkout.voucherCode = code
    const total = Math.round(checkout.totalValueDeadline * 100) / 100 // without fractions of a cent
    const reply = await CheckoutRepository.setCoupon({ ...delivery, checkoutId, code, total })
    if (reply === voucherAccepted) checkout.hasVoucherOrCoupon = true
    return reply
  })

/** Removes a coupon or a voucher. Returns the service's reply, which the customer may read. */
export async function removeCoupon(checkout: CheckoutController) {
  const reply = await changeDiscountAndLoadTotals(checkout, CheckoutRepository.removeCoupon)
  // If the code was gone already, the service refuses. Only the new totals show then that there is no discount.
  const isRemoved = !isFailureReply(reply) && !hasDiscountCode(checkout.totalsForDelivery)
  if (isRemoved) clearDiscountCode(checkout)
  return reply
}

/** Pays a part of the order with loyalty points, or stops doing so. Afterwards `checkout.usesPoints` tells whether it worked. */
export const setPointsPayment = (checkout: CheckoutController, usesPoints: boolean) =>
  changeDiscountAndLoadTotals(checkout, (checkoutId, delivery) => CheckoutRepository.setPoints(checkoutId, usesPoints, delivery))

/** Changes a discount, and then loads the new totals, even if the service has refused the change. */
const changeDiscountAndLoadTotals = (
  checkout: CheckoutController,
  change: (checkoutId: number, delivery: ReturnType<typeof toDeliveryParams>) => Promise<string>,
) =>
  changeCartAndInvalidatePayment(checkout, async () => {
    const { checkoutId, deliveryChoice } = checkout
    if (checkoutId === null || !deliveryChoice) throw new Error('Nothing is chosen')
    try {
      const reply = await change(checkoutId, toDeliveryParams(deliveryChoice))
      await loadTotalsForDelivery(checkout, deliveryChoice, 'orderResume')
      return reply
    } finally {
      checkout.notifyListeners()
    }
  })

/** The service requires a postal code even if it doesn't matter. */
const anyAddress = { zipCode: '0000000' }

/** Removes the points or the code that the cart has. Returns the service's replies. */
function sendRemovals({ usesPoints, hasVoucherOrCoupon }: CheckoutController, checkoutId: number) {
  // After a restart of the app it isn't known whether the discount comes from points or from a code, so both are removed.
  const isKindUnknown = !usesPoints && !hasVoucherOrCoupon
  const replies: Promise<string>[] = []
  if (usesPoints || isKindUnknown) replies.push(removePoints(checkoutId))
  if (hasVoucherOrCoupon || isKindUnknown) replies.push(CheckoutRepository.removeCoupon(checkoutId, anyAddress))
  return Promise.all(replies)
}

function removePoints(checkoutId: number) {
  const usesPoints = false
  return CheckoutRepository.setPoints(checkoutId, usesPoints, anyAddress)
}

/** Removes points, coupon or voucher from the service's cart. Returns false if there was none, or if one may be left. */
async function removePointsAndCoupon(checkout: CheckoutController) {
  const { checkoutId, usesPoints, hasVoucherOrCoupon, cart } = checkout
  const mayHaveDiscount = usesPoints || hasVoucherOrCoupon || cart.hasDiscount
  if (checkoutId === null || !mayHaveDiscount) return false
  // `changeCartAndInvalidatePayment` sets this too, but "Simule o Frete" removes a discount without it.
  checkout.isPaymentValid = false
  const replies = await sendRemovals(checkout, checkoutId)
  const hasOtherCart = checkout.checkoutId !== checkoutId
  if (hasOtherCart || replies.some(isFailureReply)) return false
  clearDiscountCode(checkout)
  // This is saved on the phone. Otherwise the next start would remove the discount again, and tell the customer again.
  checkout.cart = { ...checkout.cart, hasDiscount: false }
  return true
}

/**
 * Removes the discount after a change of the cart or a restart of the app, and tells the customer. Otherwise it would lower a total
 * that they haven't seen.
 */
export async function removeDiscountsAndShowNotice(checkout: CheckoutController) {
  // With "perhaps", there may have been no discount. The customer then gets no notice.
  const hadDiscount = checkout.cart.hasDiscount === true
  const isRemoved = await removePointsAndCoupon(checkout)
  if (isRemoved && hadDiscount) showDiscountRemoved()
}

/** Removes the discount of a customer who has signed out. The next customer takes over the cart, but not these points or vouchers. */
export const removeDiscountsOfCustomer = (checkout: CheckoutController) =>
  changeCartAndInvalidatePayment(checkout, () => removePointsAndCoupon(checkout))

/** Returns true if the service gave no readable answer: `CheckoutRepository` then returns a text such as "Falha ao remover vale". */
const isFailureReply = (reply: string) => reply.startsWith('Falha')
