import { scope } from '#/appConfig/scope'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { hasUnclearTry } from '#/user/controllers/createOnce'
import { findOrCreateDeskContactId } from '#/user/controllers/tickets/findOrCreateDeskContactId'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { createTicket, showTicketResult } from './createTicket'
import { getTicketQueue } from './findOrCreateTicket'
import { findTicket } from './findTicket'
import { buildSubject } from './incident'

/** The last step of the help: asks the customer to confirm the ticket, then creates it. If it already exists, says so. */
export async function validateTicket(controller: AutoServiceController, request: ServiceRequest) {
  const page = stack.top?.id
  const preparation = await controller.runWithFlag('isLoadingTicket', () =>
    prepareContactAndFindDuplicateTicket(controller, request),
  )
  const hasLeftPage = stack.top?.id !== page
  // read the user only now: the id of a contact that was just created is in their reloaded record
  const { user } = scope.userController
  if (!preparation || !user || hasLeftPage) return // no `preparation`: signed out, or an earlier tap is still being handled
  const { contact, duplicate } = preparation
  // without a contact, the service desk couldn't answer: create no ticket, and tell the customer that this has failed
  if (!contact) return showTicketResult({ controller, page })
  if (duplicate) return void openDialog('DuplicateTicket', duplicate)
  const isConfirmed = await openDialog('ConfirmTicket')
  if (isConfirmed) await createTicket(controller, request, user)
}

async function prepareContactAndFindDuplicateTicket({ orderId }: AutoServiceController, { node }: ServiceRequest) {
  const { user } = scope.userController
  if (!user) return undefined
  // 0 if the customer has no contact at the service desk and none could be created
  const contact = await findOrCreateDeskContactId(user)
  const duplicate = contact ? await findDuplicateTicket(contact, Number(orderId), buildSubject(node)) : undefined
  return { contact, duplicate }
}

function findDuplicateTicket(contact: number, order: number, subject: string) {
  // If the answer to an earlier try got lost, that try may have created the ticket. Don't report this ticket as a duplicate:
  // `createTicket` finds and completes it.
  const isProbablyFromEarlierTry = hasUnclearTry(getTicketQueue(contact, order, subject))
  if (isProbablyFromEarlierTry) return undefined
  return findTicket(contact, order, subject)
}
