import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { showError, showInfo } from '#/core/OurSnackbar'
import { closePage, replaceAll, stack } from '#/routes/stack'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { sendFilesToTicket } from '#/user/controllers/tickets/sendFilesToTicket'
import { lateFiles } from '#/user/controllers/tickets/TicketCommentController'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { getProductsList as fetchDeliveries, getMyOrdersDetail, saveTicketByOrder } from '#/user/repository/orders'
import { updateProductTicket } from '#/user/repository/serviceDesk'
import { findOrCreateTicket } from './findOrCreateTicket'
import type { FoundTicket } from './findTicket'
import { buildIncident } from './incident'
import { updateContact } from './updateContact'

/** Seconds for which a notice about the ticket is shown. This is longer than usual, because the text may be long. */
const noticeDuration = 8

/** Creates the ticket, then sends the customer's contact data, the files and the products, and shows the result. */
export const createTicket = (controller: AutoServiceController, request: ServiceRequest, user: UserModel) =>
  controller.runWithFlag('isLoadingTicket', async () => {
    const page = stack.top?.id
    const ticket = await findOrCreateTicketForRequest(controller, request, Number(user.oracleContactId))
    // without a `ticket`, `showTicketResult` tells the customer that none could be created
    if (!ticket) return showTicketResult({ controller, page })
    const faults = await controller.runWithFlag('isCompletingTicket', () => completeTicket(ticket, controller, request, user))
    showTicketResult({ controller, page, ticket, faults })
  })

/** Sends everything that belongs to a new ticket. Returns texts for the customer about what has failed. */
async function completeTicket(
  { id }: FoundTicket,
  { contact, orderId }: AutoServiceController,
  request: ServiceRequest,
  user: UserModel,
) {
  const [contactFaults, areFilesSent] = await Promise.all([
    updateContact(user, contact),
    sendFilesToTicket(id, request.uploads),
    // these two never throw, and the customer isn't told if they fail
    sendTicketProducts(id, orderId, request),
    saveTicketByOrder(orderId),
  ])
  const fileFaults = areFilesSent ? [] : ['Nem todos os anexos foram enviados']
  return [...fileFaults, ...contactFaults]
}

interface TicketResult {
  controller: AutoServiceController
  /** The id of the page on which the customer has tapped the button that creates the ticket. */
  page: string | undefined
  /** Undefined if the ticket wasn't created, or if that is unclear. */
  ticket?: FoundTicket
  /** Tells the customer what has failed although the ticket was created. */
  faults?: string[]
}

/**
 * Shows whether the ticket was created. The service desk may take a minute to answer. If the customer is still on the `page`
 * then, the page with the result opens. If they have left it, they get a notice. If they have signed out, nothing is shown.
 */
export function showTicketResult(result: TicketResult) {
  const { controller, page, ticket } = result
  const hasCustomerChanged = scope.userController.code !== controller.customer
  if (hasCustomerChanged) return
  const isStillOnPage = stack.top?.id === page
  if (isStillOnPage) return openResultPage(result)
  showResultAsNotice(result)
  if (!ticket) return // the pages of the help stay open, so that the customer can try again
  closeHelpPages(controller)
  lateFiles.notifyListeners() // the customer may have opened the ticket while its files were being sent
}

function showResultAsNotice({ ticket, faults = [] }: TicketResult) {
  const isComplete = !!ticket && !faults.length
  const show = isComplete ? showInfo : showError
  show([getResultText(ticket), ...faults].join('. '), { seconds: noticeDuration })
}

function openResultPage({ controller, ticket, faults = [] }: TicketResult) {
  if (faults.length) showError(faults.join('. '), { seconds: noticeDuration })
  const { customer, clientId, orderId, orderDate } = controller
  const result = { success: !!ticket, incidentId: ticket?.id, ticketNumber: ticket?.ticketNumber }
  void replaceAll('TicketPage', { ...result, customer, clientId, orderId, orderDate })
}

const getResultText = (ticket?: FoundTicket) =>
  ticket ? `Ticket ${ticket.ticketNumber} criado` : 'Não foi possível processar seu ticket. Tente novamente dentro de instantes'

export function closeHelpPages(controller: AutoServiceController) {
  // all pages that led to this ticket have the same `controller` among their parameters
  const helpPages = stack.entries.filter(({ memoryOnly }) => Object.values(memoryOnly ?? {}).includes(controller))
  for (const { id } of helpPages) closePage(id)
}

async function findOrCreateTicketForRequest(
  { clientId, orderId, orderDate }: AutoServiceController,
  request: ServiceRequest,
  contact: number,
) {
  const fetchOrder = () => getMyOrdersDetail(Number(clientId), orderId)
  let { value: detail } = await fetchOrder()
  // try a second time: without `detail`, the ticket could ask to cancel an order that has already been shipped
  detail ??= (await fetchOrder()).value
  const incident = buildIncident(request, { id: orderId, date: orderDate, detail })
  return findOrCreateTicket(contact, incident)
}

/** Returns the products that the customer has chosen. If they haven't chosen any, returns all products of the delivery. */
function getProductsOfRequest({ dataNF: delivery, productsReturn, productsTechnicalAssistance }: ServiceRequest) {
  if (productsReturn.length) return productsReturn
  if (productsTechnicalAssistance.length) return productsTechnicalAssistance
  return delivery?.items ?? []
}

async function sendTicketProducts(incident: string, order: string, request: ServiceRequest) {
  const products = getProductsOfRequest(request)
  if (!products.length) return
  // `dataNF` is the whole delivery. If it isn't known, the request may still contain the delivery's id.
  const { dataNF: delivery, delivery: deliveryId } = request
  const { id, carrier } = delivery ?? (await fetchChosenOrFirstDelivery(order, deliveryId))
  for (const { code, name, chosenQuantity, price } of products) {
    await updateProductTicket(incident, { code, name, quantity: chosenQuantity, price, delivery: id, carrier })
  }
}

async function fetchChosenOrFirstDelivery(order: string, chosenId?: string): Promise<{ id?: string; carrier?: string }> {
  const { value: deliveries = [] } = await fetchDeliveries(order)
  const chosenDelivery = deliveries.find(({ id }) => id === chosenId)
  if (chosenDelivery) return chosenDelivery
  // if the chosen delivery can't be loaded or isn't in the list, the service desk gets only its id
  if (chosenId) return { id: chosenId }
  return deliveries[0] ?? {}
}
