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

/** How long an order waits for data that it can do without, in milliseconds. */
export const maxOptionalWait = 2000
/** How long an order waits for the totals, in milliseconds. Only they tell whether the cart was changed on the store's site. */
const maxTotalsWait = 10_000

/** What the review shows besides the `DeliveryChoice`. Most fields are texts, because they are only compared with a later state. */
export interface ShownOrder {
  items: string
  delivery: string
  totals: string
  payment: Payment | undefined
  /** The person on the invoice. Empty for a company, because its data are in the `DeliveryChoice`. */
  invoice: string
}

/** Returns what the review shows at this moment. */
export function captureShownOrder(checkout: CheckoutController): ShownOrder {
  const { resumeOrderModel: resume, totalValue, totalValueDeadline, payment } = checkout
  const { user } = scope.userController
  const items = resume?.items.map(item => [item.productId, item.quantity, item.warrantyId, getSellerName(item)])
  // If the review stays open overnight, its delivery dates are outdated in the morning.
  const deliveryDates = resume?.deliveries.map(({ maxDate }) => maxDate)
  const delivery = [resume?.isPickupChecked, resume?.isZunoDelivery, resume?.isAlternativeOption, deliveryDates]
  // As texts, these lists can be compared with `===`.
  return {
    items: JSON.stringify(items),
    delivery: JSON.stringify(delivery),
    totals: JSON.stringify([totalValue, totalValueDeadline]),
    payment,
    invoice: user?.isPerson ? JSON.stringify(getInvoiceRecipient(user)) : '',
  }
}

/**
 * Loads again what may have changed elsewhere: the totals, the addresses and the customer's record. If an answer takes too long, the
 * order continues without it. Throws if the order can't do without the totals, and they can't be loaded.
 */
export async function refreshOrderData(checkout: CheckoutController, choice: DeliveryChoice, user: UserModel) {
  // If another request has replaced the delivery in the service's cart, the request for the totals has to put it back.
  const canDoWithoutTotals = isDeliveryOnServer(choice)
  const totals = loadTotalsForReview(checkout)
  const customerData = user.isPerson ? [getAddress(), loadCustomerRecord()] : [getCompany()]
  await Promise.all([
    ...customerData.map(answer => waitForOptional(answer, maxOptionalWait)),
    canDoWithoutTotals ? waitForOptional(totals, maxTotalsWait) : totals,
  ])
}

/** Waits for an answer, but no longer than `maxWait`. It never throws. */
const waitForOptional = (answer: Promise<unknown>, maxWait: number) =>
  Promise.race([answer.catch(() => undefined), wait(maxWait)])

/** Puts the chosen delivery back into the service's cart if another request for the totals has replaced it. */
export async function restoreDeliveryOnServer(checkout: CheckoutController, choice: DeliveryChoice) {
  await waitForOtherDeliveryRequests(choice)
  if (!isDeliveryOnServer(choice)) await loadTotalsForReview(checkout)
}

const loadTotalsForReview = (checkout: CheckoutController) => loadTotals(checkout, 'REV')

/**
 * Returns the first step that the customer has to do again, because the order would differ from what they have seen. Returns undefined
 * if nothing has changed.
 */
export function findStepToRedoBeforeOrder(
  checkout: CheckoutController,
  choice: DeliveryChoice,
  shown: ShownOrder,
): PurchaseStep | undefined {
  const step = findStepToRedo(checkout, choice)
  if (step) return step
  const current = captureShownOrder(checkout)
  if (current.items !== shown.items) return 'cart'
  if (current.delivery !== shown.delivery) return 'delivery'
  const hasPaymentChanged = current.totals !== shown.totals || current.payment !== shown.payment
  if (hasPaymentChanged || !checkout.isPaymentValid) return 'payment'
  if (current.invoice !== shown.invoice) return 'review'
}
