import { expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { feedbackLog } from '#sandbox/aux/feedbacks'
import { sandbox } from '#sandbox/index'
import { incidents } from '#sandbox/serviceDesk/incidents'
import { FeedBackController } from './FeedBackController'

async function feedbackOf(code: number) {
  scope.userController = new UserController()
  await scope.userController.signIn(code)
  const controller = new FeedBackController(scope.userController.user!)
  controller.setFields({ rating: 5, opinion: 'Muito <b>bom</b>' })
  return controller
}

test('a suggestion is kept and told in the chat; a complaint also gets a ticket, whose text is only text and which nobody waits for', async () => {
  const asked = vi.spyOn(sandbox, 'fetch')
  const controller = await feedbackOf(1001)
  expect(controller.missingFieldsText).toBe('Escolha uma categoria')
  const before = incidents.length

  controller.setFields({ category: 'Sugestão' })
  await Promise.all([controller.sendFeedback(), controller.sendFeedback()])
  expect(feedbackLog).toHaveLength(1)
  expect(feedbackLog[0]).toMatchObject({ codCli: '1001', rate: '5', category: 'Sugestão', message: 'Muito <b>bom</b>' })
  expect(incidents).toHaveLength(before)
  const told = () => asked.mock.calls.map(([request]) => request).find(({ url }) => url.includes('chat.sandbox'))
  const chat = (await vi.waitUntil(told))!
  expect([chat.headers.get('authorization'), chat.headers.get('x-access-token')]).toEqual([null, null])

  controller.setFields({ category: 'Reclamação' })
  const release = sandbox.hold('/incidentResponse')
  expect(await controller.sendFeedback()).toBe(true)
  await release()
  expect(incidents).toHaveLength(before + 1)
  expect(JSON.stringify(incidents[0])).toContain('Muito &lt;b&gt;bom')
})

test('a customer whom the service desk does not know is made known there first', async () => {
  const controller = await feedbackOf(1003)
  controller.setFields({ category: 'Dúvida' })
  await controller.sendFeedback()
  await vi.waitFor(() => expect(scope.userController.user!.oracleContactId).not.toBe(''))
})

test('a complaint stays with its customer, though somebody else has signed in before it was filed', async () => {
  const controller = await feedbackOf(1001)
  controller.setFields({ category: 'Reclamação' })
  const release = sandbox.hold('/feedbacks')
  const sending = controller.sendFeedback()
  await scope.userController.signIn(1003)
  await release()
  await sending
  await vi.waitFor(() => expect(incidents[0]!.primaryContact.contact.lookupName).toBe('Ana Souza Lima'))
})

test.each([
  ['a refused record', () => sandbox.answer('/feedbacks', 400), true],
  ['a record out of reach', () => sandbox.drop('/feedbacks'), true],
  ['no network at all', () => sandbox.drop('POST'), false],
])('%s stops the customer only when nobody has heard them', async (_, fail, isHeard) => {
  const controller = await feedbackOf(1001)
  controller.setFields({ category: 'Outros' })
  fail()
  expect(await controller.sendFeedback()).toBe(isHeard)
})
