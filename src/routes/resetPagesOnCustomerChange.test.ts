/*
 * Changes the signed-in customer through a real `UserController` and checks what is left on the
 * shared `stack`. Before each test, a new controller is created, the stack is cut down to the
 * home, and the listener is attached. The tests then open pages, sign in or out, and compare names
 * and ids: the same id means that a page stayed open, a new id that it was created again.
 */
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

const pageNames = () => stack.entries.map(({ name }) => name)
const pageIds = () => stack.entries.map(({ id }) => id)

beforeEach(async () => {
  // The controller must be replaced before `resetPagesOnCustomerChange` runs, because that
  // function adds its listener to the controller it finds in `scope` at that moment.
  scope.userController = new UserController()
  void replaceAll('HomePage')
  resetPagesOnCustomerChange()
})

const cardNumber = '4929771233004585'

/** Opens the steps of a purchase up to the payment. */
const openPaymentSteps = () => {
  // `push` resolves only when the page closes, so awaiting it here would block the test.
  for (const page of ['CartPage', 'OrderSelectDeliveryPage', 'Paymentpage'] as const) void push(page)
  void push('SelectInstallmentsPage', { card: CreditCartModel.create({ cardNumber }) })
}

// The functions read `scope.userController` when they are called, because `beforeEach` replaces it
// for each test.
test.each([
  ['signs out', () => scope.userController.signOut()],
  [
    'was signed out on another phone',
    async () => {
      await vi.waitFor(() => expect(localStorage.getItem('isDeviceListed')).toBe('yes'))
      await deleteAllDevicesLogin(ana)
      await scope.userController.syncDeviceWithService()
    },
  ],
  [
    'has no account any more',
    () => {
      sandbox.answer('/cliente/v2', 200, { results: { response: false } })
      return scope.userController.updateUser(ana)
    },
  ],
])('a customer who %s leaves no step of the purchase to the next one', async (_, leave) => {
  const { userController } = scope
  await userController.signIn(ana)
  openPaymentSteps()
  OurSnackbar.snackBarOf(false, 'Pedido recebido', { action: { label: 'Ver pedido', run: () => push('OrdersPage') } })
  const idsBefore = pageIds()
  // Proves that the card number was there. Otherwise its absence further down would mean nothing.
  expect(JSON.stringify(stack.entries)).toContain(cardNumber)
  await leave()
  expect(pageNames()).toEqual(['HomePage', 'CartPage'])
  // the cart is a new page, without the old one's data
  expect(pageIds().some(id => idsBefore.includes(id))).toBe(false)
  // `history.state` counts too, because a reload restores the pages from it.
  expect(JSON.stringify([stack.entries, history.state])).not.toContain(cardNumber)
  expect(snackbarMessage.value?.action).toBeUndefined()

  sandbox.heal()
  const idsAfter = pageIds()
  await userController.signIn(bruno)
  // After the sign-out, `lastCustomer` is undefined, so this sign-in takes the guest's path and
  // creates no page again.
  expect(pageIds()).toEqual(idsAfter)
})

test('a guest who signs in keeps every page', async () => {
  openPaymentSteps()
  const idsBefore = pageIds()
  await scope.userController.signIn(ana)
  expect(pageIds()).toEqual(idsBefore)
})

test('pages about the records of a customer close when they sign out, also if a reload has restored the pages', async () => {
  const { userController } = scope
  const openRecords = () => {
    void push('OrdersPage', {})
    void push('PixPage', { customer: ana, amount: '10' })
    void push('NewAddressPage', { isEdit: true, addressId: 1 })
    void push('InfoShippingPage')
  }
  await userController.signIn(ana)
  openRecords()
  // Stands in for the reload: the owner of `PixPage`, 1001, is still signed in, so it stays.
  resetPagesOnCustomerChange()
  expect(pageNames()).toContain('PixPage')
  await userController.signOut()
  expect(pageNames()).toEqual(['HomePage', 'OrdersPage', 'InfoShippingPage'])

  await userController.signIn(bruno)
  openRecords()
  resetPagesOnCustomerChange()
  // `openRecords` passes 1001 as `customer` again, but 1003 is signed in now, so the page closes
  // without a sign-out.
  expect(pageNames()).not.toContain('PixPage')
})

test.each([
  ['an order that was placed', () => replaceAll('FinishOrderPage', { orderId: '9104216' })],
  [
    'a ticket',
    () => replaceAll('TicketPage', { customer: ana, clientId: '1001', orderId: '9104216', orderDate: '', success: true }),
  ],
])('a customer who signs out on a product page above %s finds the home below it', async (_, open) => {
  await scope.userController.signIn(ana)
  void open()
  void push('ProductDetailPage', { productId: 1001 })
  await scope.userController.signOut()
  // The page opened by `replaceAll` was the first on the stack. When it closes, a home takes its
  // place, or `ProductDetailPage` would be the only page, with nothing to go back to.
  expect(pageNames()).toEqual(['HomePage', 'ProductDetailPage'])
})
