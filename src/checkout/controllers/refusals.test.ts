import { beforeEach, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { CartController } from '#/checkout/controllers/cart/CartController'
import { OrderSelectDeliveryController } from '#/checkout/controllers/delivery/OrderSelectDeliveryController'
import { createCheckoutWithDelivery, drill, hammer, line, listEntry, openPages } from '#/checkout/controllers/fixtures'
import { OrderPaymentController } from '#/checkout/controllers/payment/OrderPaymentController'
import { setPaymentAndOpenReview } from '#/checkout/controllers/payment/setPaymentAndOpenReview'
import { OurSnackbar } from '#/core/OurSnackbar'
import { stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'

const refusalText = 'Atualize o aplicativo para continuar comprando.'
const checkoutService = 'https://checkout.sandbox/'

let notices: string[]

beforeEach(async () => {
  localStorage.clear()
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
  openPages(await createCheckoutWithDelivery(drill))
})

const steps: Record<string, () => Promise<unknown>> = {
  'adding a product': async () => {
    const { checkoutController: checkout } = scope
    expect(await checkout.addProductToCart(line(hammer))).toBe(false)
    return checkout.refusalMessage
  },
  'loading the cart, while the last one is shown': async () => {
    const cart = new CartController(stack.top!.id)
    await vi.waitFor(() => expect(notices).toHaveLength(1))
    cart.dispose()
    return notices[0]
  },
  'changing a quantity': async () => {
    const cart = new CartController(stack.top!.id)
    await vi.waitFor(() => expect(cart.isLoading).toBe(false))
    notices = []
    await cart.incrementProduct(cart.items[0]!)
    await cart.waitUntilSaved()
    cart.dispose()
    return notices[0]
  },
  'loading the delivery options': async () => {
    const delivery = new OrderSelectDeliveryController(stack.top!.id)
    await vi.waitFor(() => expect(delivery.isLoading).toBe(false))
    delivery.dispose()
    return notices[0]
  },
  'loading the totals of the payment step': async () => {
    const payment = new OrderPaymentController()
    await payment.load()
    return payment.failure?.message
  },
  'saving the payment': async () => {
    await setPaymentAndOpenReview('PX')
    return notices[0]
  },
}

test.each(Object.keys(steps))('if the checkout service refuses a request, the customer reads its reason: %s', async step => {
  sandbox.answer(checkoutService, 400, { results: { response: false, message: refusalText } })
  expect(await steps[step]!()).toBe(refusalText)
  sandbox.answer(checkoutService, 400, { message: refusalText })
  notices = []
  expect(await steps[step]!()).toBe(refusalText)
})

async function addList() {
  const { checkoutController: checkout } = scope
  expect(await checkout.addListProductsToCart(null, [listEntry(hammer)])).toBe(false)
  return checkout.refusalMessage
}

test.each([
  ['a product', 200, 'POST https://checkout.sandbox/carrinho/produto', steps['adding a product']!],
  ['a quantity', 200, 'PUT https://checkout.sandbox/carrinho/produto', steps['changing a quantity']!],
  ['a favourite list', 200, '/favoritos/listas/carrinho', addList],
  ['a favourite list', 400, '/favoritos/listas/carrinho', addList],
])('if %s is refused with status %i, the customer reads the reason', async (_, status, request, change) => {
  sandbox.answer(request, status, { results: { response: false, message: refusalText } })
  expect(await change()).toBe(refusalText)
})

test.each([
  ['a gateway', 401, { message: 'Unauthorized' }],
  ['a framework', 400, { error: 'Bad Request', message: 'Validation failed' }],
  ['a framework with the status of a success', 200, { response: false, error: 'Bad Request', message: 'Validation failed' }],
  ['a failing service', 500, { message: 'NullPointerException' }],
])('the customer doesn’t read a technical message of %s', async (_, status, body) => {
  sandbox.answer(checkoutService, status, body)
  await setPaymentAndOpenReview('PX')
  expect(notices).toEqual(['Falha ao gravar pagamento, tente novamente'])
  expect(await scope.checkoutController.addProductToCart(line(hammer))).toBe(false)
  expect(scope.checkoutController.refusalMessage).toBe('')
})
