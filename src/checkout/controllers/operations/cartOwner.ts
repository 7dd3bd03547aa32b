import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CheckoutController } from '../CheckoutController'

/** What the service was told at the last sign-in, for the delivery step that may follow at once. */
let lastAssignment: { checkoutId: number; customer: number; isHeard: Promise<boolean> } | undefined

/** The cart stays when its customer signs out: the next one takes it over, and the service hears of it. */
export function assignCart({ checkoutId }: CheckoutController, customer: number) {
  if (checkoutId === null) return
  const isHeard = CheckoutRepository.updateOrder(checkoutId, customer).catch(() => false)
  lastAssignment = { checkoutId, customer, isHeard }
}

/** Once: the store's site may give the cart to somebody else afterwards. */
export async function wasCartJustAssigned({ checkoutId }: CheckoutController, customer: number) {
  const last = lastAssignment
  lastAssignment = undefined
  return last?.checkoutId === checkoutId && last?.customer === customer && last.isHeard
}
