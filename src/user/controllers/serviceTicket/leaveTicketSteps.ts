import { push, replaceAll } from '#/routes/stack'
import { openTicket } from '#/user/controllers/tickets/openTicket'

// Each function in this file first closes all pages that led to the ticket, so that the back key doesn't return to them.

export function closeAllAndOpenTicket(id: string, number: string) {
  void replaceAll('HomePage')
  return openTicket(id, number)
}

/** Starts the help with this order again: the customer first chooses a delivery. */
export function closeAllAndOpenDeliveries(order: { customer: number; clientCode: string; orderCode: string; orderDate: string }) {
  void replaceAll('HomePage')
  void push('ValidationDeliveryPage', order)
}

/** For a customer who doesn't want the ticket after all. Nothing was sent yet. */
export function closeAllAndOpenOrders() {
  void replaceAll('MySpacePage')
  void push('OrdersPage')
}
