import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { OurSnackbar, snackbarMessage } from '#/core/OurSnackbar'
import { UserController } from '#/user/controllers/UserController'
import { deleteAllDevicesLogin } from '#/user/repository/devices'
import { sandbox } from '#sandbox/index'
import { resetPagesOnCustomerChange } from './resetPagesOnCustomerChange'
import { push, replaceAll, stack } from './stack'

const [ana, bruno] = [1001, 1003]

const pages = () => stack.entries.map(({ name }) => name)
const ids = () => stack.entries.map(({ id }) => id)

beforeEach(async () => {
  scope.userController = new UserController()
  void replaceAll('HomePage')
  resetPagesOnCustomerChange()
})

const cardNumber = '4929771233004585'

const pay = () => {
  for (const page of ['CartPage', 'OrderSelectDeliveryPage', 'Paymentpage'] as const) void push(page)
  void push('SelectInstallmentsPage', { card: CreditCartModel.of({ cardNumber }) })
}

test.each([
  ['signs out', () => scope.userController.signOut()],
  [
    'was signed out on another phone',
    async () => {
      await vi.waitFor(() => expect(localStorage.getItem('isDeviceListed')).toBe('yes'))
      await deleteAllDevicesLogin(ana)
      await scope.userController.checkDevice()
    },
  ],
  [
    'has no account any more',
    () => {
      sandbox.answer('/cliente/v2', 200, { results: { response: false } })
      return scope.userController.updateUser(ana)
    },
  ],
])('a customer who %s leaves no step of the purchase to the next one', async (_, go) => {
  const { userController } = scope
  await userController.signIn(ana)
  pay()
  OurSnackbar.snackBarOf(false, 'Pedido recebido', { action: { label: 'Ver pedido', run: () => push('OrdersPage') } })
  const before = ids()
  expect(JSON.stringify(stack.entries)).toContain(cardNumber)
  await go()
  expect(pages()).toEqual(['HomePage', 'CartPage'])
  // nothing that the pages held is left either
  expect(ids().some(id => before.includes(id))).toBe(false)
  expect(JSON.stringify([stack.entries, history.state])).not.toContain(cardNumber)
  expect(snackbarMessage.value?.action).toBeUndefined()

  sandbox.heal()
  const left = ids()
  await userController.signIn(bruno)
  expect(ids()).toEqual(left)
})

test('a guest who signs in keeps every page', async () => {
  pay()
  const before = ids()
  await scope.userController.signIn(ana)
  expect(ids()).toEqual(before)
})

test('pages about the orders of a customer go with them, also those that a reload has restored', async () => {
  const { userController } = scope
  const openOrder = () => {
    void push('OrdersPage', {})
    void push('PixPage', { customer: ana, amount: '10' })
    void push('NewAddressPage', { isEdit: true, addressId: 1 })
    void push('InfoShippingPage')
  }
  await userController.signIn(ana)
  openOrder()
  resetPagesOnCustomerChange()
  expect(pages()).toContain('PixPage')
  await userController.signOut()
  expect(pages()).toEqual(['HomePage', 'OrdersPage', 'InfoShippingPage'])

  await userController.signIn(bruno)
  openOrder()
  resetPagesOnCustomerChange()
  expect(pages()).not.toContain('PixPage')
})

test.each([
  ['an order that was placed', () => replaceAll('FinishOrderPage', { orderId: '9104216' })],
  [
    'a ticket',
    () => replaceAll('TicketPage', { customer: ana, clientId: '1001', orderId: '9104216', orderDate: '', success: true }),
  ],
])('whoever reads of a product over %s finds the home below it once they are signed out', async (_, open) => {
  await scope.userController.signIn(ana)
  void open()
  void push('ProductDetailPage', { productId: 1001 })
  await scope.userController.signOut()
  expect(pages()).toEqual(['HomePage', 'ProductDetailPage'])
})
