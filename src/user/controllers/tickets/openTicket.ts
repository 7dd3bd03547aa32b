import { scope } from '#/appConfig/scope'
import { OurSnackbar } from '#/core/OurSnackbar'
import { push } from '#/routes/stack'

/** The one way to a ticket: its page shows it to nobody but the customer it was opened for. */
export async function openTicket(id: string, number: string) {
  const customer = await scope.userController.waitForCustomer()
  if (!customer) return OurSnackbar.snackBarOf(true, 'Entre na sua conta para ver o ticket')
  await push('TicketDetailPage', { idTicket: id, ticketNumber: number, customer: customer.idClient })
}
