import type { CheckoutController } from '../CheckoutController'
import { getResumeOrder } from '../operations/resume'

/** The totals as the service has them now. */
export const loadTotals = (checkout: CheckoutController, step?: string) => load(checkout, 'resumeOrder', { step })

/** Takes a billet off the cart that has turned the express delivery into the ordinary one: the express one is back. */
export const takeBackBillet = (checkout: CheckoutController) => load(checkout, 'opcoes-pagamento', { saveOptionZuno: true })

async function load(checkout: CheckoutController, screen: string, options: { saveOptionZuno?: boolean; step?: string }) {
  const { clientId, pickupSelected, establishmentPickup, zipCode, appliedDiscountValue: before } = checkout
  const store = (pickupSelected && establishmentPickup?.id) || null
  await getResumeOrder(checkout, {
    clientId,
    establishmentId: store,
    isPickup: pickupSelected,
    screen,
    calculatesShipping: true,
    isSimulation: false,
    zipCode,
    ...options,
  })
  followTotals(checkout, before)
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
