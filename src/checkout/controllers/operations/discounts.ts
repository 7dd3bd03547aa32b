import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'
import { showDiscountRemoved } from '../cart/cartNotices'
import { toDeliveryParams } from './deliveryChoice'
import { clearDiscountCode, hasDiscountCode } from './discountState'
import { changeCart } from './removePayment'
import { loadChosenOrder } from './resume'

const voucherAccepted = 'Voucher adicionado com sucesso.'

/** Applies a coupon or a voucher. Gives what the service says, for the customer to read. */
export const setCoupon = (checkout: CheckoutController, code: string) =>
  changeDiscount(checkout, async (checkoutId, place) => {
    checkout.voucherCode = code
    const reply = await CheckoutRepository.setCoupon({
      ...place,
      checkoutId,
      code,
      total: Math.round(checkout.totalValueDeadline * 100) / 100,
    })
    if (reply === voucherAccepted) checkout.hasVoucherOrCoupon = true
    return reply
  })

/** A refusal counts as done where the new totals hold no code: the service didn't know it any more. */
export async function removeCoupon(checkout: CheckoutController) {
  const reply = await changeDiscount(checkout, CheckoutRepository.removeCoupon)
  if (!isFailureReply(reply) && !hasDiscountCode(checkout.chosenOrder)) clearDiscountCode(checkout)
  return reply
}

/** Pays a part with loyalty points, or stops doing so. The reload tells whether they are used. */
export const setPointsPayment = (checkout: CheckoutController, use: boolean) =>
  changeDiscount(checkout, (checkoutId, place) => CheckoutRepository.setPoints(checkoutId, use, place))

/** Every change, made or refused, is followed by the server's new totals. */
const changeDiscount = (
  checkout: CheckoutController,
  work: (checkoutId: number, place: ReturnType<typeof toDeliveryParams>) => Promise<string>,
) =>
  changeCart(checkout, async () => {
    const { checkoutId, deliveryChoice } = checkout
    if (checkoutId === null || !deliveryChoice) throw new Error('Nothing is chosen')
    try {
      const reply = await work(checkoutId, toDeliveryParams(deliveryChoice))
      await loadChosenOrder(checkout, deliveryChoice, 'orderResume')
      return reply
    } finally {
      checkout.notifyListeners()
    }
  })

/** The service wants a place even where none matters. */
const anyAddress = { zipCode: '0000000' }

/** Takes points and coupon off the server's cart, as far as there are any. Gives whether none is left. */
async function removePointsAndCoupon(checkout: CheckoutController) {
  const { checkoutId, usesPoints, hasVoucherOrCoupon, cart } = checkout
  if (checkoutId === null || !(usesPoints || hasVoucherOrCoupon || cart.hasDiscount)) return false
  // Not every caller is inside `changeCart`, which does the same: "Simule o Frete" isn't.
  checkout.isPaymentValid = false
  // used before the last start: nobody knows whether it was points or a code
  const isUnknown = !usesPoints && !hasVoucherOrCoupon
  const replies = await Promise.all([
    isUnknown || usesPoints ? CheckoutRepository.setPoints(checkoutId, false, anyAddress) : '',
    isUnknown || hasVoucherOrCoupon ? CheckoutRepository.removeCoupon(checkoutId, anyAddress) : '',
  ])
  if (checkout.checkoutId !== checkoutId || replies.some(isFailureReply)) return false
  // the next start has nothing to take off, nor to tell
  clearDiscountCode(checkout)
  checkout.cart = { ...checkout.cart, hasDiscount: false }
  return true
}

/** Points and coupon end with a change of the cart, and with a restart: they would lower a total that nobody has seen. */
export async function removeDiscounts(checkout: CheckoutController) {
  const { hasDiscount } = checkout.cart
  if ((await removePointsAndCoupon(checkout)) && hasDiscount === true) showDiscountRemoved()
}

/** Points and vouchers are the customer's own: they don't stay on a cart that the next one takes over. */
export const removeDiscountsOfCustomer = (checkout: CheckoutController) =>
  changeCart(checkout, () => removePointsAndCoupon(checkout))

/** No answer that can be read. */
const isFailureReply = (reply: string) => reply.startsWith('Falha')
