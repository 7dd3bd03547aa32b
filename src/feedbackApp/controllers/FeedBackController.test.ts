/*
 * Sends feedback through the controller to the sandbox's services and checks what arrives in the
 * feedback log, the chat and the service desk. Every test signs a customer in with
 * `createFeedback`, chooses a category and then sends. Some effects may come after `sendFeedback`
 * has resolved, so the tests poll for them or hold a request back until they release it.
 */
import { expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { feedbackLog } from '#sandbox/aux/feedbacks'
import { sandbox } from '#sandbox/index'
import { incidents } from '#sandbox/serviceDesk/incidents'
import { FeedBackController } from './FeedBackController'

/**
 * Leaves the category open, which the first test needs to see it reported as missing. Signing in
 * comes first, because the controller takes the user when it is created.
 */
async function createFeedback(code: number) {
  scope.userController = new UserController()
  await scope.userController.signIn(code)
  const controller = new FeedBackController(scope.userController.user!)
  controller.setFields({ rating: 5, opinion: 'Muito <b>bom</b>' })
  return controller
}

test('a suggestion is saved and posted in the chat; a complaint also opens a ticket, with escaped HTML and without a wait', async () => {
  const requests = vi.spyOn(sandbox, 'fetch')
  const controller = await createFeedback(1001)
  expect(controller.missingFieldsText).toBe('Escolha uma categoria')
  const before = incidents.length

  controller.setFields({ category: 'Sugestão' })
  // Two sends at the same time, like a double tap, must save the feedback only once.
  await Promise.all([controller.sendFeedback(), controller.sendFeedback()])
  expect(feedbackLog).toHaveLength(1)
  expect(feedbackLog[0]).toMatchObject({ codCli: '1001', rate: '5', category: 'Sugestão', message: 'Muito <b>bom</b>' })
  expect(incidents).toHaveLength(before)
  const findChatRequest = () => requests.mock.calls.map(([request]) => request).find(({ url }) => url.includes('chat.sandbox'))
  const { headers } = (await vi.waitUntil(findChatRequest))!
  expect([headers.get('authorization'), headers.get('x-access-token')]).toEqual([null, null])

  controller.setFields({ category: 'Reclamação' })
  // While the ticket's request is held, `sendFeedback` must still return true. If it waited for
  // the ticket, this test would never get to `release`.
  const release = sandbox.hold('/incidentResponse')
  expect(await controller.sendFeedback()).toBe(true)
  await release()
  expect(incidents).toHaveLength(before + 1)
  // The ticket has the escaped text, while the feedback log above keeps the customer's own "<b>".
  expect(JSON.stringify(incidents[0])).toContain('Muito &lt;b&gt;bom')
})

test('if the service desk does not know the customer, it first gets a contact for them', async () => {
  const controller = await createFeedback(1003)
  controller.setFields({ category: 'Dúvida' })
  await controller.sendFeedback()
  await vi.waitFor(() => expect(scope.userController.user!.oracleContactId).not.toBe(''))
})

test('a complaint belongs to the customer who wrote it, even if somebody else signs in before the ticket is opened', async () => {
  const controller = await createFeedback(1001)
  controller.setFields({ category: 'Reclamação' })
  // Held before sending, so that customer 1003 signs in while the feedback of 1001 is still on its
  // way.
  const release = sandbox.hold('/feedbacks')
  const sending = controller.sendFeedback()
  await scope.userController.signIn(1003)
  await release()
  await sending
  await vi.waitFor(() => expect(incidents[0]!.primaryContact.contact.lookupName).toBe('Ana Souza Lima'))
})

// One destination is enough: the result is false only in the last row, where the chat's request is
// dropped as well.
test.each([
  ['the service refuses the feedback', true, () => sandbox.answer('/feedbacks', 400)],
  ['only the chat can be reached', true, () => sandbox.drop('/feedbacks')],
  ['there is no network at all', false, () => sandbox.drop('POST')],
])('if %s, the feedback has arrived: %s', async (_, hasArrived, fail) => {
  const controller = await createFeedback(1001)
  controller.setFields({ category: 'Outros' })
  // Runs after the sign-in, so that the failure hits only the sending.
  fail()
  expect(await controller.sendFeedback()).toBe(hasArrived)
})
