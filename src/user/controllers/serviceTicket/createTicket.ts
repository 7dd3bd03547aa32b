import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import { replaceAll } from '#/routes/stack'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { sendFiles } from '#/user/controllers/tickets/sendFiles'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { getMyOrdersDetail, getProductsList, saveTicketByOrder } from '#/user/repository/orders'
import { createIncident, updateProductTicket } from '#/user/repository/serviceDesk'
import { type FoundTicket, findTicket } from './findTicket'
import { incidentOf } from './incident'
import { updateContact } from './updateContact'

export const createTicket = (controller: AutoServiceController, request: ServiceRequest, user: UserModel) =>
  controller.during('isLoadingTicket', async () => {
    const ticket = await sendIncident(controller, request, Number(user.oracleContactId))
    if (!ticket) return showTicket(controller)
    const [faults, areFilesSent] = await Promise.all([
      updateContact(user, controller.contact),
      sendFiles(ticket.id, request.uploads),
      updateProduct(ticket.id, controller.orderId, request),
      saveTicketByOrder(controller.orderId),
    ])
    if (!areFilesSent) faults.unshift('Nem todos os anexos foram enviados')
    if (showTicket(controller, ticket) && faults.length) OurSnackbar.snackBarOf(true, faults.join('. '), { seconds: 8 })
  })

/** What became of the request; without a ticket there is none. Whoever has come while the desk took its time sees nothing of it. */
export function showTicket({ customer, clientId, orderId, orderDate }: AutoServiceController, ticket?: FoundTicket) {
  if (scope.userController.code !== customer) return false
  const result = { success: !!ticket, incidentId: ticket?.id, ticketNumber: ticket?.ticketNumber }
  void replaceAll('TicketPage', { ...result, customer, clientId, orderId, orderDate })
  return true
}

async function sendIncident({ clientId, orderId, orderDate }: AutoServiceController, request: ServiceRequest, contact: number) {
  const readOrder = () => getMyOrdersDetail(Number(clientId), orderId)
  // unread, a delivered order would be filed as one to cancel
  const detail = (await readOrder()).value ?? (await readOrder()).value
  const incident = incidentOf(request, { id: orderId, date: orderDate, detail })
  const created = await createIncident({ ...incident, contact })
  if (created?.id) return created
  // only the reply may be lost
  for (const pause of [0, 1500, 3000]) {
    await wait(pause)
    const found = await findTicket(contact, Number(orderId), incident.subject)
    if (found) return found
  }
}

/** Tells the desk what the ticket is about: the chosen products, else all of the delivery. */
async function updateProduct(incident: string, order: string, request: ServiceRequest) {
  const { dataNF, productsReturn, productsTechnicalAssistance } = request
  const chosen = productsReturn.length ? productsReturn : productsTechnicalAssistance
  const products = chosen.length ? chosen : (dataNF?.items ?? [])
  if (!products.length) return
  const { id, carrier } = dataNF ?? (await deliveryOf(order, request.delivery))
  for (const { code, name, chosenQuantity, price } of products) {
    await updateProductTicket(incident, { code, name, quantity: chosenQuantity, price, delivery: id, carrier })
  }
}

async function deliveryOf(order: string, code?: string): Promise<{ id?: string; carrier?: string }> {
  const { value: deliveries = [] } = await getProductsList(order)
  return deliveries.find(({ id }) => id === code) ?? (code ? { id: code } : (deliveries[0] ?? {}))
}
