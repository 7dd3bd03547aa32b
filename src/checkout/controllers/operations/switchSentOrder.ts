import { ordersOfSignedOutCustomers, SentOrder, sentOrder } from '#/checkout/repository/phoneCart'
import { decrypted, encrypted } from '#/core/functions/Functions'
import { readList } from '#/core/models/read'
import type { CheckoutController } from '../CheckoutController'

/**
 * Puts away the sent order of a customer who has signed out, and restores the one that the current customer has left here earlier.
 * Returns true if there was one to restore.
 */
export function switchSentOrder(checkout: CheckoutController, currentCustomer: number | undefined) {
  const lastOrder = sentOrder.get()
  if (lastOrder?.customer === currentCustomer) return false
  // The last order is of somebody else, so it is stored. It replaces an earlier stored order of the same customer.
  const storedOrders = readStoredOrders().filter(({ customer }) => customer !== lastOrder?.customer)
  if (lastOrder) storedOrders.push(lastOrder)

  const ownOrder = storedOrders.find(({ customer }) => customer === currentCustomer)
  storeOrders(storedOrders.filter(order => order !== ownOrder))
  checkout.sentOrder = ownOrder ?? null
  checkout.notifyListeners()
  return !!ownOrder
}

function readStoredOrders() {
  const encryptedOrders = ordersOfSignedOutCustomers.get()
  if (!encryptedOrders) return []
  try {
    return readList(JSON.parse(decrypted(encryptedOrders)), json => SentOrder.fromJson(json))
  } catch {
    return []
  }
}

function storeOrders(orders: SentOrder[]) {
  // An empty text tells `CheckoutController` that no order is stored, so that it doesn't load this module in vain.
  ordersOfSignedOutCustomers.set(orders.length ? encrypted(JSON.stringify(orders)) : '')
}
