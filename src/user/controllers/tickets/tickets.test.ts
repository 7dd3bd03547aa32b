import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { incidents } from '#sandbox/serviceDesk/incidents'
import { TicketCommentController } from './TicketCommentController'
import { TicketDetailController } from './TicketDetailController'
import { TicketsController } from './TicketsController'

let user: UserModel
const loaded = <T extends { isLoading: boolean }>(controller: T) =>
  vi.waitFor(() => {
    expect(controller.isLoading).toBe(false)
    return controller
  })
const waiting = () => incidents.find(({ subject }) => subject.includes('Produto com defeito'))!

beforeEach(async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  user = scope.userController.user!
})

test('the list is ordered as asked, and holds only the customer’s own', async () => {
  const controller = await loaded(new TicketsController(user))
  const numbers = controller.tickets.map(({ number }) => number)
  expect(numbers).toHaveLength(3)
  controller.setOrdering('Prazo')
  expect(controller.tickets.map(({ number }) => number)).toEqual(numbers.reverse())
})

test.each([
  ['1 or 1=1', 'an order number that is none'],
  ['', 'an empty one'],
])('%s is not put into a statement', async orderNumber => {
  const asked = vi.spyOn(sandbox, 'fetch')
  const controller = await loaded(new TicketsController(user, orderNumber))
  expect(controller.value).toEqual([])
  expect(asked.mock.calls.filter(([{ url }]) => url.includes('queryResults'))).toEqual([])
})

test('an answer arrives once, as text, with its files, also when its reply is lost', async () => {
  const ticket = waiting()
  const before = ticket.threads.length
  const controller = await loaded(new TicketCommentController(user, String(ticket.id), 'answer'))
  expect(await controller.send()).toBe(false)
  expect(controller.isMessageMissing).toBe(true)

  controller.setFields({ message: 'Segue a <b>foto</b>\nObrigada', files: [new File(['x'], 'foto.png')] })
  sandbox.lose('PATCH')
  expect(await controller.send()).toBe(true)
  expect(ticket.threads).toHaveLength(before + 1)
  expect(ticket.threads.at(-1)!.text).toBe('Segue a &lt;b&gt;foto&lt;/b&gt;<br />Obrigada')
  expect(ticket.statusWithType.status.id).toBe(8)
  expect(ticket.fileAttachments.map(({ fileName }) => fileName)).toContain('foto.png')
})

test('an answer whose reply and whose look-up are lost is not sent twice', async () => {
  const ticket = waiting()
  const before = ticket.threads.length
  const controller = await loaded(new TicketCommentController(user, String(ticket.id), 'answer'))
  controller.setFields({ message: 'Já enviei a foto' })
  sandbox.lose('PATCH')
  sandbox.answer('Incidents.threads', 500)
  expect([await controller.send(), await controller.send()]).toEqual([false, false])
  sandbox.heal()
  expect(await controller.send()).toBe(true)
  expect(ticket.threads).toHaveLength(before + 1)
})

test('an answer whose reply is lost is not sent twice, though the messages before it could not be read', async () => {
  const ticket = waiting()
  const before = ticket.threads.length
  sandbox.answer('Incidents.threads', 500)
  const controller = await loaded(new TicketCommentController(user, String(ticket.id), 'answer'))
  sandbox.heal()
  controller.setFields({ message: 'A nota está no e-mail' })
  sandbox.lose('PATCH')
  expect(await controller.send()).toBe(true)
  expect(ticket.threads).toHaveLength(before + 1)
})

test.each([
  ['nobody has answered meanwhile', 'Qual o prazo?', () => undefined, 1],
  [
    'the desk has answered meanwhile',
    'Obrigada',
    () => waiting().threads.push({ ...waiting().threads.at(-1)!, id: 1, entryType: { id: 2 }, text: 'Recebemos a foto' }),
    3,
  ],
])('the same words after a lost answer, in a page that was opened anew: %s', async (_, message, meanwhile, added) => {
  const ticket = waiting()
  const before = ticket.threads.length
  const write = async () => {
    const controller = await loaded(new TicketCommentController(user, String(ticket.id), 'answer'))
    controller.setFields({ message })
    return controller
  }
  const first = await write()
  sandbox.lose('PATCH')
  sandbox.answer('Incidents.threads', 500)
  expect(await first.send()).toBe(false)
  sandbox.heal()
  meanwhile()
  expect(await (await write()).send()).toBe(true)
  expect(ticket.threads).toHaveLength(before + added)
})

test('a message that never arrived is sent by the next try, though the same words stood there before', async () => {
  const ticket = waiting()
  const write = async (purpose: 'answer' | 'finalize') => {
    const controller = await loaded(new TicketCommentController(user, String(ticket.id), purpose))
    controller.setFields({ message: 'Tudo certo' })
    return controller.send()
  }
  expect(await write('answer')).toBe(true)
  const before = ticket.threads.length
  sandbox.drop('PATCH')
  expect(await write('finalize')).toBe(false)
  sandbox.heal()
  expect(await write('finalize')).toBe(true)
  expect(ticket.threads).toHaveLength(before + 1)
  expect(ticket.statusWithType.status.id).toBe(2)
})

test('a refused answer keeps what was written; a file that fails is told beside the success, though one of that name is there', async () => {
  const notices = vi.spyOn(OurSnackbar, 'snackBarOf')
  const controller = await loaded(new TicketCommentController(user, String(waiting().id), 'answer'))
  controller.setFields({ message: 'Ok', files: [new File(['x'], 'laudo.html')] })
  sandbox.answer('PATCH', 400)
  expect(await controller.send()).toBe(false)
  expect(controller).toMatchObject({ message: 'Ok', isSending: false })
  expect(notices).toHaveBeenLastCalledWith(true, 'Ops! Falha ao enviar comentário')

  sandbox.heal()
  sandbox.answer('fileAttachments', 500)
  expect(await controller.send()).toBe(true)
  expect(notices).toHaveBeenLastCalledWith(true, 'Nem todos os anexos foram enviados')
})

test.each([
  [47, true],
  [49, false],
])('a ticket that was closed %i hours ago can be reopened: %s', async (hours, canReopen) => {
  const ticket = incidents.find(({ subject }) => subject === 'Entrega atrasada')!
  ticket.closedTime = new Date(Date.now() - hours * 3_600_000).toISOString()
  const controller = await loaded(new TicketDetailController(user, String(ticket.id)))
  expect(controller.canReopen).toBe(canReopen)
})

test('messages that can’t be had are none that nobody wrote', async () => {
  sandbox.answer('Incidents.threads', 500)
  const { value: ticket, history, reload } = await loaded(new TicketDetailController(user, String(waiting().id)))
  await loaded(history)
  expect(ticket).toMatchObject({ status: 'Em Andamento' })
  expect(history).toMatchObject({ value: undefined, failure: { reason: 'failing' } })
  sandbox.heal()
  await reload()
  expect(history.value).not.toHaveLength(0)
})
