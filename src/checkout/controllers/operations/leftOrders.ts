import { leftOrders, SentOrder, sentOrder } from '#/checkout/repository/phoneCart'
import { decrypted, encrypted } from '#/core/functions/Functions'
import { readAll } from '#/core/models/read'
import type { CheckoutController } from '../CheckoutController'

/**
 * An order that is still being confirmed stays its customer's: it is put away when they go, and taken up when they are
 * back, however soon. Whether one was taken up.
 */
export function sortOrders(checkout: CheckoutController, present: number | undefined) {
  const order = sentOrder.get()
  if (order?.customer === present) return false
  const left = read().filter(({ customer }) => customer !== order?.customer)
  if (order) left.push(order)
  const own = left.find(({ customer }) => customer === present)
  const others = left.filter(each => each !== own)
  leftOrders.set(others.length ? encrypted(JSON.stringify(others)) : '')
  checkout.sentOrder = own ?? null
  checkout.notifyListeners()
  return !!own
}

function read() {
  try {
    return readAll(JSON.parse(decrypted(leftOrders.get() ?? '')), json => SentOrder.fromJson(json))
  } catch {
    return []
  }
}
