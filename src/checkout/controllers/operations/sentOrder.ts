import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { maxOrderDuration, placedOrders, type SentOrder } from '#/checkout/repository/phoneCart'
import { parseServerDate } from '#/core/functions/dates'
import { OurSnackbar } from '#/core/OurSnackbar'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { resetCheckout } from './reset'

/**
 * What became of a sent order, as the customer's order list tells it.
 *
 * - "placed", "absent": it certainly was placed, or certainly wasn't.
 * - "unknown": the list can't be read yet. Until then, the cart may neither be ordered again nor given up.
 * - "unclear": the list has an equal order that may be an earlier one, or it tells too little. The customer has to look for themselves.
 */
type OrderOutcome = 'placed' | 'absent' | 'unknown' | 'unclear'

const pollInterval = 2000
const day = 24 * 60 * 60 * 1000
/** How many placed orders the phone remembers. */
const maxPlacedOrders = 50

/**
 * When it is too late for a sent order to arrive at the service, by the order's `sentAt`. These are times of `performance.now()`,
 * because the phone's clock may be corrected meanwhile.
 */
const arrivalDeadlines = new Map<number, number>()

function setArrivalDeadline({ sentAt, mayComeUntil }: SentOrder) {
  // If the phone's clock was set back since the last run of the app, `mayComeUntil` may be hours away.
  const deadline = performance.now() + Math.min(mayComeUntil - Date.now(), maxOrderDuration)
  arrivalDeadlines.set(sentAt, deadline)
  return deadline
}

function isTooLateToArrive(order: SentOrder) {
  // After a restart of the app, the deadline of an earlier order isn't set yet.
  const deadline = arrivalDeadlines.get(order.sentAt) ?? setArrivalDeadline(order)
  return performance.now() >= deadline
}

export function setSentOrder(checkout: CheckoutController, order: SentOrder | null) {
  const wasPlacedBefore = !!checkout.sentOrder?.orderId
  if (order) setArrivalDeadline(order)
  checkout.sentOrder = order
  const isNewlyPlaced = order?.orderId && !wasPlacedBefore
  if (isNewlyPlaced) savePlacedOrderAndTrackPurchase(checkout, order)
}

function savePlacedOrderAndTrackPurchase(checkout: CheckoutController, { checkoutId, orderId }: SentOrder) {
  const orderIds = [...(placedOrders.get() ?? []), Number(orderId)]
  placedOrders.set(orderIds.slice(-maxPlacedOrders))
  // If the customer has started another cart, the checkout doesn't know the ordered products any more.
  if (checkout.checkoutId === checkoutId) trackPurchase(checkout, orderId)
}

function trackPurchase({ resumeOrderModel }: CheckoutController, orderId: string) {
  for (const { productId, title: name, image, value: price } of resumeOrderModel?.items ?? [])
    InsiderEvents.itemPurchased(orderId, { id: String(productId), name, image, price })
}

/** Remembers that the customer has read that the order was placed, so that the next start of the app doesn't tell them again. */
export function markOrderAsSeen(checkout: CheckoutController, orderId: string) {
  const { sentOrder } = checkout
  const isLastOrder = orderId !== '' && sentOrder?.orderId === orderId
  if (isLastOrder) checkout.sentOrder = { ...sentOrder, isTold: true }
}

/**
 * Looks for the sent order in the customer's order list until it is there, or can't arrive any more. The search also ends at `deadline`,
 * a time of `performance.now()`. The outcome is then "unknown".
 */
export async function findOrderOutcome(checkout: CheckoutController, deadline = Infinity): Promise<OrderOutcome> {
  // The cart's page shows that the order is being confirmed, until the search ends.
  checkout.notifyListeners()
  const outcome = await pollOrderList(checkout, checkout.sentOrder!, deadline)
  checkout.notifyListeners()
  return outcome
}

async function pollOrderList(checkout: CheckoutController, order: SentOrder, deadline: number): Promise<OrderOutcome> {
  for (;;) {
    // Check this before the request, because an order that arrives during the request may be missing in the answer.
    const canStillArrive = !isTooLateToArrive(order)
    const orders = await CheckoutRepository.fetchLatestOrders(order.clientId).catch(() => undefined)
    const { sentOrder } = checkout
    const hasSignedOut = sentOrder?.sentAt !== order.sentAt
    if (hasSignedOut) return 'unknown'
    const wasFoundByOtherSearch = sentOrder.orderId !== ''
    if (wasFoundByOtherSearch) return 'placed'

    const { orderId, outcomeIfMissing } = findSentOrder(orders, order)
    if (orderId) {
      setSentOrder(checkout, { ...order, orderId: String(orderId) })
      return 'placed'
    }
    if (!canStillArrive) return clearOrderIfAbsent(checkout, order, outcomeIfMissing)
    if (performance.now() > deadline) return 'unknown'
    await wait(pollInterval)
  }
}

/** Returns the final outcome for an order that can't arrive any more and isn't in the order list. */
function clearOrderIfAbsent(checkout: CheckoutController, order: SentOrder, outcome: OrderOutcome): OrderOutcome {
  if (outcome === 'absent') setSentOrder(checkout, null)
  const isOlderThanDay = Math.abs(Date.now() - order.sentAt) > day
  // After a day, the customer may use the cart again, even if the order list still can't be read.
  if (outcome === 'unknown' && isOlderThanDay) return 'unclear'
  return outcome
}

/** Makes the cart usable again, and asks the customer to look for the order themselves before they buy again. */
export function clearSentOrderAndShowWarning(checkout: CheckoutController) {
  setSentOrder(checkout, null)
  const isError = true
  OurSnackbar.snackBarOf(isError, 'Confira em Meus Pedidos se o pedido foi feito antes de comprar de novo.', { seconds: 10 })
}

/** The customer's order list. Null if the service has none for them, undefined if it fails. */
type OrderList = Awaited<ReturnType<typeof CheckoutRepository.fetchLatestOrders>>

/** What it means if the sent order can't arrive any more and isn't in the order list. */
type OutcomeIfMissing = Exclude<OrderOutcome, 'placed'>

/** Returns the number of the sent order if the order list has it. */
function findSentOrder(orders: OrderList, order: SentOrder): { orderId?: number; outcomeIfMissing: OutcomeIfMissing } {
  if (!orders?.length) return { outcomeIfMissing: judgeEmptyList(orders, order) }
  const matches = orders.filter(listed => matchesSentOrder(listed, order))
  const recentMatch = matches.find(({ date }) => isRecent(date, order.sentAt))

  const { earlierOrders } = order
  // If the earlier orders couldn't be loaded, even a recent match may be one of them.
  if (!earlierOrders) return { outcomeIfMissing: recentMatch ? 'unclear' : 'absent' }
  // The list was empty before the order, but perhaps by mistake. A match may then be an old order, unless it is recent.
  if (!earlierOrders.length) return { orderId: recentMatch?.orderId, outcomeIfMissing: matches.length ? 'unclear' : 'absent' }
  return { orderId: matches[0]?.orderId, outcomeIfMissing: 'absent' }
}

function judgeEmptyList(orders: OrderList, { earlierOrders }: SentOrder): OutcomeIfMissing {
  const hadOrdersBefore = !!earlierOrders?.length
  const isServiceFailing = orders === undefined
  if (hadOrdersBefore || isServiceFailing) return 'unknown'
  // The customer has no orders, or the service is down and a gateway answers in its place.
  const isNotFound = orders === null
  const wasListEmptyBefore = earlierOrders !== undefined
  if (isNotFound) return wasListEmptyBefore ? 'unclear' : 'unknown'
  return 'absent'
}

/** Returns true if an order of the list is new and costs as much as the sent one. */
function matchesSentOrder({ orderId, total }: NonNullable<OrderList>[number], { earlierOrders, totals }: SentOrder) {
  const isEarlierOrder = earlierOrders?.includes(orderId) || placedOrders.get()?.includes(orderId)
  if (isEarlierOrder) return false
  const canCompareTotals = total !== null && totals.length > 0
  if (!canCompareTotals) return true
  // The service may round instalments differently.
  return totals.some(sentTotal => Math.abs(sentTotal - total) < 1)
}

/** Returns true if a listed order may be as new as the sent one. */
function isRecent(date: string, sentAt: number) {
  const orderDay = parseServerDate(date)
  if (!orderDay) return true
  // Two days: one because `orderDay` has no time, and one because the phone's clock may be wrong.
  return orderDay.getTime() > sentAt - 2 * day
}

/**
 * Call this before the cart changes. If the cart was ordered, an empty one takes its place. Throws if it isn't known yet whether it was
 * ordered, because it must stay as it is then.
 */
export async function replaceCartIfOrdered(checkout: CheckoutController) {
  const { sentOrder, checkoutId } = checkout
  const wasCartSent = sentOrder?.checkoutId === checkoutId
  if (!wasCartSent) return
  const outcome = sentOrder.orderId ? 'placed' : await findOrderOutcome(checkout)
  // If the order is "absent", the cart stays as it is.
  if (outcome === 'unclear') clearSentOrderAndShowWarning(checkout)
  if (outcome === 'placed') resetCheckout(checkout)
  if (outcome === 'unknown') throw new Error('The order is not confirmed yet')
}
