import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { keepSentOrder, type SentOrder } from '#/checkout/repository/sentOrder'
import { parseServerDate } from '#/core/functions/dates'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { reset } from './reset'

/** "unknown": the order list can't be read, so the cart may neither be ordered again nor given up. */
export type Outcome = 'placed' | 'absent' | 'unknown'

const pause = 2000
const day = 24 * 60 * 60 * 1000

export function setSentOrder(checkout: CheckoutController, order: SentOrder | null) {
  const isNews = order?.orderId && !checkout.sentOrder?.orderId
  checkout.sentOrder = order
  keepSentOrder(order)
  if (isNews && checkout.checkoutId === order.checkoutId) tellPurchase(checkout, order.orderId)
}

function tellPurchase({ resumeOrderModel }: CheckoutController, orderId: string) {
  for (const { productId, title: name, image, value: price } of resumeOrderModel?.items ?? [])
    InsiderEvents.itemPurchased(orderId, { id: String(productId), name, image, price })
}

/** Looks for the sent order among the customer's orders until it is there, or can't come any more. */
export function findOutcome(checkout: CheckoutController): Promise<Outcome> {
  checkout.confirmation ??= lookRepeatedly(checkout).finally(() => {
    checkout.confirmation = undefined
    checkout.notifyListeners()
  })
  return checkout.confirmation
}

async function lookRepeatedly(checkout: CheckoutController): Promise<Outcome> {
  const order = checkout.sentOrder!
  checkout.isConfirmingOrder = true
  checkout.notifyListeners()
  for (;;) {
    const isLastLook = canComeNoMore(order)
    const orders = await CheckoutRepository.getLatestOrders(order.clientId).catch(() => undefined)
    const found = orders?.find(each => isSame(each, order))
    if (found || (orders && isLastLook)) {
      setSentOrder(checkout, found ? { ...order, orderId: String(found.orderId) } : null)
      checkout.isConfirmingOrder = false
      return found ? 'placed' : 'absent'
    }
    if (isLastLook) return 'unknown'
    await wait(pause)
  }
}

/** A clock that was set back must not make anyone wait for hours. */
const canComeNoMore = ({ sentAt, mayComeUntil }: SentOrder) => !(Date.now() >= sentAt && Date.now() < mayComeUntil)

function isSame({ orderId, date, total }: { orderId: number; date: string; total: number | null }, order: SentOrder) {
  const isNew = order.earlierOrders ? !order.earlierOrders.includes(orderId) : isRecent(date, order.sentAt)
  // instalments are rounded here and there
  return isNew && (total === null || order.totals.some(each => Math.abs(each - total) < 1))
}

/** The phone's clock and the service's may differ: better one order too many counts as found than one too few. */
function isRecent(date: string, sentAt: number) {
  const ordered = parseServerDate(date)
  return !ordered || ordered.getTime() > sentAt - 2 * day
}

/** Before a cart changes: one that was ordered is given up for a new one, and one whose order is uncertain stays as it is. */
export async function leaveOrderedCart(checkout: CheckoutController) {
  const { sentOrder, checkoutId } = checkout
  if (!sentOrder || sentOrder.checkoutId !== checkoutId) return
  const outcome = sentOrder.orderId ? 'placed' : await findOutcome(checkout)
  if (outcome === 'placed') reset(checkout)
  if (outcome === 'unknown') throw new Error('The order is not confirmed yet')
}
