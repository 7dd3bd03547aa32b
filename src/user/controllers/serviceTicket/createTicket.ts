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

export const createTicket = (controller: AutoServiceController, request: ServiceRequest, user: UserModel) =>
  controller.runWithFlag('isLoadingTicket', async () => {
    const page = stack.top?.id
    const ticket = await sendIncident(controller, request, Number(user.oracleContactId))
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
 * What became of the request; without a ticket there is none. The desk takes its time: whoever has left the page for another
 * one is only told, and whoever has come since sees nothing of it.
 */
export function showTicketResult(
  controller: AutoServiceController,
  page: string | undefined,
  ticket?: FoundTicket,
  faults: string[] = [],
) {
  const { customer, clientId, orderId, orderDate } = controller
  if (scope.userController.code !== customer) return
  const isShown = stack.top?.id === page
  const news = isShown ? faults : [getResultText(ticket), ...faults]
  if (news.length) OurSnackbar.snackBarOf(!ticket || !!faults.length, news.join('. '), { seconds: 8 })
  if (isShown) {
    const result = { success: !!ticket, incidentId: ticket?.id, ticketNumber: ticket?.ticketNumber }
    void replaceAll('TicketPage', { ...result, customer, clientId, orderId, orderDate })
  } else if (ticket) {
    for (const { id, memoryOnly = {} } of stack.entries) if (Object.values(memoryOnly).includes(controller)) closePage(id)
  }
}

const getResultText = (ticket?: FoundTicket) =>
  ticket ? `Ticket ${ticket.ticketNumber} criado` : 'Não foi possível processar seu ticket. Tente novamente dentro de instantes'

async function sendIncident({ clientId, orderId, orderDate }: AutoServiceController, request: ServiceRequest, contact: number) {
  const readOrder = () => getMyOrdersDetail(Number(clientId), orderId)
  // unread, a delivered order would be filed as one to cancel
  const detail = (await readOrder()).value ?? (await readOrder()).value
  const incident = buildIncident(request, { id: orderId, date: orderDate, detail })
  return findOrCreateTicket(contact, incident)
}

/** Tells the desk what the ticket is about: the chosen products, else all of the delivery. */
async function sendTicketProducts(incident: string, order: string, request: ServiceRequest) {
  const { dataNF, productsReturn, productsTechnicalAssistance } = request
  const chosen = productsReturn.length ? productsReturn : productsTechnicalAssistance
  const products = chosen.length ? chosen : (dataNF?.items ?? [])
  if (!products.length) return
  const { id, carrier } = dataNF ?? (await fetchDelivery(order, request.delivery))
  for (const { code, name, chosenQuantity, price } of products) {
    await updateProductTicket(incident, { code, name, quantity: chosenQuantity, price, delivery: id, carrier })
  }
}

async function fetchDelivery(order: string, code?: string): Promise<{ id?: string; carrier?: string }> {
  const { value: deliveries = [] } = await getProductsList(order)
  return deliveries.find(({ id }) => id === code) ?? (code ? { id: code } : (deliveries[0] ?? {}))
}
