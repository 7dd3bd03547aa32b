import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserModel } from '#/core/models/UserModel'
import { snackbarMessage } from '#/core/OurSnackbar'
import { passwordLock } from '#/user/controllers/login/passwordLock'
import { UserController } from '#/user/controllers/UserController'
import { findCustomer } from '#sandbox/client/customers'
import { getDocuments } from '#sandbox/documents/collections'
import { sandbox } from '#sandbox/index'
import { prepareOwnPasswordChange } from '../myData/accountChanges'
import { PrivacyController } from './PrivacyController'
import { requestAccountCancellation } from './requestAccountCancellation'

const ana = findCustomer(1001)!
const before = structuredClone(ana.privacy)

async function privacyPage() {
  const controller = new PrivacyController(1001)
  await vi.waitFor(() => expect(controller.value).toBeDefined())
  return controller
}

beforeEach(() => {
  ana.privacy = structuredClone(before)
  snackbarMessage.value = undefined
  scope.userController = new UserController()
})

test('a save changes one consent: what was withdrawn elsewhere stays so, what was never given too', async () => {
  const controller = await privacyPage()
  ana.privacy.email = false
  // the second tap comes while the first is being saved
  const [isSaved, second] = await Promise.all([controller.setConsent('sms', true), controller.setConsent('push', false)])
  expect([isSaved, second]).toEqual([true, undefined])
  expect(ana.privacy).toEqual({ ...before, sms: true, email: false })
  expect(controller.value).toMatchObject({ sms: true, email: false, push: true })
})

test.each([
  ['a lost answer', () => sandbox.lose('PUT'), true],
  ['a dropped request', () => sandbox.drop('PUT'), false],
  ['a refusal', () => sandbox.answer('PUT', 200, { results: { response: false } }), false],
  ['a failing service', () => sandbox.answer('PUT', 500), false],
  ['a record that can not be read', () => sandbox.drop('/privacidade'), false],
])('%s: the switch shows what holds', async (_, fail, isSaved) => {
  const controller = await privacyPage()
  fail()
  expect(await controller.setConsent('sms', true)).toBe(isSaved)
  expect(controller.value!.sms).toBe(isSaved)
  expect(ana.privacy.sms).toBe(isSaved)
  expect(!!snackbarMessage.value?.isError).toBe(!isSaved)
})

test.each([[404], [204], [200, { results: null }], [200, { results: [] }]])(
  'without a record (%i) nobody has agreed, and the first choice makes it',
  async (status, body?: unknown) => {
    sandbox.answer('/1001/privacidade', status, body)
    const controller = await privacyPage()
    expect(controller.value).toMatchObject({ sms: false, email: false, push: false, termoSorteio: false })
    expect(await controller.setConsent('email', true)).toBe(true)
    expect(ana.privacy).toMatchObject({ sms: false, email: true, push: false, termoAceite: true, termoSorteio: false })
  },
)

test.each([{}, '', { results: {} }, { results: { response: false, message: 'Indisponível' } }])(
  'what tells nothing (%j) takes no consent away',
  async body => {
    sandbox.answer('GET https://client.sandbox', 200, body)
    const controller = new PrivacyController(1001)
    await vi.waitFor(() => expect(controller.failure).toBeDefined())
    expect(await controller.setConsent('sms', true)).toBe(false)
    expect(ana.privacy).toEqual(before)
  },
)

test('the store hears of a cancellation only with the right password, and the customer only when it has', async () => {
  const customer = UserModel.fromJson(ana.record)
  const { password } = ana
  expect(await requestAccountCancellation(customer, 'errada', 'Mudança')).toBe(false)
  sandbox.drop('/account_delete')
  expect(await requestAccountCancellation(customer, password, 'Mudança')).toBeUndefined()
  expect(getDocuments('account_delete')).toEqual([])

  sandbox.heal()
  await requestAccountCancellation(customer, password, 'Mudança')
  expect(await requestAccountCancellation(customer, password, ' Não uso ')).toBe(true)
  expect(ana.password).toBe(password)
  const request = { Nome: 'Ana Souza Lima', Email: 'ana@torvale.sandbox', Telefone: '11 987654321', Motivo: ' Não uso ' }
  expect(getDocuments('account_delete')).toEqual([{ id: '1001', fields: { ...request, dthora: expect.any(String) } }])
})

test('whoever has the phone in hand can’t guess the password there either', async () => {
  localStorage.clear()
  const customer = UserModel.fromJson(ana.record)
  const change = prepareOwnPasswordChange(customer)
  for (let time = 1; time <= 3; time++) await requestAccountCancellation(customer, 'errada', 'Mudança')
  // a new password that is refused is no guess
  expect(await change(ana.password, 'curta')).toMatchObject({ isDone: false, message: 'Senha inválida' })
  for (let time = 1; time <= 5; time++) {
    expect(passwordLock.waitText).toBe('')
    if (time % 2) expect(await change('errada', 'Bancada@77')).toMatchObject({ message: 'Senha atual inválida' })
    else await requestAccountCancellation(customer, 'errada', 'Mudança')
  }
  expect(await requestAccountCancellation(customer, ana.password, 'Mudança')).toBe(false)
  expect(await change(ana.password, 'Bancada@77')).toEqual({ isDone: false, message: 'Tente novamente em 60 segundos' })
  localStorage.clear()
})
