import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { maxOrderDuration, placedOrders, type SentOrder } from '#/checkout/repository/phoneCart'
import { parseServerDate } from '#/core/functions/dates'
import { OurSnackbar } from '#/core/OurSnackbar'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { resetCheckout } from './reset'

/**
 * "unknown": the order list can't be read, so the cart may neither be ordered again nor given up.
 * "unclear": it holds an equal order that may as well be an earlier one, or tells too little. Only the customer can tell.
 */
type OrderOutcome = 'placed' | 'absent' | 'unknown' | 'unclear'

const pollInterval = 2000
const day = 24 * 60 * 60 * 1000

/**
 * When an order can't arrive any more, by its `sentAt`. In the time of `performance.now()`: the phone's own clock may be put right
 * meanwhile.
 */
const arrivalDeadlines = new Map<number, number>()

function setArrivalDeadline({ sentAt, mayComeUntil }: SentOrder) {
  // a clock that was set back over a restart must not make anyone wait for hours
  const end = performance.now() + Math.min(mayComeUntil - Date.now(), maxOrderDuration)
  arrivalDeadlines.set(sentAt, end)
  return end
}

const isTooLateToArrive = (order: SentOrder) =>
  performance.now() >= (arrivalDeadlines.get(order.sentAt) ?? setArrivalDeadline(order))

export function setSentOrder(checkout: CheckoutController, order: SentOrder | null) {
  const isNews = order?.orderId && !checkout.sentOrder?.orderId
  if (order) setArrivalDeadline(order)
  checkout.sentOrder = order
  if (isNews) placedOrders.set([...(placedOrders.get() ?? []), Number(order.orderId)].slice(-50))
  if (isNews && checkout.checkoutId === order.checkoutId) trackPurchase(checkout, order.orderId)
}

/** The customer has read that it is placed: no later start tells it again. */
export function markOrderAsSeen(checkout: CheckoutController, orderId: string) {
  if (orderId && checkout.sentOrder?.orderId === orderId) checkout.sentOrder = { ...checkout.sentOrder, isTold: true }
}

function trackPurchase({ resumeOrderModel }: CheckoutController, orderId: string) {
  for (const { productId, title: name, image, value: price } of resumeOrderModel?.items ?? [])
    InsiderEvents.itemPurchased(orderId, { id: String(productId), name, image, price })
}

/**
 * Looks for the sent order among the customer's orders until it is there, or can't come any more. Who can't wait that
 * long says until when, as `performance.now()` tells it.
 */
export async function findOrderOutcome(checkout: CheckoutController, until = Infinity): Promise<OrderOutcome> {
  checkout.notifyListeners()
  const outcome = await pollOrderList(checkout, checkout.sentOrder!, until)
  checkout.notifyListeners()
  return outcome
}

async function pollOrderList(checkout: CheckoutController, order: SentOrder, until: number): Promise<OrderOutcome> {
  for (;;) {
    const isLastLook = isTooLateToArrive(order)
    const orders = await CheckoutRepository.getLatestOrders(order.clientId).catch(() => undefined)
    // its customer has gone
    if (checkout.sentOrder?.sentAt !== order.sentAt) return 'unknown'
    // another search has found it
    if (checkout.sentOrder.orderId) return 'placed'
    const { orderId, outcome } = searchOrderList(orders, order)
    if (orderId) {
      setSentOrder(checkout, { ...order, orderId: String(orderId) })
      return 'placed'
    }
    if (isLastLook && outcome === 'absent') setSentOrder(checkout, null)
    if (isLastLook && outcome !== 'unknown') return outcome
    // nobody is kept from buying for longer than a day, whatever the service says
    if (isLastLook && Math.abs(Date.now() - order.sentAt) > day) return 'unclear'
    if (isLastLook || performance.now() > until) return 'unknown'
    await wait(pollInterval)
  }
}

/** Frees the cart, and asks the customer to look for the order before they buy again. */
export function giveUpUnclearOrder(checkout: CheckoutController) {
  setSentOrder(checkout, null)
  OurSnackbar.snackBarOf(true, 'Confira em Meus Pedidos se o pedido foi feito antes de comprar de novo.', { seconds: 10 })
}

type Orders = Awaited<ReturnType<typeof CheckoutRepository.getLatestOrders>>

/** The new order's number, or else what its absence means once it can come no more. */
function searchOrderList(orders: Orders, order: SentOrder): { orderId?: number; outcome: Exclude<OrderOutcome, 'placed'> } {
  const { earlierOrders: before, sentAt } = order
  // a list without the orders from before is a mistake
  if (!orders?.length && before?.length) return { outcome: 'unknown' }
  if (!orders) return { outcome: orders === null && before ? 'unclear' : 'unknown' }
  const alike = orders.filter(each => matchesSentOrder(each, order))
  if (before?.length) return { orderId: alike[0]?.orderId, outcome: 'absent' }
  // that there were none before may have been a mistake: only a recent one is taken for the new one
  const recent = alike.find(({ date }) => isRecent(date, sentAt))
  if (before) return { orderId: recent?.orderId, outcome: alike.length ? 'unclear' : 'absent' }
  return { outcome: recent ? 'unclear' : 'absent' }
}

/** One that wasn't there before, and costs as much. */
function matchesSentOrder({ orderId, total }: NonNullable<Orders>[number], { earlierOrders, totals }: SentOrder) {
  const isKnown = earlierOrders?.includes(orderId) || placedOrders.get()?.includes(orderId)
  const isTotalKnown = total !== null && totals.length > 0
  // the service may round instalments otherwise
  return !isKnown && (!isTotalKnown || totals.some(each => Math.abs(each - total) < 1))
}

/** The phone's clock and the service's may differ by a day. */
function isRecent(date: string, sentAt: number) {
  const ordered = parseServerDate(date)
  return !ordered || ordered.getTime() > sentAt - 2 * day
}

/** Before a cart changes: one that was ordered is given up for a new one, and one whose order is uncertain stays as it is. */
export async function replaceOrderedCart(checkout: CheckoutController) {
  const { sentOrder, checkoutId } = checkout
  if (!sentOrder || sentOrder.checkoutId !== checkoutId) return
  const outcome = sentOrder.orderId ? 'placed' : await findOrderOutcome(checkout)
  if (outcome === 'unclear') giveUpUnclearOrder(checkout)
  if (outcome === 'placed') resetCheckout(checkout)
  if (outcome === 'unknown') throw new Error('The order is not confirmed yet')
}
