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

/**
 * The time after which an order can't arrive any more, by its `sentAt`. It is a time of `performance.now()`, because the phone's clock
 * may be corrected meanwhile.
 */
const arrivalDeadlines = new Map<number, number>()

function setArrivalDeadline({ sentAt, mayComeUntil }: SentOrder) {
  // If the phone's clock was set back since the last run of the app, `mayComeUntil` may be hours away.
  const deadline = performance.now() + Math.min(mayComeUntil - Date.now(), maxOrderDuration)
  arrivalDeadlines.set(sentAt, deadline)
  return deadline
}

const isTooLateToArrive = (order: SentOrder) =>
  performance.now() >= (arrivalDeadlines.get(order.sentAt) ?? setArrivalDeadline(order))

export function setSentOrder(checkout: CheckoutController, order: SentOrder | null) {
  const isNewlyPlaced = order?.orderId && !checkout.sentOrder?.orderId
  if (order) setArrivalDeadline(order)
  checkout.sentOrder = order
  if (!isNewlyPlaced) return
  placedOrders.set([...(placedOrders.get() ?? []), Number(order.orderId)].slice(-50))
  if (checkout.checkoutId === order.checkoutId) trackPurchase(checkout, order.orderId)
}

/** Remembers that the customer has read that the order was placed, so that the next start of the app doesn't tell them again. */
export function markOrderAsSeen(checkout: CheckoutController, orderId: string) {
  if (orderId && checkout.sentOrder?.orderId === orderId) checkout.sentOrder = { ...checkout.sentOrder, isTold: true }
}

function trackPurchase({ resumeOrderModel }: CheckoutController, orderId: string) {
  for (const { productId, title: name, image, value: price } of resumeOrderModel?.items ?? [])
    InsiderEvents.itemPurchased(orderId, { id: String(productId), name, image, price })
}

/**
 * Looks for the sent order in the customer's order list until it is there, or can't arrive any more. The search also ends at `deadline`,
 * a time of `performance.now()`. The outcome is then "unknown".
 */
export async function findOrderOutcome(checkout: CheckoutController, deadline = Infinity): Promise<OrderOutcome> {
  checkout.notifyListeners()
  const outcome = await pollOrderList(checkout, checkout.sentOrder!, deadline)
  checkout.notifyListeners()
  return outcome
}

async function pollOrderList(checkout: CheckoutController, order: SentOrder, deadline: number): Promise<OrderOutcome> {
  for (;;) {
    // Checked before the request: an order that arrives while it runs may be missing in its answer.
    const canStillArrive = !isTooLateToArrive(order)
    const orders = await CheckoutRepository.fetchLatestOrders(order.clientId).catch(() => undefined)
    // The order isn't here any more if its customer has signed out.
    if (checkout.sentOrder?.sentAt !== order.sentAt) return 'unknown'
    // Another search has found it.
    if (checkout.sentOrder.orderId) return 'placed'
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

/** Decides about an order that can't arrive any more and isn't in the order list. */
function clearOrderIfAbsent(checkout: CheckoutController, order: SentOrder, outcome: OrderOutcome): OrderOutcome {
  if (outcome === 'absent') setSentOrder(checkout, null)
  // After a day, the customer may use the cart again, even if the list still can't be read.
  const isOlderThanDay = Math.abs(Date.now() - order.sentAt) > day
  return outcome === 'unknown' && isOlderThanDay ? 'unclear' : outcome
}

/** Makes the cart usable again, and asks the customer to look for the order themselves before they buy again. */
export function clearSentOrderAndShowWarning(checkout: CheckoutController) {
  setSentOrder(checkout, null)
  OurSnackbar.snackBarOf(true, 'Confira em Meus Pedidos se o pedido foi feito antes de comprar de novo.', { seconds: 10 })
}

type Orders = Awaited<ReturnType<typeof CheckoutRepository.fetchLatestOrders>>

/**
 * Returns the number of the sent order if the order list has it. `outcomeIfMissing` tells what it means if the order isn't there and
 * can't arrive any more.
 */
function findSentOrder(
  orders: Orders,
  order: SentOrder,
): { orderId?: number; outcomeIfMissing: Exclude<OrderOutcome, 'placed'> } {
  const { earlierOrders, sentAt } = order
  // If the customer had orders before, an empty list is a mistake of the service.
  if (!orders?.length && earlierOrders?.length) return { outcomeIfMissing: 'unknown' }
  // Null stands for a 404: the customer has no orders, or the service is down and a gateway answers in its place.
  if (!orders) return { outcomeIfMissing: orders === null && earlierOrders ? 'unclear' : 'unknown' }
  const matches = orders.filter(listed => matchesSentOrder(listed, order))
  if (earlierOrders?.length) return { orderId: matches[0]?.orderId, outcomeIfMissing: 'absent' }
  // The list may have been empty before by mistake. A match may then be an old order, unless it is recent.
  const recentMatch = matches.find(({ date }) => isRecent(date, sentAt))
  if (earlierOrders) return { orderId: recentMatch?.orderId, outcomeIfMissing: matches.length ? 'unclear' : 'absent' }
  // Nobody knows the earlier orders, so even a recent match may be one of them.
  return { outcomeIfMissing: recentMatch ? 'unclear' : 'absent' }
}

/** Returns true if an order of the list is new and costs as much as the sent one. */
function matchesSentOrder({ orderId, total }: NonNullable<Orders>[number], { earlierOrders, totals }: SentOrder) {
  const isEarlierOrder = earlierOrders?.includes(orderId) || placedOrders.get()?.includes(orderId)
  if (isEarlierOrder) return false
  const canCompareTotals = total !== null && totals.length > 0
  // The service may round instalments differently.
  return !canCompareTotals || totals.some(sentTotal => Math.abs(sentTotal - total) < 1)
}

/** Allows for a difference of a day between the phone's clock and the service's. */
function isRecent(date: string, sentAt: number) {
  const orderDay = parseServerDate(date)
  return !orderDay || orderDay.getTime() > sentAt - 2 * day
}

/**
 * Call this before the cart changes. If the cart was ordered, an empty one takes its place. Throws if it isn't known yet whether it was
 * ordered, because it must stay as it is then.
 */
export async function replaceCartIfOrdered(checkout: CheckoutController) {
  const { sentOrder, checkoutId } = checkout
  if (!sentOrder || sentOrder.checkoutId !== checkoutId) return
  const outcome = sentOrder.orderId ? 'placed' : await findOrderOutcome(checkout)
  if (outcome === 'unclear') clearSentOrderAndShowWarning(checkout)
  if (outcome === 'placed') resetCheckout(checkout)
  if (outcome === 'unknown') throw new Error('The order is not confirmed yet')
}
