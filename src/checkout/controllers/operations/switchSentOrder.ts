import { ordersOfSignedOutCustomers, SentOrder, sentOrder } from '#/checkout/repository/phoneCart'
import { decrypted, encrypted } from '#/core/functions/Functions'
import { readList } from '#/core/models/read'
import type { CheckoutController } from '../CheckoutController'

/**
 * Puts away the sent order of a customer who has signed out, and restores the one that the current customer has left here earlier.
 * Returns true if there was one to restore.
 */
export function switchSentOrder(checkout: CheckoutController, currentCustomer: number | undefined) {
  const order = sentOrder.get()
  if (order?.customer === currentCustomer) return false
  const storedOrders = readOrdersOfSignedOutCustomers().filter(({ customer }) => customer !== order?.customer)
  if (order) storedOrders.push(order)
  const ownOrder = storedOrders.find(({ customer }) => customer === currentCustomer)
  const otherOrders = storedOrders.filter(stored => stored !== ownOrder)
  ordersOfSignedOutCustomers.set(otherOrders.length ? encrypted(JSON.stringify(otherOrders)) : '')
  checkout.sentOrder = ownOrder ?? null
  checkout.notifyListeners()
  return !!ownOrder
}

function readOrdersOfSignedOutCustomers() {
  try {
    return readList(JSON.parse(decrypted(ordersOfSignedOutCustomers.get() ?? '')), json => SentOrder.fromJson(json))
  } catch {
    return []
  }
}
