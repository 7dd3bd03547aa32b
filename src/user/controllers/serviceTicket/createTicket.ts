import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { closePage, replaceAll, stack } from '#/routes/stack'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { sendFiles } from '#/user/controllers/tickets/sendFiles'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { getMyOrdersDetail, getProductsList, saveTicketByOrder } from '#/user/repository/orders'
import { updateProductTicket } from '#/user/repository/serviceDesk'
import { findOrCreateTicket } from './findOrCreateTicket'
import type { FoundTicket } from './findTicket'
import { buildIncident } from './incident'
import { updateContact } from './updateContact'

/** Creates the ticket, sends everything that belongs to it, and shows the result. */
export const createTicket = (controller: AutoServiceController, request: ServiceRequest, user: UserModel) =>
  controller.runWithFlag('isLoadingTicket', async () => {
    const page = stack.top?.id
    const ticket = await buildAndSendIncident(controller, request, Number(user.oracleContactId))
    if (!ticket) return showTicketResult(controller, page)
    const [faults, areFilesSent] = await Promise.all([
      updateContact(user, controller.contact),
      sendFiles(ticket.id, request.uploads),
      sendTicketProducts(ticket.id, controller.orderId, request),
      saveTicketByOrder(controller.orderId),
    ])
    if (!areFilesSent) faults.unshift('Nem todos os anexos foram enviados')
    showTicketResult(controller, page, ticket, faults)
  })

/**
 * Shows whether the ticket was created; without a `ticket` it wasn't. The desk may take a minute: if the customer has left the
 * `page` meanwhile, they only get a notice, and if somebody else has signed in, nothing is shown.
 */
export function showTicketResult(
  controller: AutoServiceController,
  page: string | undefined,
  ticket?: FoundTicket,
  faults: string[] = [],
) {
  const { customer, clientId, orderId, orderDate } = controller
  if (scope.userController.code !== customer) return
  const isPageOpen = stack.top?.id === page
  // if the page is still open, `TicketPage` replaces it and shows the result
  const messages = isPageOpen ? faults : [getResultText(ticket), ...faults]
  const isError = !ticket || !!faults.length
  if (messages.length) OurSnackbar.snackBarOf(isError, messages.join('. '), { seconds: 8 })
  if (isPageOpen) {
    const result = { success: !!ticket, incidentId: ticket?.id, ticketNumber: ticket?.ticketNumber }
    void replaceAll('TicketPage', { ...result, customer, clientId, orderId, orderDate })
  } else if (ticket) closeHelpPages(controller)
}

const getResultText = (ticket?: FoundTicket) =>
  ticket ? `Ticket ${ticket.ticketNumber} criado` : 'Não foi possível processar seu ticket. Tente novamente dentro de instantes'

/** Closes the pages that led to the ticket, which share the controller. */
function closeHelpPages(controller: AutoServiceController) {
  for (const { id, memoryOnly = {} } of stack.entries) {
    if (Object.values(memoryOnly).includes(controller)) closePage(id)
  }
}

async function buildAndSendIncident(
  { clientId, orderId, orderDate }: AutoServiceController,
  request: ServiceRequest,
  contact: number,
) {
  const fetchOrder = () => getMyOrdersDetail(Number(clientId), orderId)
  // tries twice, because without these details a delivered order may get a ticket for its cancellation
  const detail = (await fetchOrder()).value ?? (await fetchOrder()).value
  const incident = buildIncident(request, { id: orderId, date: orderDate, detail })
  return findOrCreateTicket(contact, incident)
}

/** Tells the desk which products the ticket is about: the chosen ones, otherwise all of the delivery with the quantity 0. */
async function sendTicketProducts(incident: string, order: string, request: ServiceRequest) {
  const { dataNF, productsReturn, productsTechnicalAssistance } = request
  const products = [productsReturn, productsTechnicalAssistance, dataNF?.items ?? []].find(({ length }) => length)
  if (!products) return
  const { id, carrier } = dataNF ?? (await fetchChosenOrFirstDelivery(order, request.delivery))
  for (const { code, name, chosenQuantity, price } of products) {
    await updateProductTicket(incident, { code, name, quantity: chosenQuantity, price, delivery: id, carrier })
  }
}

/** If the customer hasn't chosen a delivery, this is the first one. */
async function fetchChosenOrFirstDelivery(order: string, chosenId?: string): Promise<{ id?: string; carrier?: string }> {
  const { value: deliveries = [] } = await getProductsList(order)
  const chosen = deliveries.find(({ id }) => id === chosenId)
  if (chosen) return chosen
  return chosenId ? { id: chosenId } : (deliveries[0] ?? {})
}
