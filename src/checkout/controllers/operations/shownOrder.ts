import { scope } from '#/appConfig/scope'
import type { Payment } from '#/checkout/models/Payment'
import type { UserModel } from '#/core/models/UserModel'
import { wait } from '#/platform/wait'
import { getAddress, getCompany, getRecord } from '#/user/controllers/ownData'
import type { CheckoutController } from '../CheckoutController'
import { sellerOf } from '../cart/seenPrices'
import { invoicedTo } from '../nf/invoicedTo'
import { brokenStep, type Choice, isOnCart, looksAreOver, type Step } from './choice'
import { loadTotals } from './resume'

/** Milliseconds that an order waits for what it could do without. */
export const patience = 2000
/** For the totals: the store's site may have changed the cart, which no note on this phone tells. */
const longestTotals = 10_000

/** What the review shows beside the customer's choice. */
export interface ShownOrder {
  items: string
  delivery: string
  totals: string
  payment: Payment | undefined
  /** Whom it is made out to; a company's stands in the choice. */
  invoice: string
}

export function shownOrder({
  resumeOrderModel: resume,
  totalValue,
  totalValueDeadline,
  payment,
}: CheckoutController): ShownOrder {
  const { user } = scope.userController
  // a review that is left open overnight promises days that have passed
  const days = resume?.deliveries.map(({ maxDate }) => maxDate)
  const items = resume?.items.map(item => [item.productId, item.quantity, item.warrantyId, sellerOf(item)])
  return {
    items: JSON.stringify(items),
    delivery: JSON.stringify([resume?.isPickupChecked, resume?.isZunoDelivery, resume?.isAlternativeOption, days]),
    totals: JSON.stringify([totalValue, totalValueDeadline]),
    payment,
    invoice: user?.isPerson ? JSON.stringify(invoicedTo(user)) : '',
  }
}

/**
 * Reads anew what may have changed elsewhere: totals, addresses, the customer's record. The question for the totals also puts the
 * chosen delivery back onto the service's cart, which keeps that of the last question. Only where it is there already may the
 * service stay silent.
 */
export async function renewOrder(checkout: CheckoutController, choice: Choice, user: UserModel) {
  const within = (time: number, answer: Promise<unknown>) => Promise.race([answer.catch(() => undefined), wait(time)])
  const isThere = isOnCart(choice)
  const totals = loadTotals(checkout, 'REV')
  const places = user.isPerson ? [getAddress(), getRecord()] : [getCompany()]
  await Promise.all([...places.map(place => within(patience, place)), isThere ? within(longestTotals, totals) : totals])
}

/** Puts the chosen delivery back onto the service's cart if a look at the cart from before the order has replaced it. */
export async function bringBackDelivery(checkout: CheckoutController, choice: Choice) {
  await looksAreOver(choice)
  if (!isOnCart(choice)) await loadTotals(checkout, 'REV')
}

/** The first step that has to be done again before an order is what the customer has seen; none when all of it still holds. */
export function changedStep(checkout: CheckoutController, choice: Choice, shown: ShownOrder): Step | undefined {
  const step = brokenStep(checkout, choice)
  if (step) return step
  const now = shownOrder(checkout)
  if (now.items !== shown.items) return 'cart'
  if (now.delivery !== shown.delivery) return 'delivery'
  if (now.totals !== shown.totals || now.payment !== shown.payment || !checkout.isPaymentCurrent) return 'payment'
  if (now.invoice !== shown.invoice) return 'review'
}
