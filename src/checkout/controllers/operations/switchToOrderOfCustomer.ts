import { ordersOfSignedOutCustomers, SentOrder, sentOrder as storedOrder } from '#/checkout/repository/phoneCart'
import { decrypted, encrypted } from '#/core/functions/Functions'
import { readUsableEntries } from '#/core/models/read'
import type { CheckoutController } from '../CheckoutController'

/** If this restores an order of the current customer, also finds out whether the order was placed, and tells them. */
export async function switchOrderAndShowOutcome(checkout: CheckoutController, currentCustomer: number | undefined) {
  const isOrderRestored = switchToOrderOfCustomer(checkout, currentCustomer)
  if (!isOrderRestored) return
  const { resolvePendingOrder } = await import('./pendingOrder')
  await resolvePendingOrder(checkout)
}

/**
 * Stores the order of a customer who has signed out. Then restores the order that was stored earlier for the current customer, or
 * returns false if there is none.
 */
export function switchToOrderOfCustomer(checkout: CheckoutController, currentCustomer: number | undefined) {
  const orderOfPreviousCustomer = storedOrder.get()
  // This is also true if there is no order and nobody is signed in, because both sides are then undefined.
  if (orderOfPreviousCustomer?.customer === currentCustomer) return false
  // The phone keeps only the latest order of each customer, so use the customer as the key.
  const orders = new Map<number | undefined, SentOrder>(readOrdersOfSignedOutCustomers().map(order => [order.customer, order]))
  const orderToRestore = orders.get(currentCustomer)
  orders.delete(currentCustomer)
  if (orderOfPreviousCustomer) orders.set(orderOfPreviousCustomer.customer, orderOfPreviousCustomer)
  storeOrdersOfSignedOutCustomers([...orders.values()])
  checkout.sentOrder = orderToRestore ?? null
  checkout.notifyListeners()
  return !!orderToRestore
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
