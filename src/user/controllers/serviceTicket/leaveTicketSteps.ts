import { push, replaceAll } from '#/routes/stack'
import { openTicket } from '#/user/controllers/tickets/openTicket'

// Nothing of the way to a ticket stays below the next page.

export function openTicketFromHome(id: string, number: string) {
  void replaceAll('HomePage')
  return openTicket(id, number)
}

/** The help with the same order begins anew. */
export function openDeliveriesFromHome(order: { customer: number; clientCode: string; orderCode: string; orderDate: string }) {
  void replaceAll('HomePage')
  void push('ValidationDeliveryPage', order)
}

/** The customer thought better of it: nothing was sent. */
export function cancelTicketRequest() {
  void replaceAll('MySpacePage')
  void push('OrdersPage')
}
