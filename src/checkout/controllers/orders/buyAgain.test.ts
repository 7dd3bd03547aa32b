/*
 * Buys sandbox orders again and checks what the customer gets: the page on top of the stack, the
 * text of the notice and the products in the cart. Many tests pause `buyAgain`, by holding an
 * answer of the service or by leaving its question open, and let the customer sign out or change
 * the page in between. The last group prepares the new cart itself, to compare it with the order.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { snackbarMessage } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { push, replaceAll, stack } from '#/routes/stack'
import type { OrderDetailModel } from '#/user/models/orders/OrderDetailModel'
import { getMyOrdersDetail } from '#/user/repository/orders'
import { findProduct } from '#sandbox/catalogue'
import { createCart } from '#sandbox/checkout/carts'
import { addOrder, orders } from '#sandbox/checkout/orders'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from '../CheckoutController'
import { ana, createCheckoutWithDelivery, drill, hammer, signInAna, signOut, washer } from '../fixtures'
import { setCoupon, setPointsPayment } from '../operations/discounts'
import { buyAgain } from './buyAgain'

beforeEach(() => {
  localStorage.clear()
  snackbarMessage.value = undefined
  dialogs.list = []
  signInAna()
  // A new controller has no products in its cart, so `buyAgain` asks nothing unless a test fills
  // the cart first.
  scope.checkoutController = new CheckoutController()
  // `buyAgain` remembers the page on top when it starts, and opens the cart only if that page is
  // still there at the end.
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
  // `act` must fall between the request and its answer. After a sign-out before the request,
  // `buyAgain` could stop for another reason than the one tested here.
  await vi.waitFor(() => expect(fetchSpy.mock.calls.some(([{ url }]) => url.includes('/pedido/refazerpedido'))).toBe(true))
  act()
  await release()
  await isDone
  // After a sign-out, neither the cart nor a notice may appear, although the service has remade
  // the order.
  expect([stack.top!.name, snackbarMessage.value?.text]).toEqual([page, notice])
})

/** Buys an order again while the cart has other products. The app then asks, and `answer` closes the question. */
async function buyAgainAndAnswer(order: OrderDetailModel, answer: (close: (isSure: boolean) => void) => void) {
  // Don't await it here: it can't end before the question is answered.
  const isDone = buyAgain(order)
  await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
  const [{ params, close }] = dialogs.list as [(typeof dialogs.list)[0]]
  expect(params).toMatchObject({ title: 'Trocar os produtos do seu carrinho pelos deste pedido?', confirmLabel: 'Trocar' })
  answer(close)
  await isDone
}

// In the second case the answer is yes, but it comes after the sign-out. `buyAgain` compares the
// customer's code again after the question, and stops before it replaces the cart.
test.each<[string, (close: (isSure: boolean) => void) => void]>([
  ['doesn’t want to replace it', close => close(false)],
  ['signs out before the answer', close => [signOut(), close(true)]],
])('the products in the cart stay if the customer %s', async (_, answer) => {
  // A cart with a product makes `buyAgain` ask. The hammer then shows whether the old cart is
  // still there.
  scope.checkoutController = await createCheckoutWithDelivery(hammer)
  const { value: order } = await getMyOrdersDetail(ana.idClient, '9104216')
  await buyAgainAndAnswer(order!, answer)
  expect([stack.top!.name, snackbarMessage.value?.text]).toEqual(['OrdersPage', undefined])
  expect(scope.checkoutController.cartProducts).toMatchObject([{ idProduct: hammer }])
})

test.each([
  ['coupon', (checkout: CheckoutController) => setCoupon(checkout, 'TORVALE10')],
  ['points', (checkout: CheckoutController) => setPointsPayment(checkout, true)],
])('the old cart’s discount is gone, and the customer is told: %s', async (_, applyDiscount) => {
  scope.checkoutController = await createCheckoutWithDelivery(hammer)
  // The discount must be in place before the order is bought again, or the old cart has none to
  // lose.
  await applyDiscount(scope.checkoutController)
  const { value: order } = await getMyOrdersDetail(ana.idClient, '9104216')
  await buyAgainAndAnswer(order!, close => close(true))
  expect([stack.top!.name, snackbarMessage.value?.text]).toEqual([
    'CartPage',
    'O desconto foi retirado. Aplique-o de novo no pagamento.',
  ])
})

describe('a notice tells what the new cart lacks of the order', () => {
  const missingProducts = 'Alguns produtos do pedido não estão mais disponíveis.'
  const missingWarranty = 'A garantia estendida foi retirada. Inclua-a de novo no carrinho.'
  type Line = [code: number, quantity: number, hasWarranty?: boolean]
  // Each case orders these lines, one drill and two washers with a warranty, and differs only in
  // what the new cart contains.
  const orderedLines: Line[] = [
    [drill, 1],
    [washer, 2, true],
  ]

  // The order and the new cart are built the same way and with equal prices, so they differ only
  // in products, quantities and warranties.
  const toLine = ([code, quantity, hasWarranty = false]: Line) => {
    const product = findProduct(code)!
    const warrantyId = hasWarranty ? product.warranties[0]!.id : null
    return { product, quantity, warrantyId, priceCode: null, cashPrice: 100, price: 100 }
  }

  async function placeOrder() {
    const lines = orderedLines.map(toLine)
    const delivery = { ...orders[0]!.deliveries[0]!, lines }
    // If its lines counted too, the order would seem to have 2 drills and 4 washers, and even a
    // complete cart would lack some.
    const exchange = { ...delivery, isExchange: true } // the voucher for returned products, which repeats them
    const { id } = addOrder({ ...orders[0]!, customer: ana.idClient, lines, deliveries: [delivery, exchange] })
    return (await getMyOrdersDetail(ana.idClient, String(id))).value!
  }

  // A warranty that is gone together with its product isn't mentioned separately. Both texts
  // appear only if one product is missing and another has lost its warranty. If no code of the
  // cart occurs in the order, as with the hammer, nothing can be compared, so there is no notice.
  test.each<[string, Line[], notice?: string, act?: () => void]>([
    ['nothing', orderedLines],
    ['a product', [[washer, 2, true]], missingProducts],
    ['a product with its warranty', [[drill, 1]], missingProducts],
    [
      'some units',
      [
        [drill, 1],
        [washer, 1, true],
      ],
      missingProducts,
    ],
    [
      'a warranty',
      [
        [drill, 1],
        [washer, 2],
      ],
      missingWarranty,
    ],
    ['a product and the warranty of another', [[washer, 2]], `${missingProducts}\n${missingWarranty}`],
    ['nothing, if the service has other product codes for orders than for carts', [[hammer, 1]]],
    ['nothing to a customer who has signed out meanwhile', [[drill, 1]], undefined, signOut],
  ])('%s', async (_, newLines, notice, act) => {
    const order = await placeOrder()
    const newCart = Object.assign(createCart(ana.idClient), { lines: newLines.map(toLine) })
    // The service answers with the number of the prepared cart, so the app loads exactly these
    // lines as the remade order.
    sandbox.answer('/pedido/refazerpedido', 200, { results: { response: true, value: newCart.id } })
    // Hold the details only now, because `placeOrder` has to load the order first.
    const release = sandbox.hold('/pedido/detalhes')
    // This ends while the details are still held, so `act` can sign the customer out before they
    // arrive.
    await buyAgain(order)
    act?.()
    await release()
    expect(snackbarMessage.value?.text).toBe(notice)
  })
})
