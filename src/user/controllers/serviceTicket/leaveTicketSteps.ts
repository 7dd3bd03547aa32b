import { push, replaceAll } from '#/routes/stack'
import { openTicket } from '#/user/controllers/tickets/openTicket'

// Each function in this file first closes all pages that led to the ticket, so that the back key doesn't return to them.

export function closeAllAndOpenTicket(id: string, number: string) {
  // don't await this: the open pages change immediately, but the promise resolves only when `HomePage` closes
  void replaceAll('HomePage')
  return openTicket(id, number)
}

/** Starts the steps to a ticket again, for the same order. In the first step, the customer chooses one of its deliveries. */
export function closeAllAndOpenDeliveries(order: { customer: number; clientCode: string; orderCode: string; orderDate: string }) {
  // don't await these: the open pages change immediately, but the promises resolve only when the opened page closes
  void replaceAll('HomePage')
  void push('ValidationDeliveryPage', order)
}

/** Opens the customer's orders when they give up a ticket, which is possible only before anything is sent. */
export function closeAllAndOpenOrders() {
  void replaceAll('MySpacePage')
  void push('OrdersPage')
}
