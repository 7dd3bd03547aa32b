import { scope } from '#/appConfig/scope'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { hasUnclearTry } from '#/user/controllers/createOnce'
import { findOrCreateDeskContact } from '#/user/controllers/tickets/findOrCreateDeskContact'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { createTicket, showTicketResult } from './createTicket'
import { getTicketQueue } from './findOrCreateTicket'
import { findTicket } from './findTicket'
import { buildSubject } from './incident'

/** The last step of the help: creates the ticket after the customer has confirmed it, or says that it already exists. */
export async function validateTicket(controller: AutoServiceController, request: ServiceRequest) {
  const page = stack.top?.id
  const preparation = await controller.runWithFlag('isLoadingTicket', () => prepareContactAndFindDuplicate(controller, request))
  const hasLeftPage = stack.top?.id !== page
  if (!preparation?.user || hasLeftPage) return
  const { user, contact, duplicate } = preparation
  // without a contact the service desk couldn't answer the ticket, so say that it wasn't created
  if (!contact) return showTicketResult({ controller, page })
  if (duplicate) {
    void openDialog('DuplicateTicket', duplicate)
    return
  }
  const isConfirmed = await openDialog('ConfirmTicket')
  if (isConfirmed) await createTicket(controller, request, user)
}

async function prepareContactAndFindDuplicate({ orderId }: AutoServiceController, { node }: ServiceRequest) {
  const userBefore = scope.userController.user
  const contact = userBefore ? await findOrCreateDeskContact(userBefore) : 0
  const duplicate = contact ? await findDuplicate(contact, Number(orderId), buildSubject(node)) : undefined
  // not `userBefore`: if the customer's contact was created just now, only their new record has its id
  const { user } = scope.userController
  return { user, contact, duplicate }
}

function findDuplicate(contact: number, order: number, subject: string) {
  // if the answer to an earlier try got lost, an existing ticket probably comes from that try: `createTicket` completes it
  if (hasUnclearTry(getTicketQueue(contact, order, subject))) return undefined
  return findTicket(contact, order, subject)
}
