import { scope } from '#/appConfig/scope'
import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { hasUnclearTry } from '#/user/controllers/createOnce'
import { findOrCreateDeskContact } from '#/user/controllers/tickets/findOrCreateDeskContact'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { createTicket, showTicketResult } from './createTicket'
import { getTicketQueue } from './findOrCreateTicket'
import { findTicket } from './findTicket'
import { buildSubject } from './incident'

/** The end of the way: makes a ticket of what a customer has told, once they agree and unless there is one already. */
export async function validateTicket(controller: AutoServiceController, request: ServiceRequest) {
  const page = stack.top?.id
  const found = await controller.runWithFlag('isLoadingTicket', async () => {
    const { user } = scope.userController
    const contact = user ? await findOrCreateDeskContact(user) : 0
    const about = [contact, Number(controller.orderId), buildSubject(request.node)] as const
    const known = contact && !hasUnclearTry(getTicketQueue(...about)) ? await findTicket(...about) : undefined
    return { user: scope.userController.user, contact, known }
  })
  if (!found?.user || stack.top?.id !== page) return
  // nobody could answer the ticket
  if (!found.contact) return showTicketResult(controller, page)
  if (found.known) return void open('DuplicateTicket', found.known)
  if (await open('ConfirmTicket')) await createTicket(controller, request, found.user)
}
