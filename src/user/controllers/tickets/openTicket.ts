import { scope } from '#/appConfig/scope'
import { showError } from '#/core/OurSnackbar'
import { push } from '#/routes/stack'

/** Opens a ticket for the signed-in customer. Always use this function, so that nobody else gets to see the page. */
export async function openTicket(id: string, number: string) {
  const customer = await scope.userController.waitForCustomer()
  if (!customer) return showError('Entre na sua conta para ver o ticket')
  await push('TicketDetailPage', { idTicket: id, ticketNumber: number, customer: customer.idClient })
}
