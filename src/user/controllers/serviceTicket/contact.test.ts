import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import { UserController } from '#/user/controllers/UserController'
import { orders } from '#sandbox/checkout/orders'
import { sandbox } from '#sandbox/index'
import { hiddenPhone } from './ConfirmedContact'
import { DeliveryAddressController } from './DeliveryAddressController'
import { EmailFormController } from './EmailFormController'

const ana = 1001
const order = orders.find(({ customer }) => customer === ana)!
const help = () =>
  new AutoServiceController({ customer: ana, clientId: String(ana), orderId: String(order.id), orderDate: '01/12/2026' })

beforeEach(async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(ana)
})

test('a new e-mail takes the current one, and must be free', async () => {
  const form = new EmailFormController(scope.userController.user!)
  form.type({ current: 'Ana@torvale.sandbox', email: 'bruno@torvale.sandbox' })
  expect(form).toMatchObject({ isCurrentRight: false, isEmailGood: false })
  form.type({ current: 'ana@torvale.sandbox' })
  expect(form.isEmailGood).toBe(true)
  expect(await form.check()).toBe(false)
  expect(form.emailFault(form.typed.email)).toBe('Já existe este e-mail cadastrado.')
  form.type({ email: 'ana.nova@torvale.sandbox' })
  expect(await form.check()).toBe(true)
})

test.each([
  ['ana@torvale.sandbox ', 'O novo e-mail não pode ser igual ao e-mail atual.'],
  ['ana@tor-vale.sandbox', 'Informe um email válido!'],
  ['ana@torvale.com.br', undefined],
  ["ana@torvale.com' or 1=1", 'Informe um email válido!'],
])('%s: %s', (email, fault) => {
  expect(new EmailFormController(scope.userController.user!).emailFault(email)).toBe(fault)
})

test('a phone is half hidden, and missing for who has none', () => {
  const user = scope.userController.user!
  expect(hiddenPhone({ ...user, dddCellPhone: '11', cellPhone: '987654321' })).toBe('(11) *****-4321')
  expect(hiddenPhone({ ...user, dddCellPhone: '', cellPhone: '' })).toBe('')
})

test('the address of the order is confirmed as it is; one that was corrected before is kept', async () => {
  const controller = help()
  sandbox.drop('/endereco-entrega')
  const form = new DeliveryAddressController(controller)
  await vi.waitFor(() => expect(form).toMatchObject({ isLoading: false, hasFailed: true }))
  sandbox.heal()
  await form.load()
  expect(form).toMatchObject({ hasFailed: false, isCorrectForm: false })
  expect(form.address).toMatchObject({ zipCode: '01310-100', street: 'Avenida Paulista', city: 'São Paulo' })

  controller.contact = { address: { ...form.address, number: '' } }
  const again = new DeliveryAddressController(controller)
  await vi.waitFor(() => expect(again).toMatchObject({ isLoading: false, isCorrectForm: true }))
})
