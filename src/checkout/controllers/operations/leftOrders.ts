import { leftOrders, SentOrder, sentOrder } from '#/checkout/repository/phoneCart'
import { decrypted, encrypted } from '#/core/functions/Functions'
import { readList } from '#/core/models/read'
import type { CheckoutController } from '../CheckoutController'

/**
 * Puts away the order of a customer who has gone before it was confirmed, and takes it up again when they are back. Gives
 * whether one was taken up.
 */
export function switchSentOrder(checkout: CheckoutController, present: number | undefined) {
  const order = sentOrder.get()
  if (order?.customer === present) return false
  const left = readLeftOrders().filter(({ customer }) => customer !== order?.customer)
  if (order) left.push(order)
  const own = left.find(({ customer }) => customer === present)
  const others = left.filter(each => each !== own)
  leftOrders.set(others.length ? encrypted(JSON.stringify(others)) : '')
  checkout.sentOrder = own ?? null
  checkout.notifyListeners()
  return !!own
}

function readLeftOrders() {
  try {
    return readList(JSON.parse(decrypted(leftOrders.get() ?? '')), json => SentOrder.fromJson(json))
  } catch {
    return []
  }
}
