import { scope } from '#/appConfig/scope'
import type { Payment } from '#/checkout/models/Payment'
import type { UserModel } from '#/core/models/UserModel'
import { wait } from '#/platform/wait'
import { getAddress, getCompany, loadCustomerRecord } from '#/user/controllers/customerLoaders'
import type { CheckoutController } from '../CheckoutController'
import { getSellerName } from '../cart/seenPrices'
import { getInvoiceRecipient } from '../nf/getInvoiceRecipient'
import {
  type DeliveryChoice,
  findStepToRedo,
  isDeliveryOnServer,
  type PurchaseStep,
  waitForOtherDeliveryRequests,
} from './deliveryChoice'
import { loadTotals } from './resume'

/** Milliseconds that an order waits for what it could do without. */
export const maxOptionalWait = 2000
/** For the totals: the store's site may have changed the cart, which no note on this phone tells. */
const maxTotalsWait = 10_000

/** What the review shows beside the customer's choice. */
export interface ShownOrder {
  items: string
  delivery: string
  totals: string
  payment: Payment | undefined
  /** Whom it is made out to; a company's stands in the choice. */
  invoice: string
}

export function captureShownOrder({
  resumeOrderModel: resume,
  totalValue,
  totalValueDeadline,
  payment,
}: CheckoutController): ShownOrder {
  const { user } = scope.userController
  // a review that is left open overnight promises days that have passed
  const days = resume?.deliveries.map(({ maxDate }) => maxDate)
  const items = resume?.items.map(item => [item.productId, item.quantity, item.warrantyId, getSellerName(item)])
  return {
    items: JSON.stringify(items),
    delivery: JSON.stringify([resume?.isPickupChecked, resume?.isZunoDelivery, resume?.isAlternativeOption, days]),
    totals: JSON.stringify([totalValue, totalValueDeadline]),
    payment,
    invoice: user?.isPerson ? JSON.stringify(getInvoiceRecipient(user)) : '',
  }
}

/**
 * Reads anew what may have changed elsewhere: totals, addresses, the customer's record. The question for the totals also puts the
 * chosen delivery back onto the service's cart, which keeps that of the last question. Only where it is there already may the
 * service stay silent.
 */
export async function refreshOrderData(checkout: CheckoutController, choice: DeliveryChoice, user: UserModel) {
  const within = (time: number, answer: Promise<unknown>) => Promise.race([answer.catch(() => undefined), wait(time)])
  const isThere = isDeliveryOnServer(choice)
  const totals = loadTotals(checkout, 'REV')
  const places = user.isPerson ? [getAddress(), loadCustomerRecord()] : [getCompany()]
  await Promise.all([...places.map(place => within(maxOptionalWait, place)), isThere ? within(maxTotalsWait, totals) : totals])
}

/** Puts the chosen delivery back onto the service's cart if a look at the cart from before the order has replaced it. */
export async function restoreDelivery(checkout: CheckoutController, choice: DeliveryChoice) {
  await waitForOtherDeliveryRequests(choice)
  if (!isDeliveryOnServer(choice)) await loadTotals(checkout, 'REV')
}

/** The first step that has to be done again before an order is what the customer has seen; none when all of it still holds. */
export function findStepToRedoBeforeOrder(
  checkout: CheckoutController,
  choice: DeliveryChoice,
  shown: ShownOrder,
): PurchaseStep | undefined {
  const step = findStepToRedo(checkout, choice)
  if (step) return step
  const now = captureShownOrder(checkout)
  if (now.items !== shown.items) return 'cart'
  if (now.delivery !== shown.delivery) return 'delivery'
  if (now.totals !== shown.totals || now.payment !== shown.payment || !checkout.isPaymentValid) return 'payment'
  if (now.invoice !== shown.invoice) return 'review'
}
