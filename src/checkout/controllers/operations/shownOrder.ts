import { scope } from '#/appConfig/scope'
import type { Payment } from '#/checkout/models/Payment'
import type { UserModel } from '#/core/models/UserModel'
import { diagnoseError, NoAnswer } from '#/core/repository/http'
import { roundToCents } from '#/core/utils/money'
import { wait } from '#/platform/wait'
import { getAddress as loadAddresses, getCompany as loadCompanies, loadCustomerRecord } from '#/user/controllers/customerLoaders'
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
import { loadTotalsForReview } from './resume'

/** How long an order waits for data that it can do without, in milliseconds. */
const maxOptionalWait = 2000
/**
 * How long an order waits for the totals if it can also be sent without them, in milliseconds. Longer than for other data,
 * because only the totals tell whether the cart was changed on the store's site.
 */
const maxTotalsWait = 10_000

/**
 * What the order review shows besides the `DeliveryChoice`. All fields can be compared with `===`, which tells whether the review
 * has changed since the customer saw it.
 */
export interface ShownOrder {
  items: string
  delivery: string
  totals: string
  payment: Payment | undefined
  /** The name and the CPF (taxpayer number) of the person on the invoice. Empty for a company. */
  invoice: string
}

export function captureShownOrder(checkout: CheckoutController): ShownOrder {
  const { resumeOrderModel: resume, totalValue, totalValueDeadline, payment } = checkout
  // Compare the delivery dates too, because they may change while the order review is open, for example overnight.
  const deliveryDates = resume?.deliveries.map(({ maxDate }) => maxDate)
  return {
    // Texts can be compared with `===`. Two lists would differ even if they had the same entries.
    items: JSON.stringify(resume?.items.map(item => [item.productId, item.quantity, item.warrantyId, getSellerName(item)])),
    delivery: JSON.stringify([resume?.isPickupChecked, resume?.isZunoDelivery, resume?.isAlternativeOption, deliveryDates]),
    totals: JSON.stringify([roundToCents(totalValue), roundToCents(totalValueDeadline)]), // as the customer sees them
    payment, // needs no text, because each change of the payment creates a new object
    invoice: getPersonOnInvoice(scope.userController.user),
  }
}

/** Returns a text that differs if the person on the invoice has changed. For a company, `findStepToRedo` compares the data. */
const getPersonOnInvoice = (user: UserModel | undefined) => (user?.isPerson ? JSON.stringify(getInvoiceRecipient(user)) : '')

/**
 * Loads the totals and the customer's data again, because they may have changed on the store's site. Throws if the phone has
 * no network, or if the service may not have received the chosen delivery. Ignores other failures.
 */
export const refreshTotalsAndCustomer = (checkout: CheckoutController, choice: DeliveryChoice, user: UserModel) =>
  Promise.all([refreshTotals(checkout, choice), refreshCustomerData(user)])

async function refreshTotals(checkout: CheckoutController, choice: DeliveryChoice) {
  // The request for the totals also sends the chosen delivery. If the service's cart already has that delivery, the order can be
  // sent even if the request fails.
  const canOrderWithoutReply = isDeliveryOnServer(choice)
  const request = loadTotalsForReview(checkout)
  if (!canOrderWithoutReply) {
    await request
    return
  }
  try {
    await Promise.race([request, throwNoAnswerAfter(maxTotalsWait)])
  } catch (error) {
    const { reason } = await diagnoseError(error)
    // Without a network, throw, so that the order isn't sent. It couldn't arrive, and the customer would wait in vain.
    if (reason === 'offline') throw error
  }
}

async function throwNoAnswerAfter(milliseconds: number) {
  await wait(milliseconds)
  throw new NoAnswer()
}

function refreshCustomerData(user: UserModel) {
  // These functions store what they load in the customer's record. If one fails or is slow, the order goes on without it.
  const requests = user.isPerson ? [loadAddresses(), loadCustomerRecord()] : [loadCompanies()]
  return Promise.all(requests.map(request => waitForOptional<unknown>(request)))
}

/** Waits for an answer that the order can do without. Returns undefined if the request fails or takes too long. */
export const waitForOptional = <T>(request: Promise<T>) => Promise.race([request.catch(() => undefined), wait(maxOptionalWait)])

export async function restoreDeliveryOnServer(checkout: CheckoutController, choice: DeliveryChoice) {
  await waitForOtherDeliveryRequests(choice)
  if (isDeliveryOnServer(choice)) return
  await loadTotalsForReview(checkout) // this request also sends the chosen delivery
}

/**
 * Returns the first step that the customer has to do again, because the order's products, delivery, payment or invoice have
 * changed since they saw them. Returns undefined if nothing has changed.
 */
export function findStepToRedoBeforeOrder(
  checkout: CheckoutController,
  choice: DeliveryChoice,
  shown: ShownOrder,
): PurchaseStep | undefined {
  const changedStep = findStepToRedo(checkout, choice) // compares the cart, its customer and the address
  if (changedStep) return changedStep
  const current = captureShownOrder(checkout)
  if (current.items !== shown.items) return 'cart'
  if (current.delivery !== shown.delivery) return 'delivery'
  const hasPaymentChanged = current.totals !== shown.totals || current.payment !== shown.payment
  if (hasPaymentChanged || !checkout.isPaymentValid) return 'payment'
  if (current.invoice !== shown.invoice) return 'review'
}
