import type { Screen } from '#/checkout/repository/resumeService'
import type { CheckoutController } from '../CheckoutController'
import { getChosenOrder, showChosenOrder } from '../operations/resume'

/** The totals as the service has them now. */
export const loadTotals = (checkout: CheckoutController, step?: string) => load(checkout, 'resumeOrder', step)

/** Takes a billet off the cart that has turned the express delivery into the ordinary one: the express one is back. */
export const takeBackBillet = (checkout: CheckoutController) => load(checkout, 'opcoes-pagamento')

async function load(checkout: CheckoutController, screen: Screen, step?: string) {
  const { choice, appliedDiscountValue: before } = checkout
  // the customer has gone
  if (!choice) throw new Error('Nothing is chosen')
  showChosenOrder(checkout)
  const order = await getChosenOrder(checkout, choice, screen, step)
  followTotals(checkout, before)
  return order
}

/** The totals tell of a coupon that came or went while nobody heard. */
export function followTotals(checkout: CheckoutController, discountBefore: number) {
  if (checkout.appliedDiscountValue > 0 && !checkout.usesPoints) {
    checkout.hasVoucherOrCoupon = true
  } else if (discountBefore > 0) {
    checkout.hasVoucherOrCoupon = false
    checkout.isVoucher = false
    checkout.voucherCode = ''
  }
}
