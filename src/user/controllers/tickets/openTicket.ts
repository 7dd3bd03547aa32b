import { scope } from '#/appConfig/scope'
import { showError } from '#/core/OurSnackbar'
import { push } from '#/routes/stack'

/**
 * Opens a ticket. Use this instead of opening `TicketDetailPage` directly: it gives the page the customer's code, so that the
 * page closes if somebody else signs in.
 */
export async function openTicket(id: string, number: string) {
  const customer = await scope.userController.waitForCustomer()
  if (!customer) return showError('Entre na sua conta para ver o ticket')
  await push('TicketDetailPage', { idTicket: id, ticketNumber: number, customer: customer.idClient })
}
