import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { wait } from '#/platform/wait'
import { getAddress, getCompany } from '#/user/controllers/ownData'
import type { CheckoutController } from '../CheckoutController'
import { destinationsOf } from '../delivery/destination'
import { loadTotals } from '../payment/loadTotals'

/** Milliseconds that an order waits for what it could do without. */
export const patience = 2000

/** The steps of a purchase that the customer can be led back to. */
export type Step = 'cart' | 'delivery' | 'payment'

/** What the review shows, by the step where it was chosen. */
export type ShownOrder = Record<Step, string>

export function shownOrder(checkout: CheckoutController, user: UserModel): ShownOrder {
  const { checkoutId, resumeOrderModel: resume, alternativeOption, pickupSelected, establishmentPickup } = checkout
  const { main } = destinationsOf(user)
  const isSentHome = !pickupSelected || !user.isPerson
  const items = resume?.items.map(({ productId, quantity, warrantyId }) => [productId, quantity, warrantyId])
  return {
    cart: JSON.stringify([checkoutId, items]),
    delivery: JSON.stringify([isSentHome && main, establishmentPickup?.id, resume?.isZunoDelivery, alternativeOption]),
    payment: JSON.stringify([checkout.totalValue, checkout.totalValueDeadline, checkout.recordedPayment]),
  }
}

/**
 * Brings what this tab knows up to date. The service's cart tells neither payment nor address, and keeps the delivery of
 * whoever asked last: this question puts the one that is shown back onto it. Where the service stays silent, what all
 * tabs share on the phone has to do.
 */
export async function renewOrder(checkout: CheckoutController, user: UserModel) {
  const answers = [
    user.isPerson ? getAddress() : getCompany(),
    // another tab is buying with a payment of its own: its delivery stays
    isPaid(checkout) && loadTotals(checkout, 'REV').catch(() => undefined),
  ]
  await Promise.race([Promise.all(answers), wait(patience)])
}

/** The first step that has to be done again before an order is what the customer has seen; none when all of it still holds. */
export function changedStep(checkout: CheckoutController, customer: number, shown: ShownOrder): Step | undefined {
  checkout.followPhone()
  const { user } = scope.userController
  if (user?.idClient !== customer || !checkout.isResumeCurrent) return 'cart'
  const now = shownOrder(checkout, user)
  if (now.cart !== shown.cart) return 'cart'
  if (now.delivery !== shown.delivery || !isForUser(checkout, user)) return 'delivery'
  if (now.payment !== shown.payment || !isPaid(checkout)) return 'payment'
}

/** The cart is the customer's, or that of the company they buy for, and its freight is that of the address shown. */
function isForUser({ cart, pickupSelected, zipCode }: CheckoutController, user: UserModel) {
  const { main, mainZipCode = zipCode } = destinationsOf(user)
  const isTheirs = cart.customer === null || cart.customer === (main?.idClient || user.idClient)
  return isTheirs && (pickupSelected || mainZipCode.replace('-', '') === zipCode)
}

/** A voucher that covers the order needs no payment. */
function isPaid({ paymentType, recordedPayment, cart }: CheckoutController) {
  return paymentType === 'CP' ? !cart.payment : !!recordedPayment && recordedPayment === cart.payment
}
