/*
 * Creates a ticket with one film against the sandbox and goes back at two moments. While the
 * answer about the ticket is held, going back must do nothing. Once only the film is pending, it
 * must leave the help at once, and a notice must still report the result. The order of the two
 * releases drives the test.
 */
import { act, cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { PageStack } from '#/routes/PageStack'
import { goBack, push, registerPage, replaceAll, stack } from '#/routes/stack'
import { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { createTicket } from '#/user/controllers/serviceTicket/createTicket'
import { lateFiles } from '#/user/controllers/tickets/TicketCommentController'
import { UserController } from '#/user/controllers/UserController'
import { ServiceNode } from '#/user/models/autoService/ServiceNode'
import { buildServiceRequest } from '#/user/models/autoService/ServiceRequest'
import { orders } from '#sandbox/checkout/orders'
import { sandbox } from '#sandbox/index'
import { incidents } from '#sandbox/serviceDesk/incidents'
import { TicketLoadingVeil } from './TicketLoadingVeil'

afterEach(cleanup)

test('the customer can’t go back until the ticket exists, but needn’t wait for its film', async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  const order = orders.find(({ customer }) => customer === 1001)!
  const help = { customer: 1001, clientId: '1001', orderId: String(order.id), orderDate: '01/12/2026 10:00' }
  const controller = new AutoServiceController(help)
  registerPage('OrdersPage', () => null)
  for (const page of ['NeedHelpPage', 'SelfServiceSortPage'] as const)
    registerPage(page, () => <TicketLoadingVeil controller={controller} />)
  void replaceAll('OrdersPage')
  const request = {
    ...buildServiceRequest(ServiceNode.fromJson({ id: 1, assunto: 'Veio sem mandril', tipo: 'Entrega' })),
    description: 'Veja o filme',
    uploads: [new File(['x'], 'filme.mp4')],
  }
  void push('NeedHelpPage', help)
  // These two pages carry the `controller`, but the first help page doesn't, so the test covers
  // both ways in which the veil closes pages.
  void push('SelfServiceSortPage', { controller, request })
  void push('SelfServiceSortPage', { controller, request })
  render(<PageStack />)

  // Both requests are held before `createTicket` starts, or they might be answered before the test
  // goes back.
  const releaseTicket = sandbox.hold('/incidentResponse')
  const releaseFilm = sandbox.hold('/fileAttachments')
  // Not awaited yet: it can't finish until the film is released below.
  const isDone = createTicket(controller, request, scope.userController.user!)
  await screen.findAllByText('Processando ticket...')
  // The sandbox has the ticket by now, but the app still waits for the answer.
  await vi.waitFor(() => expect(incidents[0]!.subject).toContain('Veio sem mandril'))
  act(goBack)
  // The orders page and the three help pages are all still there.
  expect(stack.entries).toHaveLength(4)
  await releaseTicket()
  // The film's arrival in the sandbox shows that the app has moved on from the ticket to its
  // files.
  await vi.waitFor(() => expect(incidents[0]!.fileAttachments).toHaveLength(1))
  act(goBack)
  expect(stack.top?.name).toBe('OrdersPage')
  expect(snackbarMessage.value?.text).toBe('Ticket criado. Ainda estamos enviando os dados.')
  const refreshTicket = vi.fn()
  // Stands for a ticket page that must refresh when files arrive after the help was left.
  lateFiles.addListener(refreshTicket)
  await releaseFilm()
  await isDone
  expect(refreshTicket).toHaveBeenCalled()
  expect(stack.top?.name).toBe('OrdersPage')
  expect(snackbarMessage.value).toMatchObject({ isError: false, text: `Ticket ${incidents[0]!.lookupName} criado` })
})
