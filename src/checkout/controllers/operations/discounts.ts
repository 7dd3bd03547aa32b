import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'
import { placeIn } from './choice'
import { giveUpPayment, inChange } from './heldPayment'
import { getChosenOrder } from './resume'

const applied = 'Voucher adicionado com sucesso.'
const pointsApplied = 'DESCONTO POR PONTOS APLICADO COM SUCESSO'
const pointsRemoved = 'DESCONTO POR PONTOS REMOVIDO COM SUCESSO'
const removed = (checkoutId: number) => `Vales removidos com sucesso do checkoutId: ${checkoutId}`

/** Applies the `voucherCode`. Gives what the service says, for the customer to read. */
export const setCoupon = (checkout: CheckoutController) =>
  change(checkout, async (checkoutId, place) => {
    const reply = await CheckoutRepository.setCoupon({
      ...place,
      checkoutId,
      code: checkout.voucherCode ?? '',
      total: Math.round(checkout.totalValueDeadline * 100) / 100,
    })
    if (reply === applied) checkout.hasVoucherOrCoupon = true
    return reply
  })

export const removeCoupon = (checkout: CheckoutController) =>
  change(checkout, async (checkoutId, place) => {
    const reply = await CheckoutRepository.removeCoupon(checkoutId, place)
    if (reply !== removed(checkoutId)) return reply
    forgetCoupon(checkout)
    return 'Cupom removido com sucesso'
  })

/** Pays a part with loyalty points, or stops doing so. The reload tells whether they are used. */
export const setPointsPayment = (checkout: CheckoutController, use: boolean) =>
  change(checkout, async (checkoutId, place) => {
    const reply = await CheckoutRepository.setPoints(checkoutId, use, place)
    const result = reply.toUpperCase()
    if (result === pointsApplied || result === pointsRemoved) forgetDiscount(checkout)
    return reply
  })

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

/** Takes points and coupon off the server's cart, as far as there are any. Tells whether none is left. */
export async function removePointsAndCoupon(checkout: CheckoutController) {
  const { checkoutId, usesPoints, hasVoucherOrCoupon, cart } = checkout
  if (checkoutId === null || !(usesPoints || hasVoucherOrCoupon || cart.hasDiscount)) return false
  // another tab or the last run has used one: nobody here knows which
  const isUnknown = !usesPoints && !hasVoucherOrCoupon
  giveUpPayment(checkout)
  const replies = await Promise.all([
    (isUnknown || usesPoints) &&
      CheckoutRepository.setPoints(checkoutId, false, nowhere).then(reply => {
        if (reply.toUpperCase() === pointsRemoved) forgetDiscount(checkout)
        return reply
      }),
    (isUnknown || hasVoucherOrCoupon) &&
      CheckoutRepository.removeCoupon(checkoutId, nowhere).then(reply => {
        if (reply === removed(checkoutId)) forgetCoupon(checkout)
        return reply
      }),
  ])
  return noteRemoval(checkout, checkoutId, replies)
}

/** Points and vouchers are the customer's own: they don't stay on a cart that the next one takes over. */
export const returnDiscounts = (checkout: CheckoutController) => inChange(checkout, () => removePointsAndCoupon(checkout))

/** The next start has nothing to take off, nor to tell, once the service has done it. */
function noteRemoval(checkout: CheckoutController, checkoutId: number, replies: (string | false)[]) {
  const isDone = checkout.checkoutId === checkoutId && !replies.some(reply => String(reply).startsWith('Falha'))
  if (isDone) checkout.cart = { ...checkout.cart, hasDiscount: false }
  return isDone
}

function forgetDiscount(checkout: CheckoutController) {
  checkout.hasVoucherOrCoupon = false
  checkout.isVoucher = false
  checkout.voucherCode = ''
}

function forgetCoupon(checkout: CheckoutController) {
  forgetDiscount(checkout)
  checkout.paymentTotalValue = 0
  checkout.paymentType = ''
}
