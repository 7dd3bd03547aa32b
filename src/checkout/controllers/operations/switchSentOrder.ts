import { ordersOfSignedOutCustomers, SentOrder, sentOrder } from '#/checkout/repository/phoneCart'
import { decrypted, encrypted } from '#/core/functions/Functions'
import { readList } from '#/core/models/read'
import type { CheckoutController } from '../CheckoutController'

/** Puts away the order of a customer who has signed out. Returns true if it restores an earlier order of the current customer. */
export function switchSentOrder(checkout: CheckoutController, currentCustomer: number | undefined) {
  const lastOrder = sentOrder.get()
  if (lastOrder?.customer === currentCustomer) return false
  // The phone keeps only the latest order of each customer.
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
  // Store '' instead of an encrypted empty list. `CheckoutController` then sees that there are no orders, and doesn't load this
  // module.
  ordersOfSignedOutCustomers.set(orders.length ? encrypted(JSON.stringify(orders)) : '')
}
