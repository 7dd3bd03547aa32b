/*
 * Checks the phone validation, then sends the form to the sandbox and compares the outcome with
 * the number of incidents recorded there.
 */
import { expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { sandbox } from '#sandbox/index'
import { incidents } from '#sandbox/serviceDesk/incidents'
import { TalkToSpecialistController, validatePhoneField } from './TalkToSpecialistController'

// Brackets and spaces don't count, so the second number has 9 digits, one too few. The third has
// six zeros in a row, the fourth only five ones after the 9.
test.each([
  ['(11) 40000100', undefined],
  ['(11) 4000010', 'Preencha esse campo!'],
  ['(11) 900000012', 'Telefone inválido'],
  ['(11) 911111234', undefined],
])('the error text for the phone number %s is %s', (phone, error) => expect(validatePhoneField(phone)).toBe(error))

test.each([
  ['an answer', () => {}, 'sent', 1],
  ['a lost answer', () => sandbox.lose('/incidentResponse'), 'unclear', 1],
  ['a refusal', () => sandbox.answer('/incidentResponse', 400), 'failed', 0],
  ['no network', () => sandbox.drop(''), 'failed', 0],
])('after %s the customer learns whether to send the request again', async (_, respond, outcome, requests) => {
  scope.userController = new UserController()
  // The cases share this array, so only its growth counts.
  const before = incidents.length
  const controller = new TalkToSpecialistController()
  controller.setFields({ name: 'Ana', phone: '(11) 987654321' })
  respond()
  expect(await controller.sendForm()).toBe(outcome)
  expect(incidents).toHaveLength(before + requests)
})
