import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { maxOrderDuration, placedOrders, type SentOrder } from '#/checkout/repository/phoneCart'
import { parseServerDate } from '#/core/functions/dates'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { showCartNotice } from '../cart/cartNotices'
import { resetCheckout } from './reset'
import { toInsiderProduct } from './toInsiderProduct'

/**
 * What the customer's order list tells about a sent order.
 *
 * - "placed": the order was certainly placed.
 * - "not placed": the order certainly wasn't placed.
 * - "pending": the order may still reach the service, or the list can't be read. Keep the cart, but don't order it again.
 * - "unclear": the app can't find out. The customer has to look at the list themselves.
 */
export type OrderOutcome = 'placed' | 'not placed' | 'pending' | 'unclear'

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
  const deadline = performance.now() + timeLeft // unlike the phone's clock, `performance.now()` is never corrected
  sendingDeadlines.set(sentAt, deadline)
  return deadline
}

/** After a restart of the app, the deadline isn't set yet. */
const getOrSetSendingDeadline = (order: SentOrder) => sendingDeadlines.get(order.sentAt) ?? setSendingDeadline(order)

/** Saves the order, or deletes the saved one if `order` is null. Once the order has its `orderId`, also tells analytics. */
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
  // `trackPurchase` reads the products from the checkout. Skip it if the customer has started another cart.
  if (checkout.checkoutId === checkoutId) trackPurchase(checkout, orderId)
}

function trackPurchase({ resumeOrderModel }: CheckoutController, orderId: string) {
  for (const item of resumeOrderModel?.items ?? []) InsiderEvents.itemPurchased(orderId, toInsiderProduct(item))
}

/** Saves that the customer knows about the placed order. Otherwise, the next start of the app tells them again. */
export function markOutcomeAsShown(checkout: CheckoutController, orderId: string) {
  // While an order is being confirmed, it has no number yet.
  if (!orderId) return
  const { sentOrder } = checkout
  if (sentOrder?.orderId === orderId) checkout.sentOrder = { ...sentOrder, isTold: true }
}

/**
 * Searches the customer's order list until it shows the order, or until the order can't reach the service any more. Stops earlier
 * at the `deadline`, a time of `performance.now()`, and then returns "pending".
 */
export async function waitForOrderOutcome(checkout: CheckoutController, order: SentOrder, deadline = Infinity) {
  const isPlaced = order.orderId !== ''
  if (isPlaced) return 'placed'
  // Pages such as the cart show whether an order is being confirmed. So notify them before the search and after it.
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
  // Check the time before the request. Otherwise, an order that arrives during the request could count as not placed.
  const mayArriveLater = getOrSetSendingDeadline(order) > performance.now()
  const orders = await CheckoutRepository.fetchLatestOrders(order.clientId).catch(() => undefined)
  const outcomeOfObsoleteSearch = getOutcomeIfSearchIsObsolete(checkout, order)
  if (outcomeOfObsoleteSearch) return outcomeOfObsoleteSearch

  const orderId = findSentOrderId(orders, order)
  if (orderId) {
    setSentOrder(checkout, { ...order, orderId: String(orderId) })
    return 'placed'
  }
  if (mayArriveLater) return 'not listed yet'
  const outcome = decideOutcomeAfterDeadline(orders, order)
  if (outcome === 'not placed') setSentOrder(checkout, null)
  return outcome
}

/** A search is obsolete after a sign-out, or if another search has found the order. Otherwise, this returns undefined. */
function getOutcomeIfSearchIsObsolete({ sentOrder }: CheckoutController, { sentAt }: SentOrder) {
  // After a sign-out, the checkout has another order or none. With "pending", callers change neither the cart nor the order.
  const isOtherOrder = sentOrder?.sentAt !== sentAt
  if (isOtherOrder) return 'pending'
  const wasFoundByOtherSearch = sentOrder.orderId !== ''
  if (wasFoundByOtherSearch) return 'placed'
}

/** Gives up the search for an order. The customer can use the cart again, but has to look for the order themselves. */
export function clearSentOrderAndShowWarning(checkout: CheckoutController) {
  setSentOrder(checkout, null)
  showCartNotice('Não conseguimos confirmar seu pedido. Antes de comprar de novo, confira em Meus Pedidos.', { seconds: 10 })
}

/** The customer's order list. Null if the service has no orders of this customer, undefined if it fails. */
type OrderList = Awaited<ReturnType<typeof CheckoutRepository.fetchLatestOrders>>
type ListedOrder = NonNullable<OrderList>[number]

function findSentOrderId(orders: OrderList, order: SentOrder) {
  const { earlierOrders, sentAt } = order
  // If the app doesn't know the customer's earlier orders, it could take one of them for the sent order.
  if (!earlierOrders) return
  const matches = findNewMatches(orders, order)
  // Old orders may look new: if `earlierOrders` is empty, the service may have left them out by mistake, and a list that begins
  // with old orders shows others as soon as one gets too old for it. So also compare dates then.
  const mayIncludeOldOrders = earlierOrders.length === 0 || !isNewestFirst(orders)
  const certainMatches = mayIncludeOldOrders ? leaveOutOldOrders(matches, sentAt) : matches
  return certainMatches[0]?.orderId
}

/** Call this if the order can't reach the service any more, and `findSentOrderId` hasn't found it in the list. */
function decideOutcomeAfterDeadline(orders: OrderList, order: SentOrder): OrderOutcome {
  if (!isOrderListReliable(orders, order)) return decideOutcomeFromUnreliableList(orders, order)
  const matches = findNewMatches(orders, order)
  // If the app doesn't know the customer's earlier orders, `matches` may contain some. Then leave out those with an old date.
  const uncertainMatches = order.earlierOrders ? matches : leaveOutOldOrders(matches, order.sentAt)
  // The app loads only ten orders. If these aren't the newest, the sent order may be among the others.
  return uncertainMatches.length || !isNewestFirst(orders) ? 'unclear' : 'not placed'
}

/** Returns false if an order in the list is older than the one below it. */
const isNewestFirst = (orders: OrderList) => !orders?.some((order, i) => i > 0 && isOlder(orders[i - 1]!, order))

function isOlder(one: ListedOrder, other: ListedOrder) {
  const [oneDay, otherDay] = [one, other].map(({ date }) => parseServerDate(date)?.getTime())
  // On the same day, the older order has the smaller number.
  return oneDay === otherDay ? one.orderId < other.orderId : oneDay! < otherDay!
}

function isOrderListReliable(orders: OrderList, { earlierOrders }: SentOrder) {
  if (!orders) return false
  // An empty list is wrong if the customer had orders before.
  return orders.length > 0 || !earlierOrders?.length
}

function decideOutcomeFromUnreliableList(orders: OrderList, { earlierOrders, sentAt }: SentOrder): OrderOutcome {
  // `null` means that the customer has no orders, or that a gateway answers for a service that is down. If the customer had no
  // orders before this one, both are possible, and the app can't find out.
  const hadNoOrders = earlierOrders?.length === 0
  if (orders === null && hadNoOrders) return 'unclear'
  // "pending" locks the cart. After a day, "unclear" unlocks it, even if the order list still can't be read.
  const isOlderThanDay = Math.abs(Date.now() - sentAt) > day
  return isOlderThanDay ? 'unclear' : 'pending'
}

/** Returns the listed orders that may be the sent one: the customer didn't have them before, and they cost as much. */
const findNewMatches = (orders: OrderList, order: SentOrder) => orders?.filter(listed => mayBeSentOrder(listed, order)) ?? []

function mayBeSentOrder({ orderId, total }: ListedOrder, { earlierOrders, totals }: SentOrder) {
  const isEarlierOrder = earlierOrders?.includes(orderId) || placedOrders.get()?.includes(orderId)
  if (isEarlierOrder) return false
  const canCompareTotals = total !== null && totals.length > 0
  if (!canCompareTotals) return true
  // The order list may show another price than the paid one, such as the cash price, and may round instalments differently.
  return totals.some(sentTotal => Math.abs(sentTotal - total) < 1)
}

const leaveOutOldOrders = (orders: ListedOrder[], sentAt: number) => orders.filter(({ date }) => !isClearlyBefore(date, sentAt))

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
  switch (await waitForOrderOutcome(checkout, sentOrder)) {
    case 'placed':
      return resetCheckout(checkout)
    case 'pending':
      throw new Error('The order is not confirmed yet')
    case 'unclear':
      return clearSentOrderAndShowWarning(checkout) // the customer continues with the same cart
    case 'not placed':
      return // the customer continues with the same cart, and the sent order is cleared already
  }
}
