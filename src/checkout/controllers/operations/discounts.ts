import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'
import { giveUpPayment, inChange } from './heldPayment'
import { getResumeOrder } from './resume'

const applied = 'Voucher adicionado com sucesso.'
const pointsApplied = 'DESCONTO POR PONTOS APLICADO COM SUCESSO'
const pointsRemoved = 'DESCONTO POR PONTOS REMOVIDO COM SUCESSO'
const removed = (checkoutId: number) => `Vales removidos com sucesso do checkoutId: ${checkoutId}`

/** Applies the `voucherCode`. Gives what the service says, for the customer to read. */
export const setCoupon = (checkout: CheckoutController) =>
  change(checkout, async checkoutId => {
    const reply = await CheckoutRepository.setCoupon({
      checkoutId,
      code: checkout.voucherCode ?? '',
      isPickup: checkout.pickupSelected,
      establishmentId: checkout.establishmentPickup?.id ?? null,
      isAlternativeOption: checkout.alternativeOption,
      zipCode: checkout.zipCode,
      total: Math.round(checkout.totalValueDeadline * 100) / 100,
      saveOptionZuno: checkout.resumeOrderModel?.isZunoDelivery ?? false,
    })
    if (reply === applied) {
      checkout.paymentDefined = false
      checkout.usesPoints = false
      checkout.hasVoucherOrCoupon = true
    }
    return reply
  })

export const removeCoupon = (checkout: CheckoutController) =>
  change(checkout, async checkoutId => {
    const reply = await CheckoutRepository.removeCoupon(checkoutId, placeOf(checkout))
    if (reply !== removed(checkoutId)) return reply
    forgetCoupon(checkout)
    return 'Cupom removido com sucesso'
  })

/** Pays a part with loyalty points, or stops doing so. The reload tells whether they are used. */
export const setPointsPayment = (checkout: CheckoutController, use: boolean) =>
  change(checkout, async checkoutId => {
    const reply = await CheckoutRepository.setPoints(checkoutId, use, placeOf(checkout))
    const result = reply.toUpperCase()
    if (result === pointsApplied || result === pointsRemoved) forgetDiscount(checkout)
    return reply
  })

/** Every change, made or refused, is followed by the server's new totals. */
const change = (checkout: CheckoutController, work: (checkoutId: number) => Promise<string>) =>
  inChange(checkout, async () => {
    const { checkoutId, clientId, pickupSelected, zipCode } = checkout
    if (checkoutId === null) throw new Error('There is no cart yet')
    try {
      const reply = await work(checkoutId)
      await getResumeOrder(checkout, {
        clientId,
        establishmentId: placeOf(checkout).establishmentId,
        isPickup: pickupSelected,
        screen: 'orderResume',
        calculatesShipping: true,
        isSimulation: false,
        zipCode,
      })
      return reply
    } finally {
      checkout.notifyListeners()
    }
  })

const placeOf = ({ zipCode, pickupSelected, establishmentPickup }: CheckoutController) => ({
  zipCode,
  establishmentId: (pickupSelected && establishmentPickup?.id) || null,
})

/** The service wants a place even where none matters. */
const nowhere = { zipCode: '0000000' }

/**
 * Takes points and coupon off the server's cart, as far as there are any; a restored cart may hold some that nobody here knows of.
 * Tells whether none is left.
 */
export async function removePointsAndCoupon(checkout: CheckoutController, isRecoverCart = false) {
  const { checkoutId, usesPoints, hasVoucherOrCoupon } = checkout
  if (checkoutId === null || !(isRecoverCart || usesPoints || hasVoucherOrCoupon)) return false
  giveUpPayment(checkout)
  const replies = await Promise.all([
    (isRecoverCart || usesPoints) &&
      CheckoutRepository.setPoints(checkoutId, false, nowhere).then(reply => {
        if (reply.toUpperCase() === pointsRemoved) forgetDiscount(checkout)
        return reply
      }),
    (isRecoverCart || hasVoucherOrCoupon) &&
      CheckoutRepository.removeCoupon(checkoutId, nowhere).then(reply => {
        if (reply === removed(checkoutId)) forgetCoupon(checkout)
        return reply
      }),
  ])
  return noteRemoval(checkout, checkoutId, replies)
}

/** Points and vouchers are the customer's own: they don't stay on a cart that the next one takes over. */
export const returnDiscounts = (checkout: CheckoutController) =>
  inChange(checkout, async () => {
    const { checkoutId } = checkout
    if (checkoutId === null) return
    const replies = await Promise.all([
      CheckoutRepository.setPoints(checkoutId, false, nowhere),
      CheckoutRepository.removeCoupon(checkoutId, nowhere),
    ])
    noteRemoval(checkout, checkoutId, replies)
  })

/** The next start has nothing to take off, nor to tell, once the service has done it. */
function noteRemoval(checkout: CheckoutController, checkoutId: number, replies: (string | false)[]) {
  const isDone = checkout.checkoutId === checkoutId && !replies.some(reply => String(reply).startsWith('Falha'))
  if (isDone) checkout.cart = { ...checkout.cart, hasDiscount: false }
  return isDone
}

function forgetDiscount(checkout: CheckoutController) {
  checkout.hasVoucherOrCoupon = false
  checkout.usesPoints = false
  checkout.isVoucher = false
  checkout.voucherCode = ''
  checkout.paymentDefined = false
  checkout.appliedDiscountValue = 0
}

function forgetCoupon(checkout: CheckoutController) {
  forgetDiscount(checkout)
  checkout.paymentTotalValue = 0
  checkout.paymentType = ''
}
