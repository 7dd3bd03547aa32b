import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'
import { sayDiscountIsLost } from '../cart/tellOfCart'
import { placeIn } from './choice'
import { forgetCode, isCodeUsed } from './heldDiscount'
import { inChange } from './heldPayment'
import { getChosenOrder } from './resume'

const applied = 'Voucher adicionado com sucesso.'

/** Applies a coupon or a voucher. Gives what the service says, for the customer to read. */
export const setCoupon = (checkout: CheckoutController, code: string) =>
  change(checkout, async (checkoutId, place) => {
    checkout.voucherCode = code
    const reply = await CheckoutRepository.setCoupon({
      ...place,
      checkoutId,
      code,
      total: Math.round(checkout.totalValueDeadline * 100) / 100,
    })
    if (reply === applied) checkout.hasVoucherOrCoupon = true
    return reply
  })

/** A refusal counts as done where the new totals hold no code: the service didn't know it any more. */
export async function removeCoupon(checkout: CheckoutController) {
  const reply = await change(checkout, CheckoutRepository.removeCoupon)
  if (!isFailure(reply) && !isCodeUsed(checkout.chosenOrder)) forgetCode(checkout)
  return reply
}

/** Pays a part with loyalty points, or stops doing so. The reload tells whether they are used. */
export const setPointsPayment = (checkout: CheckoutController, use: boolean) =>
  change(checkout, (checkoutId, place) => CheckoutRepository.setPoints(checkoutId, use, place))

/** Every change, made or refused, is followed by the server's new totals. */
const change = (checkout: CheckoutController, work: (checkoutId: number, place: ReturnType<typeof placeIn>) => Promise<string>) =>
  inChange(checkout, async () => {
    const { checkoutId, choice } = checkout
    if (checkoutId === null || !choice) throw new Error('Nothing is chosen')
    try {
      const reply = await work(checkoutId, placeIn(choice))
      await getChosenOrder(checkout, choice, 'orderResume')
      return reply
    } finally {
      checkout.notifyListeners()
    }
  })

/** The service wants a place even where none matters. */
const nowhere = { zipCode: '0000000' }

/** Takes points and coupon off the server's cart, as far as there are any. Gives whether none is left. */
async function removePointsAndCoupon(checkout: CheckoutController) {
  const { checkoutId, usesPoints, hasVoucherOrCoupon, cart } = checkout
  if (checkoutId === null || !(usesPoints || hasVoucherOrCoupon || cart.hasDiscount)) return false
  // Not every caller is inside `inChange`, which does the same: "Simule o Frete" isn't.
  checkout.isPaymentCurrent = false
  // used before the last start: nobody knows whether it was points or a code
  const isUnknown = !usesPoints && !hasVoucherOrCoupon
  const replies = await Promise.all([
    isUnknown || usesPoints ? CheckoutRepository.setPoints(checkoutId, false, nowhere) : '',
    isUnknown || hasVoucherOrCoupon ? CheckoutRepository.removeCoupon(checkoutId, nowhere) : '',
  ])
  if (checkout.checkoutId !== checkoutId || replies.some(isFailure)) return false
  // the next start has nothing to take off, nor to tell
  forgetCode(checkout)
  checkout.cart = { ...checkout.cart, hasDiscount: false }
  return true
}

/** Points and coupon end with a change of the cart, and with a restart: they would lower a total that nobody has seen. */
export async function withoutDiscount(checkout: CheckoutController) {
  const { hasDiscount } = checkout.cart
  if ((await removePointsAndCoupon(checkout)) && hasDiscount === true) sayDiscountIsLost()
}

/** Points and vouchers are the customer's own: they don't stay on a cart that the next one takes over. */
export const returnDiscounts = (checkout: CheckoutController) => inChange(checkout, () => removePointsAndCoupon(checkout))

/** No answer that can be read. */
const isFailure = (reply: string) => reply.startsWith('Falha')
