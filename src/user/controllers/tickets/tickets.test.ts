/*
 * Runs the ticket controllers against a simulated service desk and checks both what the customer
 * is told and what the desk has stored. `beforeEach` signs the customer in with a new
 * `UserController`. The tests then build a controller, wait for it to load, and make the sandbox
 * lose, refuse or hold requests. The main rule is that a message arrives exactly once, whatever
 * happens to the answers. `incidents` is the desk's own data, so the tests of sending compare the
 * number of messages before and after.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar, snackbarMessage } from '#/core/OurSnackbar'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { incidents } from '#sandbox/serviceDesk/incidents'
import { TicketCommentController } from './TicketCommentController'
import { TicketDetailController } from './TicketDetailController'
import { TicketsController } from './TicketsController'

let user: UserModel
/**
 * `vi.waitFor` repeats the callback until the expectation stops throwing, then resolves to the
 * controller.
 */
const waitUntilLoaded = <T extends { isLoading: boolean }>(controller: T) =>
  vi.waitFor(() => {
    expect(controller.isLoading).toBe(false)
    return controller
  })
const findOpenTicket = () => incidents.find(({ subject }) => subject.includes('Produto com defeito'))!

beforeEach(async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  user = scope.userController.user!
})

test('the list contains only the customer’s own tickets, in the chosen order', async () => {
  const controller = await waitUntilLoaded(new TicketsController(user))
  const numbers = controller.tickets.map(({ number }) => number)
  expect(numbers).toHaveLength(3)
  controller.setOrdering('Prazo')
  // `numbers` comes from `map`, so reversing it in place changes no ticket list. In this data, the
  // oldest ticket has the soonest deadline.
  expect(controller.tickets.map(({ number }) => number)).toEqual(numbers.reverse())
})

test.each([['1 or 1=1'], ['']])('the invalid order number %j is never sent to the desk', async orderNumber => {
  // Spy before the controller exists, or a request from its first load would be missed.
  const fetch = vi.spyOn(sandbox, 'fetch')
  const controller = await waitUntilLoaded(new TicketsController(user, orderNumber))
  expect(controller.value).toEqual([])
  expect(fetch.mock.calls.filter(([{ url }]) => url.includes('queryResults'))).toEqual([])
})

test('a message arrives only once, with escaped HTML and its files, even if the answer is lost', async () => {
  const ticket = findOpenTicket()
  const before = ticket.threads.length
  const controller = await waitUntilLoaded(new TicketCommentController(user, String(ticket.id), 'answer'))
  expect(await controller.sendMessageAndFiles()).toBe(false)
  expect(controller.isMessageMissing).toBe(true)

  controller.setFields({ message: 'Segue a <b>foto</b>\nObrigada', files: [new File(['x'], 'foto.png')] })
  // The desk stores the message, but its answer is lost. The controller then finds the text among
  // the messages after the desk's last answer and reports success without sending again.
  sandbox.lose('PATCH')
  expect(await controller.sendMessageAndFiles()).toBe(true)
  expect(ticket.threads).toHaveLength(before + 1)
  expect(ticket.threads.at(-1)!.text).toBe('Segue a &lt;b&gt;foto&lt;/b&gt;<br />Obrigada')
  expect(ticket.statusWithType.status.id).toBe(8)
  expect(ticket.fileAttachments.map(({ fileName }) => fileName)).toContain('foto.png')
})

test.each([201, 204])('the status %i means that the service desk has received a message', async status => {
  const controller = await waitUntilLoaded(new TicketCommentController(user, String(findOpenTicket().id), 'answer'))
  controller.setFields({ message: 'Segue o laudo' })
  sandbox.answer('PATCH', status)
  expect(await controller.sendMessageAndFiles()).toBe(true)
})

test('a message isn’t sent twice if neither the answer nor the list of messages can be loaded', async () => {
  const ticket = findOpenTicket()
  const before = ticket.threads.length
  const controller = await waitUntilLoaded(new TicketCommentController(user, String(ticket.id), 'answer'))
  controller.setFields({ message: 'Já enviei a foto' })
  sandbox.lose('PATCH')
  sandbox.answer('Incidents.threads', 500)
  // The two calls run one after the other: the second starts while the outcome of the first is
  // still unclear, and must not send again. After `heal`, the third finds the message in the list.
  expect([await controller.sendMessageAndFiles(), await controller.sendMessageAndFiles()]).toEqual([false, false])
  sandbox.heal()
  expect(await controller.sendMessageAndFiles()).toBe(true)
  expect(ticket.threads).toHaveLength(before + 1)
})

test('a message isn’t sent twice if the answer is lost and the earlier messages couldn’t be loaded when the page opened', async () => {
  const ticket = findOpenTicket()
  const before = ticket.threads.length
  // The page opens without the earlier messages, so `#sendMessage` has to load them before it
  // sends. `heal` comes before that, so that this load succeeds.
  sandbox.answer('Incidents.threads', 500)
  const controller = await waitUntilLoaded(new TicketCommentController(user, String(ticket.id), 'answer'))
  sandbox.heal()
  controller.setFields({ message: 'A nota está no e-mail' })
  sandbox.lose('PATCH')
  expect(await controller.sendMessageAndFiles()).toBe(true)
  expect(ticket.threads).toHaveLength(before + 1)
})

// The columns are the end of the title, the text, what happens between the two tries, and the
// number of messages added. 1 means that the second page has recognised the first message. 3 is
// the first message, the desk's answer and the repeated text, because only messages after the last
// answer are compared.
test.each([
  ['no second message if nobody has answered meanwhile', 'Qual o prazo?', () => undefined, 1],
  [
    'another message if the desk has answered meanwhile',
    'Obrigada',
    () =>
      findOpenTicket().threads.push({
        ...findOpenTicket().threads.at(-1)!,
        id: 1,
        entryType: { id: 2 },
        text: 'Recebemos a foto',
      }),
    3,
  ],
])(
  'the same text, sent again from a new page after a lost answer, adds %s',
  async (_, message, answerMeanwhile, addedMessages) => {
    const ticket = findOpenTicket()
    const before = ticket.threads.length
    // Each call stands for a newly opened page. Ticket and purpose stay the same, so both
    // controllers use the same queue name.
    const write = async () => {
      const controller = await waitUntilLoaded(new TicketCommentController(user, String(ticket.id), 'answer'))
      controller.setFields({ message })
      return controller
    }
    const first = await write()
    sandbox.lose('PATCH')
    sandbox.answer('Incidents.threads', 500)
    expect(await first.sendMessageAndFiles()).toBe(false)
    sandbox.heal()
    answerMeanwhile()
    expect(await (await write()).sendMessageAndFiles()).toBe(true)
    expect(ticket.threads).toHaveLength(before + addedMessages)
  },
)

test('a message that never arrived is sent by the next try, although an earlier message has the same text', async () => {
  const ticket = findOpenTicket()
  const write = async (purpose: 'answer' | 'finalize') => {
    const controller = await waitUntilLoaded(new TicketCommentController(user, String(ticket.id), purpose))
    controller.setFields({ message: 'Tudo certo' })
    return controller.sendMessageAndFiles()
  }
  expect(await write('answer')).toBe(true)
  const before = ticket.threads.length
  // This request never reaches the desk. The same text, sent as an answer before, is already among
  // the known messages and must not pass for this one: the try would then return true with nothing
  // added.
  sandbox.drop('PATCH')
  expect(await write('finalize')).toBe(false)
  sandbox.heal()
  expect(await write('finalize')).toBe(true)
  expect(ticket.threads).toHaveLength(before + 1)
  expect(ticket.statusWithType.status.id).toBe(2)
})

test('a refused message stays in the form, and the customer hears of a failed file even if the ticket has one with that name', async () => {
  const notices = vi.spyOn(OurSnackbar, 'snackBarOf')
  const controller = await waitUntilLoaded(new TicketCommentController(user, String(findOpenTicket().id), 'answer'))
  controller.setFields({ message: 'Ok', files: [new File(['x'], 'laudo.html')] })
  sandbox.answer('PATCH', 400)
  expect(await controller.sendMessageAndFiles()).toBe(false)
  expect(controller).toMatchObject({ message: 'Ok', isSending: false })
  expect(notices).toHaveBeenLastCalledWith(true, 'Ops! Falha ao enviar comentário')

  sandbox.heal()
  // Now the message gets through and only the upload fails. Files are counted, not compared by
  // name: the ticket stays below its old count plus 1, so the notice appears although the result
  // is true.
  sandbox.answer('fileAttachments', 500)
  expect(await controller.sendMessageAndFiles()).toBe(true)
  expect(notices).toHaveBeenLastCalledWith(true, 'Nem todos os anexos foram enviados')
})

async function sendAnswer(message: string, files: File[]) {
  const controller = await waitUntilLoaded(new TicketCommentController(user, String(findOpenTicket().id), 'answer'))
  controller.setFields({ message, files })
  return controller.sendMessageAndFiles()
}

test('a photo counts as sent if it is in the ticket, although the answer to it got lost', async () => {
  // This value is shared by the tests, so a notice left from an earlier one would spoil the check.
  snackbarMessage.value = undefined
  sandbox.lose('/fileAttachments')
  expect(await sendAnswer('Segue a foto', [new File(['x'], 'foto.png')])).toBe(true)
  expect(snackbarMessage.value).toBeUndefined()
})

test('a failed photo is noticed, although files of the answer before it arrive meanwhile', async () => {
  snackbarMessage.value = undefined
  // Uploads wait for `release`, so both messages are in the ticket first. The second answer must
  // count the existing files only when the first has finished. If it counted n files at the start,
  // the two films would make n + 2, which passes the required n + 1 and hides the refused photo.
  const release = sandbox.hold('/fileAttachments')
  const firstAnswer = sendAnswer('Seguem os filmes', [new File(['x'], 'frente.mp4'), new File(['x'], 'verso.mp4')])
  const refusedPhoto = new File([], 'foto.png') // the desk refuses empty files
  const secondAnswer = sendAnswer('E uma foto', [refusedPhoto])
  await vi.waitFor(() => expect(findOpenTicket().threads.at(-1)!.text).toBe('E uma foto'))
  await release()
  expect(await Promise.all([firstAnswer, secondAnswer])).toEqual([true, true])
  expect(snackbarMessage.value).toMatchObject({ text: 'Nem todos os anexos foram enviados' })
})

test.each(['', '/queryResults'])('while a gateway answers 404 for "%s", a ticket keeps its messages and files', async place => {
  const ticket = findOpenTicket()
  const controller = await waitUntilLoaded(new TicketDetailController(user, String(ticket.id)))
  await waitUntilLoaded(controller.history)
  // Comes after both loads, so that there is something to lose: the refresh must not take the 404
  // as proof that the data is gone.
  sandbox.answer(place, 404, {})
  await controller.refreshAll()
  expect(controller.value).not.toBeNull()
  expect([controller.files.length, controller.history.value!.length]).toEqual([
    ticket.fileAttachments.length,
    ticket.threads.length,
  ])
})

// The limit is 48 hours: 47 leaves one hour, 49 is one hour too late. The status is compared
// exactly, so capitals prevent reopening even within the limit.
test.each([
  ['RESOLVIDO', 47, false],
  ['Resolvido', 47, true],
  ['Resolvido', 49, false],
])('a ticket with the status "%s" that was closed %i hours ago can be reopened: %s', async (status, hours, canReopen) => {
  const ticket = incidents.find(({ subject }) => subject === 'Entrega atrasada')!
  ticket.statusWithType.status.lookupName = status
  ticket.closedTime = new Date(Date.now() - hours * 3_600_000).toISOString()
  const controller = await waitUntilLoaded(new TicketDetailController(user, String(ticket.id)))
  expect(controller.canReopen).toBe(canReopen)
})

test('messages that can’t be loaded show a failure, not an empty list', async () => {
  sandbox.answer('Incidents.threads', 500)
  // `ticket` is the value at this moment, but `history` is the loader itself, so `history.value`
  // shows the result of `reload` below. The ticket loads although its messages fail, because each
  // has its own loader.
  const { value: ticket, history, reload } = await waitUntilLoaded(new TicketDetailController(user, String(findOpenTicket().id)))
  await waitUntilLoaded(history)
  expect(ticket).toMatchObject({ status: 'Em Andamento' })
  expect(history).toMatchObject({ value: undefined, failure: { reason: 'failing' } })
  sandbox.heal()
  await reload()
  expect(history.value).not.toHaveLength(0)
})
