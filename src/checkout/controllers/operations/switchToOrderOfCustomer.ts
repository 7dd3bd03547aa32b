import { ordersOfSignedOutCustomers, SentOrder, sentOrder as storedOrder } from '#/checkout/repository/phoneCart'
import { decrypted, encrypted } from '#/core/functions/Functions'
import { readUsableEntries } from '#/core/models/read'
import type { CheckoutController } from '../CheckoutController'

/**
 * Stores the order of a customer who has signed out. Then restores the order that was stored earlier for the current customer, or
 * returns false if there is none.
 */
export function switchToOrderOfCustomer(checkout: CheckoutController, currentCustomer: number | undefined) {
  const orderOfPreviousCustomer = storedOrder.get()
  const previousCustomer = orderOfPreviousCustomer?.customer
  // Without an order and a signed-in customer, both are undefined. Then there is nothing to switch either.
  if (previousCustomer === currentCustomer) return false
  const storedOrders = readOrdersOfSignedOutCustomers()
  const orderToRestore = storedOrders.find(({ customer }) => customer === currentCustomer)
  // The phone keeps only the latest order of each customer, so `orderOfPreviousCustomer` replaces an older one.
  const ordersToStore = storedOrders.filter(({ customer }) => customer !== currentCustomer && customer !== previousCustomer)
  if (orderOfPreviousCustomer) ordersToStore.push(orderOfPreviousCustomer)
  storeOrdersOfSignedOutCustomers(ordersToStore)
  checkout.sentOrder = orderToRestore ?? null
  checkout.notifyListeners()
  const isOrderRestored = !!orderToRestore
  return isOrderRestored
}

function readOrdersOfSignedOutCustomers() {
  const encryptedOrders = ordersOfSignedOutCustomers.get()
  if (!encryptedOrders) return []
  try {
    return readUsableEntries(JSON.parse(decrypted(encryptedOrders)), json => SentOrder.fromJson(json))
  } catch {
    return []
  }
}

function storeOrdersOfSignedOutCustomers(orders: SentOrder[]) {
  // If there are no orders, store '' instead of an encrypted empty list. `CheckoutController` can then tell that there are none
  // without loading this module to decrypt the list.
  ordersOfSignedOutCustomers.set(orders.length ? encrypted(JSON.stringify(orders)) : '')
}
