/*
 * Tests a live sale from the customer's side against the sandbox's documents. openLive signs a
 * customer in and waits for the first polled data; each test then acts on the controller and
 * disposes it, which stops the polling. The chat test renders ChatBar, because the text of the
 * field is state of that component and not of the controller.
 */
import { fireEvent, render, screen } from '@testing-library/preact'
import { expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { snackbarMessage } from '#/core/OurSnackbar'
import { ChatBar } from '#/live/components/ChatBar'
import { UserController } from '#/user/controllers/UserController'
import { getDocuments } from '#sandbox/documents/collections'
import { sandbox } from '#sandbox/index'
import { LivePageController } from './LivePageController'

const livePath = 'live_vendas/torvale-ao-vivo'

async function openLive() {
  scope.checkoutController = new CheckoutController()
  scope.userController = new UserController()
  await scope.userController.signIn(1001)
  const controller = new LivePageController('torvale-ao-vivo')
  const user = scope.userController.user!
  // Questions and offers come from separate watchers, so one being there says nothing about the
  // other.
  await vi.waitFor(() => expect(controller.currentQuestion).toBeDefined())
  await vi.waitFor(() => expect(controller.offers).toBeDefined())
  return { controller, user }
}

test('a tap on an offer is counted, and credits the partner of the offer', async () => {
  const { controller } = await openLive()
  const [first, second] = controller.offers!
  controller.openOffer(second!)
  expect(scope.checkoutController.partnerLink).toEqual([])
  controller.openOffer(first!)
  // The link is a pair of partner and timestamp, so just its first element can be compared with a
  // fixed value.
  expect(scope.checkoutController.partnerLink[0]).toBe('7001')
  // openOffer doesn't wait for the increment, so the count is awaited here. It is 1 and not 2
  // because the other tap went to another document.
  await vi.waitFor(() => expect(getDocuments(`${livePath}/produtos`)[0]?.fields.clicks).toBe(1))
  controller.dispose()
})

test('after a wrong answer the question closes as soon as after a right one', async () => {
  const { controller, user } = await openLive()
  const question = controller.currentQuestion!
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  // A wrong answer is not saved, so the controller sets its timer before this call returns, and
  // the clock can be advanced without awaiting anything.
  void controller.answerQuestion(question, 'r1', user)
  expect(controller.currentQuestion).toBe(question)
  vi.advanceTimersByTime(5000)
  vi.useRealTimers()
  expect(controller.currentQuestion).toBeUndefined()
  controller.dispose()
})

test('if a right answer can’t be sent, the question stays open, and the customer can answer again', async () => {
  const { controller, user } = await openLive()
  const question = controller.currentQuestion!
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  sandbox.drop('/respostas')
  await controller.answerQuestion(question, question.correctAnswer, user)
  expect(snackbarMessage.value).toMatchObject({ isError: true })
  // A failed save returns before the closing timer is set, so these 5 seconds must change nothing.
  vi.advanceTimersByTime(5000)
  // Equality and not identity, because a poll during the await may have rebuilt the questions as
  // new objects.
  expect(controller.currentQuestion).toEqual(question)
  sandbox.heal()
  // This gets through only because the failure removed the recorded answer; otherwise the
  // controller would return at once.
  await controller.answerQuestion(question, question.correctAnswer, user)
  expect(snackbarMessage.value).toMatchObject({ text: 'Resposta enviada' })
  expect(getDocuments(`${livePath}/perguntas/${question.id}/respostas`)).toHaveLength(1)
  vi.useRealTimers()
  controller.dispose()
})

test('the field keeps a message that couldn’t be sent, and what the customer types while one is being sent', async () => {
  const { controller, user } = await openLive()
  render(<ChatBar controller={controller} user={user} />)
  const field = screen.getByLabelText<HTMLInputElement>('Mensagem')
  const type = (value: string) => fireEvent.input(field, { target: { value } })
  const send = () => fireEvent.click(screen.getByRole('button', { name: 'Enviar' }))
  type('Tem em 220V?')
  sandbox.answer('/chat', 500)
  send()
  await vi.waitFor(() => expect(controller.isSending).toBe(false))
  expect(field.value).toBe('Tem em 220V?')

  sandbox.heal()
  send()
  // Typed while the first message is on its way. ChatBar clears the field only if it still holds
  // the text that was sent, and "E em 110V?" differs from "Tem em 220V?", so it stays.
  type('E em 110V?')
  await vi.waitFor(() => expect(controller.isSending).toBe(false))
  expect(field.value).toBe('E em 110V?')
  send()
  await vi.waitFor(() => expect(field.value).toBe(''))
  // The attempt that failed stored nothing, so three clicks before this leave two messages.
  // Sorting keeps the check independent of the order of the documents.
  expect(
    getDocuments(`${livePath}/chat`)
      .map(({ fields }) => fields.msg)
      .sort(),
  ).toEqual(['E em 110V?', 'Tem em 220V?'])
  const customer = { from: 'Ana Souza Lima', codCli: 1001, cpf_cnpj: '52998224725', telefone: '(11) 987654321' }
  expect(getDocuments(`${livePath}/chat`)[0]?.fields).toMatchObject(customer)
  controller.dispose()
})

test('a customer can answer only once; a right answer closes the question even if they have left the page', async () => {
  const { controller, user } = await openLive()
  const question = controller.currentQuestion!
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  controller.answerQuestion(question, question.correctAnswer, user)
  // The first call records its answer before it awaits the save, so this one finds the entry and
  // returns.
  controller.answerQuestion(question, question.correctAnswer, user)
  // Disposing stops the watchers but not the closing of the question, which must still reach the
  // other viewers.
  controller.dispose()
  await vi.waitFor(() => expect(getDocuments(`${livePath}/perguntas/${question.id}/respostas`)).toHaveLength(1))
  // This telephone comes from the customer's first address: with the area code 11, two characters
  // are cut from the front of the number, and the code is put back in brackets.
  const customer = { codCliente: 1001, nome: 'Ana Souza Lima', cidade: 'São Paulo', estado: 'SP', telefone: '(11) 987654321' }
  expect(getDocuments(`${livePath}/perguntas/${question.id}/respostas`)[0]?.fields).toMatchObject({ ...customer, resposta: 'r2' })
  await vi.advanceTimersByTimeAsync(5000)
  vi.useRealTimers()
  // The title is checked as well, because closing must change exibe and leave the question's other
  // fields as they were.
  await vi.waitFor(() =>
    expect(getDocuments(`${livePath}/perguntas`)[0]?.fields).toMatchObject({ exibe: false, titulo: question.title }),
  )
})
