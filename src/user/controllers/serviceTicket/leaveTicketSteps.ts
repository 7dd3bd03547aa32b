import { push, replaceAll } from '#/routes/stack'
import { openTicket } from '#/user/controllers/tickets/openTicket'

// Each function in this file first closes all pages that led to the ticket, so that the back key doesn't return to them.

export function closeAllAndOpenTicket(id: string, number: string) {
  // don't await this: the open pages change immediately, but the promise resolves only when `HomePage` closes
  void replaceAll('HomePage')
  return openTicket(id, number)
}

/** Closes all pages and starts the help for this order again. The customer first chooses one of its deliveries. */
export function closeAllAndOpenDeliveries(order: { customer: number; clientCode: string; orderCode: string; orderDate: string }) {
  // don't await these promises: both pages open immediately, but each promise resolves only when its page closes again
  void replaceAll('HomePage')
  void push('ValidationDeliveryPage', order)
}

/** Runs when the customer taps "Desistir do ticket". Nothing has been sent by then, so there is no ticket to cancel. */
export function closeAllAndOpenOrders() {
  void replaceAll('MySpacePage')
  void push('OrdersPage')
}
