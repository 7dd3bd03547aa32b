import { ordersOfSignedOutCustomers, SentOrder, sentOrder as storedOrder } from '#/checkout/repository/phoneCart'
import { decrypted, encrypted } from '#/core/functions/Functions'
import { readList } from '#/core/models/read'
import type { CheckoutController } from '../CheckoutController'

/**
 * Stores the order of a customer who has signed out until they sign in again. Restores the stored order of the current customer,
 * and returns false if they have none.
 */
export function switchSentOrder(checkout: CheckoutController, currentCustomer: number | undefined) {
  const previousOrder = storedOrder.get()
  if (previousOrder?.customer === currentCustomer) return false
  const keptOrders = readOrdersOfSignedOut()
  const ownOrder = keptOrders.find(({ customer }) => customer === currentCustomer)
  // The phone keeps only the latest order of each customer.
  const otherOrders = keptOrders.filter(order => order !== ownOrder && order.customer !== previousOrder?.customer)
  storeOrdersOfSignedOut(previousOrder ? [...otherOrders, previousOrder] : otherOrders)
  checkout.sentOrder = ownOrder ?? null
  checkout.notifyListeners()
  return !!ownOrder
}

function readOrdersOfSignedOut() {
  const encryptedOrders = ordersOfSignedOutCustomers.get()
  if (!encryptedOrders) return []
  try {
    return readList(JSON.parse(decrypted(encryptedOrders)), json => SentOrder.fromJson(json))
  } catch {
    return []
  }
}

function storeOrdersOfSignedOut(orders: SentOrder[]) {
  // Store '' instead of an encrypted empty list. `CheckoutController` then sees that there are no orders, and doesn't load this
  // module.
  ordersOfSignedOutCustomers.set(orders.length ? encrypted(JSON.stringify(orders)) : '')
}
