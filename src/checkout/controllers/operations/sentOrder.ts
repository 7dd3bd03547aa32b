import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { maxOrderDuration, placedOrders, type SentOrder } from '#/checkout/repository/phoneCart'
import { parseServerDate } from '#/core/functions/dates'
import { showError } from '#/core/OurSnackbar'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { resetCheckout } from './reset'
import { toInsiderProduct } from './toInsiderProduct'

/**
 * What the customer's order list tells about a sent order.
 *
 * - "placed": the order was certainly placed.
 * - "absent": the order certainly wasn't placed.
 * - "pending": the order may still arrive, or the list can't be read. The cart must stay, and must not be ordered again.
 * - "unclear": the app can't find out. The customer has to look at the list themselves.
 */
type OrderOutcome = 'placed' | 'absent' | 'pending' | 'unclear'

const pollInterval = 2000
const day = 24 * 60 * 60 * 1000
const maxPlacedOrders = 50

/**
 * Maps the `sentAt` of each order to the time after which the order can't reach the service any more. That is a time of
 * `performance.now()`, because the phone's clock may be corrected before the deadline.
 */
const sendingDeadlines = new Map<number, number>()

function setSendingDeadline({ sentAt, mayComeUntil: latestArrival }: SentOrder) {
  // If the phone's clock was set back, `latestArrival` may be hours away.
  const timeLeft = Math.min(latestArrival - Date.now(), maxOrderDuration)
  // Unlike the phone's clock, `performance.now()` is never corrected.
  sendingDeadlines.set(sentAt, performance.now() + timeLeft)
}

function canOrderStillReachService(order: SentOrder) {
  const wasAppRestarted = !sendingDeadlines.has(order.sentAt)
  if (wasAppRestarted) setSendingDeadline(order)
  return performance.now() < sendingDeadlines.get(order.sentAt)!
}

/** Saves the order, or deletes the saved one if `order` is null. Once the order has its number, also reports it to analytics. */
export function setSentOrder(checkout: CheckoutController, order: SentOrder | null) {
  // An order has an `orderId` as soon as it is certain that it was placed.
  const wasAlreadyPlaced = !!checkout.sentOrder?.orderId
  if (order) setSendingDeadline(order)
  checkout.sentOrder = order
  const isNewlyPlaced = order?.orderId && !wasAlreadyPlaced
  if (isNewlyPlaced) savePlacedOrderAndTrackPurchase(checkout, order)
}

function savePlacedOrderAndTrackPurchase(checkout: CheckoutController, { checkoutId, orderId }: SentOrder) {
  const orderIds = [...(placedOrders.get() ?? []), Number(orderId)]
  placedOrders.set(orderIds.slice(-maxPlacedOrders))
  // If the customer has started another cart, the checkout doesn't have the ordered products any more.
  if (checkout.checkoutId === checkoutId) trackPurchase(checkout, orderId)
}

function trackPurchase({ resumeOrderModel }: CheckoutController, orderId: string) {
  for (const item of resumeOrderModel?.items ?? []) InsiderEvents.itemPurchased(orderId, toInsiderProduct(item))
}

/** Saves that the customer knows about the placed order. Otherwise, the next start of the app tells them again. */
export function markCustomerAsTold(checkout: CheckoutController, orderId: string) {
  // While an order is being confirmed, it has no number yet.
  if (!orderId) return
  const { sentOrder } = checkout
  if (sentOrder?.orderId === orderId) checkout.sentOrder = { ...sentOrder, isTold: true }
}

/**
 * Searches the customer's order list until the order is found or can't reach the service any more. Returns "pending" if the
 * search lasts until `deadline`, a time of `performance.now()`.
 */
export async function waitForOrderOutcome(checkout: CheckoutController, order: SentOrder, deadline = Infinity) {
  const isPlaced = order.orderId !== ''
  if (isPlaced) return 'placed'
  // Pages such as the cart show that the order is being confirmed. So notify them now, and again when the outcome is known.
  checkout.notifyListeners()
  const outcome = await pollOrderOutcome(checkout, order, deadline)
  checkout.notifyListeners()
  return outcome
}

async function pollOrderOutcome(checkout: CheckoutController, order: SentOrder, deadline: number): Promise<OrderOutcome> {
  for (;;) {
    const outcome = await findSentOrderAndSaveOutcome(checkout, order)
    if (outcome !== 'not listed yet') return outcome
    if (performance.now() > deadline) return 'pending'
    await wait(pollInterval)
  }
}

async function findSentOrderAndSaveOutcome(checkout: CheckoutController, order: SentOrder) {
  // Check this before the request. If the time runs out only during the request, the order may have come too late for the answer.
  const mayArriveLater = canOrderStillReachService(order)
  const orders = await CheckoutRepository.fetchLatestOrders(order.clientId).catch(() => undefined)
  const outcomeOfChangedOrder = getOutcomeIfOrderChanged(checkout, order)
  if (outcomeOfChangedOrder) return outcomeOfChangedOrder

  const orderId = findSentOrderId(orders, order)
  if (orderId) {
    setSentOrder(checkout, { ...order, orderId: String(orderId) })
    return 'placed'
  }
  if (mayArriveLater) return 'not listed yet'
  const outcome = decideOutcomeAfterDeadline(orders, order)
  if (outcome === 'absent') setSentOrder(checkout, null)
  return outcome
}

/** During a request, a sign-out or another search may have changed the saved order. Returns undefined if neither has. */
function getOutcomeIfOrderChanged({ sentOrder }: CheckoutController, { sentAt }: SentOrder) {
  // After a sign-out, the checkout has another order or none. Return "pending", so that nobody's cart or order changes.
  const isOtherOrder = sentOrder?.sentAt !== sentAt
  if (isOtherOrder) return 'pending'
  const wasFoundByOtherSearch = sentOrder.orderId !== ''
  if (wasFoundByOtherSearch) return 'placed'
}

/** Gives up the search for an order. The customer can use the cart again, but has to look for the order themselves. */
export function clearSentOrderAndShowWarning(checkout: CheckoutController) {
  setSentOrder(checkout, null)
  showError('Confira em Meus Pedidos se o pedido foi feito antes de comprar de novo.', { seconds: 10 })
}

/** The customer's order list. Null if the service has no orders of this customer, undefined if it fails. */
type OrderList = Awaited<ReturnType<typeof CheckoutRepository.fetchLatestOrders>>

function findSentOrderId(orders: OrderList, order: SentOrder) {
  const { earlierOrders, sentAt } = order
  // Without this list, an order that looks like the sent one may be an earlier one.
  if (!earlierOrders) return
  const matches = findNewMatches(orders, order)
  // If `earlierOrders` is empty, the service may have left out old orders by mistake, which now look new. So also compare dates.
  const mayIncludeOldOrders = earlierOrders.length === 0
  const certainMatches = mayIncludeOldOrders ? leaveOutOldOrders(matches, sentAt) : matches
  return certainMatches[0]?.orderId
}

/** Decides what became of an order that can't reach the service any more, and that `findSentOrderId` hasn't found in the list. */
function decideOutcomeAfterDeadline(orders: OrderList, order: SentOrder): OrderOutcome {
  if (!isOrderListReliable(orders, order)) return decideOutcomeWithoutList(orders, order)
  const matches = findNewMatches(orders, order)
  // If the app doesn't know the earlier orders, it can only rule them out by their dates.
  const possibleMatches = order.earlierOrders ? matches : leaveOutOldOrders(matches, order.sentAt)
  return possibleMatches.length ? 'unclear' : 'absent'
}

function isOrderListReliable(orders: OrderList, { earlierOrders }: SentOrder) {
  if (!orders) return false
  const haveEarlierOrdersVanished = !!earlierOrders?.length && !orders.length
  return !haveEarlierOrdersVanished
}

function decideOutcomeWithoutList(orders: OrderList, { earlierOrders, sentAt }: SentOrder): OrderOutcome {
  // `null` means that the customer has no orders, or that a gateway answers for a service that is down. If the customer had no
  // orders before either, the app can't tell which.
  const hadNoOrders = earlierOrders?.length === 0
  if (orders === null && hadNoOrders) return 'unclear'
  // "pending" locks the cart. After a day, "unclear" unlocks it, even if the order list still can't be read.
  const isOlderThanDay = Math.abs(Date.now() - sentAt) > day
  return isOlderThanDay ? 'unclear' : 'pending'
}

/** Returns the orders of the list that are new and cost as much as the sent order. */
const findNewMatches = (orders: OrderList, order: SentOrder) => orders?.filter(listed => mayBeSentOrder(listed, order)) ?? []

function mayBeSentOrder({ orderId, total }: NonNullable<OrderList>[number], { earlierOrders, totals }: SentOrder) {
  const wasListedBefore = earlierOrders?.includes(orderId)
  const isOtherOrderOfPhone = placedOrders.get()?.includes(orderId)
  if (wasListedBefore || isOtherOrderOfPhone) return false
  const canCompareTotals = total !== null && totals.length > 0
  if (!canCompareTotals) return true
  // The order list may show the price for any way to pay, and may round instalments differently from the app.
  return totals.some(sentTotal => Math.abs(sentTotal - total) < 1)
}

const leaveOutOldOrders = (orders: NonNullable<OrderList>, sentAt: number) =>
  orders.filter(({ date }) => !isClearlyBefore(date, sentAt))

/** Returns true if an order with this date is certainly older than the one that was sent at `sentAt`. */
function isClearlyBefore(date: string, sentAt: number) {
  const orderDay = parseServerDate(date)
  if (!orderDay) return false
  // Two days: one because `orderDay` has no time, and one because the phone's clock may be wrong.
  return orderDay.getTime() <= sentAt - 2 * day
}

/** Call this before a change of the cart. Throws while it isn't known whether the cart was ordered. */
export async function resetCheckoutIfOrdered(checkout: CheckoutController) {
  const { sentOrder, checkoutId } = checkout
  const wasCartSent = sentOrder?.checkoutId === checkoutId
  if (!wasCartSent) return
  const outcome = await waitForOrderOutcome(checkout, sentOrder)
  if (outcome === 'pending') throw new Error('The order is not confirmed yet')
  if (outcome === 'placed') resetCheckout(checkout)
  // After "unclear" or "absent", the customer continues with the same cart. With "absent", the sent order is cleared already.
  if (outcome === 'unclear') clearSentOrderAndShowWarning(checkout)
}
