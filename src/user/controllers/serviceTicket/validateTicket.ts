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
  const preparation = await controller.runWithFlag('isLoadingTicket', async () => {
    const { user } = scope.userController
    const contact = user ? await findOrCreateDeskContact(user) : 0
    const ticket = [contact, Number(controller.orderId), buildSubject(request.node)] as const
    // after a try with an unclear result, an existing ticket is no duplicate: `createTicket` completes it
    const canBeDuplicate = !!contact && !hasUnclearTry(getTicketQueue(...ticket))
    const duplicate = canBeDuplicate ? await findTicket(...ticket) : undefined
    return { user: scope.userController.user, contact, duplicate }
  })
  if (!preparation?.user || stack.top?.id !== page) return
  const { user, contact, duplicate } = preparation
  // the desk couldn't answer a ticket without a contact
  if (!contact) return showTicketResult(controller, page)
  if (duplicate) return void openDialog('DuplicateTicket', duplicate)
  if (await openDialog('ConfirmTicket')) await createTicket(controller, request, user)
}
