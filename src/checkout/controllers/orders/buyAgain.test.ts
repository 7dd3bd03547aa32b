import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { push, replaceAll, stack } from '#/routes/stack'
import { getMyOrdersDetail } from '#/user/repository/orders'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from '../CheckoutController'
import { ana, createCheckoutWithDelivery, hammer, signInAna, signOut } from '../fixtures'
import { setCoupon, setPointsPayment } from '../operations/discounts'
import { buyAgain } from './buyAgain'

beforeEach(() => {
  localStorage.clear()
  snackbarMessage.value = undefined
  signInAna()
  scope.checkoutController = new CheckoutController()
  void replaceAll('OrdersPage')
})

test.each<[string, () => void, page: string, notice?: string]>([
  ['stays on the page: the cart opens', () => {}, 'CartPage'],
  [
    'opens another page: a notice tells where the products are',
    () => void push('HomePage'),
    'HomePage',
    'Os produtos do pedido estão no seu carrinho',
  ],
  ['signs out: the next one reads nothing about it', signOut, 'OrdersPage'],
])('an order is bought again, and the customer %s', async (_, act, page, notice) => {
  const { value: order } = await getMyOrdersDetail(ana.idClient, '9104216')
  const fetchSpy = vi.spyOn(sandbox, 'fetch')
  const release = sandbox.hold('/pedido/refazerpedido')
  const isDone = buyAgain(order!)
  await vi.waitFor(() => expect(fetchSpy.mock.calls.some(([{ url }]) => url.includes('/pedido/refazerpedido'))).toBe(true))
  act()
  await release()
  await isDone
  expect([stack.top!.name, snackbarMessage.value?.text]).toEqual([page, notice])
})

test.each([
  ['coupon', (checkout: CheckoutController) => setCoupon(checkout, 'TORVALE10')],
  ['points', (checkout: CheckoutController) => setPointsPayment(checkout, true)],
])('the old cart’s discount is gone, and the customer is told: %s', async (_, applyDiscount) => {
  scope.checkoutController = await createCheckoutWithDelivery(hammer)
  await applyDiscount(scope.checkoutController)
  const { value: order } = await getMyOrdersDetail(ana.idClient, '9104216')
  await buyAgain(order!)
  expect([stack.top!.name, snackbarMessage.value?.text]).toEqual([
    'CartPage',
    'O desconto foi retirado. Aplique-o de novo no pagamento.',
  ])
})
