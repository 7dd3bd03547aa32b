/*
 * Checks that three pages replace outdated content when the customer returns from another app.
 * Each case opens a page on the real page stack, waits for the old text, changes what the sandbox
 * holds, and then imitates the return with a browser event. The pages are registered directly, so
 * the test doesn't depend on the page tables.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { PageStack } from '#/routes/PageStack'
import { push, registerPage, replaceAll } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { incidents } from '#sandbox/serviceDesk/incidents'
import { NotificationsPage } from './notifications/NotificationsPage'
import { MyShedulesPage } from './schedules/MyShedulesPage'
import { TicketDetailPage } from './tickets/TicketDetailPage'

afterEach(cleanup)

/**
 * The `!` is only for the type checker. Without a matching incident, the first case fails when it
 * reads the id.
 */
const ticket = incidents.find(({ subject }) => subject.includes('Produto com defeito'))!

test.each([
  [
    'a ticket',
    () => push('TicketDetailPage', { idTicket: String(ticket.id), ticketNumber: ticket.lookupName, customer: 1001 }),
    'Aguardando Cliente',
    () => {
      // This changes the shared incident itself, so the new status remains for whatever reads it
      // later in this file.
      ticket.statusWithType.status = { id: 2, lookupName: 'Resolvido' }
    },
    'Resolvido',
  ],
  [
    'the inbox',
    () => push('NotificationsPage'),
    'Agendamento Online',
    () => sandbox.answer('/notifications/user', 200, [{ _id: '1', title: 'Temos uma resposta', message: 'Veja' }]),
    'Temos uma resposta',
  ],
  [
    'the list of appointments',
    () => push('MyShedulesPage', { id: '000' }),
    'Sala disponível',
    () => sandbox.answer('/customer', 200, { results: { horarios: [] } }),
    /você não possui nenhum agendamento/,
  ],
])('%s is up to date when the customer comes back from another app', async (_, open, oldText, change, newText) => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  registerPage('HomePage', () => null)
  registerPage('TicketDetailPage', TicketDetailPage)
  registerPage('NotificationsPage', NotificationsPage)
  registerPage('MyShedulesPage', MyShedulesPage)
  void replaceAll('HomePage')
  void open()
  render(<PageStack />)
  await screen.findByText(oldText)
  // The change must come after the old text was seen. Otherwise the first load could already bring
  // the new text, and the test would pass without any refresh.
  change()
  // Dispatched on window, the event reaches listeners on window but none on document.
  window.dispatchEvent(new Event('visibilitychange'))
  await screen.findByText(newText)
  expect(screen.queryByText(oldText)).toBeNull()
})
