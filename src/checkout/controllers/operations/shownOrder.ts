import { scope } from '#/appConfig/scope'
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
/** And for others to stop looking at the cart. */
const longestLooks = 15_000

/** What the review shows beside the customer's choice. */
export interface ShownOrder {
  items: string
  delivery: string
  payment: string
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
    payment: JSON.stringify([totalValue, totalValueDeadline, payment?.mark]),
    invoice: user?.isPerson ? JSON.stringify(invoicedTo(user)) : '',
  }
}

/**
 * Brings what this tab knows up to date. The service's cart tells neither payment nor address, and keeps the delivery of
 * whoever asked last: this question puts the chosen one back onto it. Only where it is there already may the service stay
 * silent: then what all tabs share on the phone has to do.
 */
export async function renewOrder(checkout: CheckoutController, choice: Choice, user: UserModel) {
  const within = (time: number, answer: Promise<unknown>) => Promise.race([answer.catch(() => undefined), wait(time)])
  const isThere = isOnCart(choice)
  const totals = loadTotals(checkout, 'REV')
  const places = user.isPerson ? [getAddress(), getRecord()] : [getCompany()]
  await Promise.all([...places.map(place => within(patience, place)), isThere ? within(longestTotals, totals) : totals])
}

/**
 * Right before the order is sent: somebody may have looked at the cart meanwhile, in whatever tab, or still be asking. The next
 * look may begin while this one is waited for.
 */
export async function bringBackDelivery(checkout: CheckoutController, choice: Choice) {
  const end = performance.now() + longestLooks
  while (performance.now() < end) {
    await looksAreOver(choice)
    if (isOnCart(choice)) return
    await loadTotals(checkout, 'REV')
  }
}

/** The first step that has to be done again before an order is what the customer has seen; none when all of it still holds. */
export function changedStep(checkout: CheckoutController, choice: Choice, shown: ShownOrder): Step | undefined {
  checkout.followPhone()
  const step = brokenStep(checkout, choice)
  if (step) return step
  const now = shownOrder(checkout)
  if (now.items !== shown.items) return 'cart'
  if (now.delivery !== shown.delivery) return 'delivery'
  // a voucher that covers the order leaves none on the cart
  if (now.payment !== shown.payment || !checkout.payment || checkout.payment.mark !== checkout.cart.payment) return 'payment'
  if (now.invoice !== shown.invoice) return 'review'
}
