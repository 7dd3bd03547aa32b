/*
 * Checks the rules by which a customer confirms or changes their e-mail address, phone and
 * delivery address for a ticket. Ana is signed in before each test, because the forms compare what
 * is typed with her account. The e-mail form first validates the text alone and asks the sandbox
 * only in `checkEmailIsFree`, whose refusals it remembers for later validation.
 */
import { beforeEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import { UserController } from '#/user/controllers/UserController'
import { getDeliveryAddress } from '#/user/repository/selfService'
import { orders } from '#sandbox/checkout/orders'
import { hiddenPhone } from './ConfirmedContact'
import { DeliveryAddressController } from './DeliveryAddressController'
import { EmailFormController } from './EmailFormController'

/**
 * Serves both as the sign-in and as the key to find one of her orders.
 */
const ana = 1001

beforeEach(async () => {
  scope.userController = new UserController()
  await scope.userController.signIn(ana)
})

test('a new e-mail address is accepted only with the current one, and only if nobody else has it', async () => {
  const form = new EmailFormController(scope.userController.user!)
  form.setFields({ current: 'bia@torvale.sandbox', email: 'bruno@torvale.sandbox' })
  // Bruno's address is well formed, but the new address can't be valid while the current one is
  // wrong.
  expect(form).toMatchObject({ isCurrentEmailCorrect: false, isNewEmailValid: false })
  // phones add a capital letter and a blank
  form.setFields({ current: 'Ana@torvale.sandbox ' })
  expect(form.validateCurrentEmail(form.typed.current)).toBeUndefined()
  // Still valid although Bruno has it: this getter knows only addresses that an earlier check has
  // found to be taken.
  expect(form.isNewEmailValid).toBe(true)
  expect(await form.checkEmailIsFree()).toBe(false)
  expect(form.validateNewEmail(form.typed.email)).toBe('Já existe este e-mail cadastrado.')
  form.setFields({ email: 'ana.nova@torvale.sandbox' })
  expect(await form.checkEmailIsFree()).toBe(true)
  expect(form.validateRepeatedEmail('Ana.nova@torvale.sandbox ')).toBeUndefined()
  expect(form.validateRepeatedEmail('ana.velha@torvale.sandbox')).toBe('O novo E-mail está incorreto!')
})

// `validateNewEmail` doesn't look at the typed current address, so these rows work with an
// otherwise empty form.
test.each([
  ['Ana@torvale.sandbox ', 'O novo e-mail não pode ser igual ao e-mail atual.'],
  ['ana+loja@tor-vale.sandbox', undefined],
  ['ana@torvale.com.br', undefined],
  ["ana@torvale.com' or 1=1", 'Informe um email válido!'],
])('the new e-mail address %j gives the error %j', (email, fault) => {
  expect(new EmailFormController(scope.userController.user!).validateNewEmail(email)).toBe(fault)
})

test('a phone is partly hidden, and empty if the customer has none', () => {
  const user = scope.userController.user!
  expect(hiddenPhone({ ...user, dddCellPhone: '11', cellPhone: '987654321' })).toBe('(11) *****-4321')
  // Without the check for an empty number the result would be "() *****-".
  expect(hiddenPhone({ ...user, dddCellPhone: '', cellPhone: '' })).toBe('')
})

test('an address can be confirmed unchanged, unless a field is missing', async () => {
  const { value: address } = await getDeliveryAddress(String(orders.find(({ customer }) => customer === ana)!.id))
  const form = new DeliveryAddressController(address!)
  expect(form.isCorrectForm).toBe(false)
  expect(form.address).toMatchObject({ zipCode: '01310-100', street: 'Avenida Paulista', city: 'São Paulo' })
  // One empty required field is enough to open the form for correction. An empty complement
  // wouldn't do so.
  expect(new DeliveryAddressController({ ...form.address, number: '' }).isCorrectForm).toBe(true)
})
