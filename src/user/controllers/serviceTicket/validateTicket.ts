import { scope } from '#/appConfig/scope'
import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { isInDoubt } from '#/user/controllers/newThing'
import { deskContact } from '#/user/controllers/tickets/deskContact'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { createTicket, showTicket } from './createTicket'
import { findTicket } from './findTicket'
import { subjectOf } from './incident'
import { requestName } from './ticketOpening'

/** The end of the way: makes a ticket of what a customer has told, once they agree and unless there is one already. */
export async function validateTicket(controller: AutoServiceController, request: ServiceRequest) {
  const page = stack.top?.id
  const found = await controller.during('isLoadingTicket', async () => {
    const { user } = scope.userController
    const contact = user ? await deskContact(user) : 0
    const about = [contact, Number(controller.orderId), subjectOf(request.node)] as const
    const known = contact && !isInDoubt(requestName(...about)) ? await findTicket(...about) : undefined
    return { user: scope.userController.user, contact, known }
  })
  if (!found?.user || stack.top?.id !== page) return
  // nobody could answer the ticket
  if (!found.contact) return showTicket(controller, page)
  if (found.known) return void open('DuplicateTicket', found.known)
  if (await open('ConfirmTicket')) await createTicket(controller, request, found.user)
}
