import type { UserModel } from '#/core/models/UserModel'
import { wait } from '#/platform/wait'
import { getAddress, getCompany } from '#/user/controllers/ownData'
import type { CheckoutController } from '../CheckoutController'
import { sellerOf } from '../cart/seenPrices'
import { loadTotals } from '../payment/loadTotals'
import { brokenStep, type Choice, isOnCart, type Step } from './choice'

/** Milliseconds that an order waits for what it could do without. */
export const patience = 2000

/** What the review shows beside the customer's choice. */
export interface ShownOrder {
  items: string
  delivery: string
  payment: string
}

export function shownOrder({
  resumeOrderModel: resume,
  totalValue,
  totalValueDeadline,
  recordedPayment,
}: CheckoutController): ShownOrder {
  const items = resume?.items.map(item => [item.productId, item.quantity, item.warrantyId, sellerOf(item)])
  return {
    items: JSON.stringify(items),
    delivery: JSON.stringify([resume?.isPickupChecked, resume?.isZunoDelivery, resume?.isAlternativeOption]),
    payment: JSON.stringify([totalValue, totalValueDeadline, recordedPayment]),
  }
}

/**
 * Brings what this tab knows up to date. The service's cart tells neither payment nor address, and keeps the delivery of
 * whoever asked last: this question puts the chosen one back onto it. Only where it is there already may the service stay
 * silent: then what all tabs share on the phone has to do.
 */
export async function renewOrder(checkout: CheckoutController, choice: Choice, user: UserModel) {
  const inTime = (answer: Promise<unknown>) => Promise.race([answer.catch(() => undefined), wait(patience)])
  const isThere = isOnCart(choice)
  const totals = loadTotals(checkout, 'REV')
  await Promise.all([inTime(user.isPerson ? getAddress() : getCompany()), isThere ? inTime(totals) : totals])
  // somebody has looked at the cart meanwhile
  if (!isOnCart(choice)) await loadTotals(checkout, 'REV')
}

/** The first step that has to be done again before an order is what the customer has seen; none when all of it still holds. */
export function changedStep(checkout: CheckoutController, choice: Choice, shown: ShownOrder): Step | undefined {
  checkout.followPhone()
  const step = brokenStep(checkout, choice)
  if (step) return step
  const now = shownOrder(checkout)
  if (now.items !== shown.items) return 'cart'
  if (now.delivery !== shown.delivery) return 'delivery'
  if (now.payment !== shown.payment || !isPaid(checkout)) return 'payment'
}

/** A voucher that covers the order needs no payment. */
function isPaid({ paymentType, recordedPayment, cart }: CheckoutController) {
  return recordedPayment === cart.payment && (!!recordedPayment || paymentType === 'CP')
}
