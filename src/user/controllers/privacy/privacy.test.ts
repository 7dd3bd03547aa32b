/*
 * Runs the consent switches and the account cancellation against one sandbox customer, and
 * compares what they return and show with what the sandbox has stored. Failures are set up through
 * the sandbox, so the real repository code handles them. The customer record is shared by the
 * tests, which is why its consents are restored before each one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { snackbarMessage } from '#/core/OurSnackbar'
import { passwordLock } from '#/user/controllers/login/passwordLock'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { getDocuments } from '#sandbox/documents/collections'
import { sandbox } from '#sandbox/index'
import { createOwnPasswordChanger } from '../myData/accountChanges'
import { PrivacyController } from './PrivacyController'
import { requestAccountCancellation } from './requestAccountCancellation'

const ana = findCustomer(1001)!
const savedConsents = structuredClone(ana.privacy)

async function openPrivacyPage() {
  const controller = new PrivacyController(1001)
  await vi.waitFor(() => expect(controller.value).toBeDefined())
  return controller
}

beforeEach(() => {
  // A new copy each time, so that a test that changes the record can't alter the saved consents.
  ana.privacy = structuredClone(savedConsents)
  snackbarMessage.value = undefined
  scope.userController = new UserController()
})

test('a tap changes only one consent, although another one was withdrawn elsewhere meanwhile', async () => {
  const controller = await openPrivacyPage()
  // The page has already loaded the old value. If the controller sent all the consents it holds,
  // this withdrawal would be undone.
  ana.privacy.email = false
  // the second tap is ignored, because the first one is still being saved
  const [isSaved, isSecondSaved] = await Promise.all([controller.setConsent('sms', true), controller.setConsent('push', false)])
  expect([isSaved, isSecondSaved]).toEqual([true, undefined])
  expect(ana.privacy).toEqual({ ...savedConsents, sms: true, email: false })
  expect(controller.value).toMatchObject({ sms: true, email: false, push: true })
})

// The last column is both the expected result and the stored consent. A lost answer counts as
// success, because the change itself did arrive; a dropped request never reached the service.
test.each([
  ['a lost answer', () => sandbox.lose('PUT'), true],
  ['a dropped request', () => sandbox.drop('PUT'), false],
  ['a refusal', () => sandbox.answer('PUT', 200, { results: { response: false } }), false],
  ['a failing service', () => sandbox.answer('PUT', 500), false],
  ['a record that can’t be loaded', () => sandbox.drop('/privacidade'), false],
])('after %s the switch shows what the service has saved', async (_, fail, isSaved) => {
  const controller = await openPrivacyPage()
  fail()
  expect(await controller.setConsent('sms', true)).toBe(isSaved)
  expect(controller.value!.sms).toBe(isSaved)
  expect(ana.privacy.sms).toBe(isSaved)
  expect(!!snackbarMessage.value?.isError).toBe(!isSaved)
})

// These answers mean that the customer has no record yet, which is different from a failure: the
// page opens with every consent off.
test.each([[404], [204], [200, { results: null }], [200, { results: [] }]])(
  'a customer without a record (status %i) has given no consents, and the first tap creates the record',
  async (status, body?: unknown) => {
    // This has to come before the page is opened, because a new controller loads the consents
    // without being asked.
    sandbox.answer('/1001/privacidade', status, body)
    const controller = await openPrivacyPage()
    expect(controller.value).toMatchObject({ sms: false, email: false, push: false, termoSorteio: false })
    expect(await controller.setConsent('email', true)).toBe(true)
    expect(ana.privacy).toMatchObject({ sms: false, email: true, push: false, termoAceite: true, termoSorteio: false })
  },
)

// These answers have status 200 but hold no readable consents. Taking them for a customer without
// a record would show every consent as off, and the next tap could save that.
test.each([
  {},
  '',
  { results: {} },
  { results: { response: false, message: 'Indisponível' } },
  { results: { message: 'Indisponível', validacoes: [] } },
])('an answer without consents (%j) withdraws none', async body => {
  sandbox.answer('GET https://client.sandbox', 200, body)
  const controller = new PrivacyController(1001)
  await vi.waitFor(() => expect(controller.failure).toBeDefined())
  expect(await controller.setConsent('sms', true)).toBe(false)
  // The whole record is compared, to show that neither the tapped consent nor another one was
  // touched.
  expect(ana.privacy).toEqual(savedConsents)
})

test('the store gets a cancellation only with the right password, and the customer hears of success only if it has arrived', async () => {
  const customer = UserModel.fromJson(ana.record)
  const { password } = ana
  expect(await requestAccountCancellation(customer, 'errada', 'Mudança')).toBe('passwordNotConfirmed')
  sandbox.drop('/account_delete')
  // The password is right, but both attempts to send the request are dropped, so the result is
  // 'unclear' and nothing is stored.
  expect(await requestAccountCancellation(customer, password, 'Mudança')).toBe('unclear')
  expect(getDocuments('account_delete')).toEqual([])

  sandbox.heal()
  await requestAccountCancellation(customer, password, 'Mudança')
  // The second request replaces the first, as both are stored under the customer's id. So one
  // document is left, with the later reason and its spaces unchanged.
  expect(await requestAccountCancellation(customer, password, ' Não uso ')).toBe('sent')
  expect(ana.password).toBe(password)
  const request = { Nome: 'Ana Souza Lima', Email: 'ana@torvale.sandbox', Telefone: '11 987654321', Motivo: ' Não uso ' }
  expect(getDocuments('account_delete')).toEqual([{ id: '1001', fields: { ...request, dthora: expect.any(String) } }])
})

test('wrong passwords for a cancellation and for a password change together lock both after five tries', async () => {
  localStorage.clear()
  const customer = UserModel.fromJson(ana.record)
  const change = createOwnPasswordChanger(customer)
  // Three wrong tries stay below the limit of five. If the count didn't start again below, two
  // more would lock, and the wait text would no longer be empty in the third round.
  for (let time = 1; time <= 3; time++) await requestAccountCancellation(customer, 'errada', 'Mudança')
  // only the new password is refused: the right current one makes the count start again
  expect(await change(ana.password, 'curta')).toMatchObject({ isDone: false, message: 'Senha inválida' })
  for (let time = 1; time <= 5; time++) {
    expect(passwordLock.waitText).toBe('')
    // Odd rounds try a password change and even ones a cancellation, so five failures are reached
    // only if both add to the same count.
    if (time % 2) expect(await change('errada', 'Bancada@77')).toMatchObject({ message: 'Senha atual inválida' })
    else await requestAccountCancellation(customer, 'errada', 'Mudança')
  }
  // Even the right password is turned down now, because the lock is checked before the password.
  expect(await requestAccountCancellation(customer, ana.password, 'Mudança')).toBe('passwordNotConfirmed')
  expect(await change(ana.password, 'Bancada@77')).toEqual({ isDone: false, message: 'Tente novamente em 60 segundos' })
  localStorage.clear()
})
