import { ordersOfSignedOutCustomers, SentOrder, sentOrder as storedOrder } from '#/checkout/repository/phoneCart'
import { decrypted, encrypted } from '#/core/functions/Functions'
import { readList } from '#/core/models/read'
import type { CheckoutController } from '../CheckoutController'

/**
 * Stores the order of a customer who has signed out until they sign in again. Restores the stored order of the current customer,
 * and returns false if they have none.
 */
export function storeAndRestoreSentOrder(checkout: CheckoutController, currentCustomer: number | undefined) {
  const previousOrder = storedOrder.get()
  if (previousOrder?.customer === currentCustomer) return false
  const orders = readOrdersOfSignedOutCustomers()
  const ownOrder = orders.find(({ customer }) => customer === currentCustomer)
  // The phone keeps only the latest order of each customer, so `previousOrder` replaces an older one.
  const otherOrders = orders.filter(({ customer }) => customer !== currentCustomer && customer !== previousOrder?.customer)
  storeOrdersOfSignedOutCustomers(previousOrder ? [...otherOrders, previousOrder] : otherOrders)
  checkout.sentOrder = ownOrder ?? null
  checkout.notifyListeners()
  return !!ownOrder
}

function readOrdersOfSignedOutCustomers() {
  const encryptedOrders = ordersOfSignedOutCustomers.get()
  if (!encryptedOrders) return []
  try {
    return readList(JSON.parse(decrypted(encryptedOrders)), json => SentOrder.fromJson(json))
  } catch {
    return []
  }
}

function storeOrdersOfSignedOutCustomers(orders: SentOrder[]) {
  // Instead of an encrypted empty list, store '': `CheckoutController` then sees without this module that there are no orders.
  ordersOfSignedOutCustomers.set(orders.length ? encrypted(JSON.stringify(orders)) : '')
}
