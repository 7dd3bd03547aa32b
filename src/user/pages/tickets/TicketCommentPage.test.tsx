/*
 * Runs the real comment and detail pages in a page stack against the sandbox, and follows what
 * happens after a message with a film is sent. The first test holds back the message and then the
 * upload, to check each stage separately; the second lets both run through. The visible page and
 * the snackbar show the result.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import * as dialogs from '#/routes/dialogs'
import { PageStack } from '#/routes/PageStack'
import { goBack, push, registerPage, replaceAll, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import * as serviceDesk from '#/user/repository/serviceDesk'
import { sandbox } from '#sandbox/index'
import { incidents } from '#sandbox/serviceDesk/incidents'
import { TicketCommentPage } from './TicketCommentPage'
import { TicketDetailPage } from './TicketDetailPage'

/**
 * The sandbox changes this same object when a message arrives, which is why the first test can
 * read the new message from its `threads`.
 */
const ticket = incidents.find(({ subject }) => subject.includes('Produto com defeito'))!

beforeEach(async () => {
  snackbarMessage.value = undefined
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  registerPage('TicketDetailPage', TicketDetailPage)
  registerPage('TicketCommentPage', TicketCommentPage)
  const params = { idTicket: String(ticket.id), ticketNumber: ticket.lookupName, customer: 1001 }
  // The detail page goes underneath first, so that going back from the comment page, or closing
  // it, has somewhere to land.
  void replaceAll('TicketDetailPage', params)
  void push('TicketCommentPage', { ...params, isFinalize: false, isReopen: false })
  render(<PageStack />)
})

afterEach(cleanup)

async function sendFilm(message: string) {
  fireEvent.input(await screen.findByLabelText('Sua mensagem aqui'), { target: { value: message } })
  // Answers the file dialog at once with a tiny film, so no picker has to be operated.
  vi.spyOn(dialogs, 'openDialog').mockResolvedValue(new File(['x'], 'filme.mp4') as never)
  fireEvent.click(screen.getByText(/Anexar Arquivos/))
  await screen.findByText('filme.mp4')
  fireEvent.click(screen.getByText('Enviar Ticket'))
}

test('the customer can’t go back until the message has arrived, but needn’t wait for its film', async () => {
  // Keeps the PATCH request that carries the message unfinished until `releaseMessage` is called.
  const releaseMessage = sandbox.hold('PATCH')
  // Taken before the spy replaces it, so that the mock can hand the film on to the real upload.
  const { sendUpload } = serviceDesk
  // Does nothing until the upload begins, when the mock swaps in the function that lets it
  // continue. Calling it earlier would release nothing, hence the wait for `upload` below.
  let startUpload = () => {}
  const upload = vi.spyOn(serviceDesk, 'sendUpload').mockImplementationOnce(async (...film) => {
    await new Promise<void>(resolve => {
      startUpload = resolve
    })
    return sendUpload(...film)
  })
  await sendFilm('Segue o filme')
  await vi.waitFor(() => expect(ticket.threads.at(-1)!.text).toBe('Segue o filme'))
  // The sandbox has the message by now, but the page is still waiting for the reply, so going back
  // must have no effect.
  act(goBack)
  expect(stack.top?.name).toBe('TicketCommentPage')
  await releaseMessage()
  await vi.waitFor(() => expect(upload).toHaveBeenCalled())
  // The message is through and only the film is pending, so the same attempt now succeeds.
  act(goBack)
  expect(stack.top?.name).toBe('TicketDetailPage')
  expect(snackbarMessage.value).toBeUndefined()
  fireEvent.click(await screen.findByText('Anexos Enviados'))
  // The film is still held back, so the list of sent files mustn't show it yet.
  expect(screen.queryByText('filme.mp4')).toBeNull()
  startUpload()
  await vi.waitFor(() => expect(snackbarMessage.value).toMatchObject({ isError: false, text: 'Anexos enviados' }))
  // Nobody reloads by hand here: the open detail page has to pick up the late film by itself.
  await screen.findByText('filme.mp4')
})

test('if the customer waits for the film, the page closes without a notice', async () => {
  await sendFilm('Segue outro filme')
  // No `goBack` is called in this test, so the page must have closed itself.
  await vi.waitFor(() => expect(stack.top?.name).toBe('TicketDetailPage'))
  expect(snackbarMessage.value).toBeUndefined()
})
