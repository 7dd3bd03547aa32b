/*
 * Checks that answers which come after the cart, the customer or the delivery has changed don't
 * overwrite the newer state, and what a sign-out leaves behind. A test about a late answer holds
 * it back with `sandbox.hold`, starts the work without awaiting it, changes the state, and then
 * awaits first `release()` and then the work. `beforeEach` signs Ana in and gives `checkout` a
 * drill and a hammer; the phone's storage holds these too, so a checkout made later in a test can
 * start with them.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { phoneCart, SentOrder, savedCartId, sentOrder } from '#/checkout/repository/phoneCart'
import { UserModel } from '#/core/models/UserModel'
import { findCart } from '#sandbox/checkout/carts'
import { orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import { loadCart } from './cart/loadCart'
import {
  advanceClockUntilDone,
  ana,
  createCheckoutWithDelivery,
  createCheckoutWithPayment,
  drill,
  hammer,
  line,
  loadScreen,
  signInAna,
  signOut,
  washer,
} from './fixtures'
import { assignCartToCustomer, takeCartAssignmentResult } from './operations/cartOwner'
import { isDeliveryOnServer } from './operations/deliveryChoice'
import { removeDiscountsAndShowNotice, setCoupon } from './operations/discounts'
import { removeProduct } from './operations/lines'
import { finishOrder } from './operations/order'
import { setPayment } from './operations/payment'
import { refreshLinesInBackground } from './operations/serverCart'

let checkout: CheckoutController
const getProducts = () => checkout.cartProducts.map(({ idProduct }) => idProduct)

beforeEach(async () => {
  localStorage.clear()
  signInAna()
  checkout = new CheckoutController()
  scope.checkoutController = checkout
  await checkout.addProductToCart(line(drill))
  await checkout.addProductToCart(line(hammer))
})

afterEach(() => void vi.restoreAllMocks())

describe('an answer about the cart that comes late changes nothing', () => {
  test.each<[string, () => unknown, () => unknown]>([
    [
      'if a newer one has come',
      () => loadScreen(checkout, 'carrinho', { zipCode: '69010060' }),
      () => expect([checkout.zipCode, checkout.resumeOrderModel!.items]).toEqual(['69010060', expect.any(Array)]),
    ],
    [
      'if the cart was given up meanwhile',
      () => checkout.reseteAll(),
      () => expect([checkout.resumeOrderModel, getProducts()]).toEqual([null, []]),
    ],
    [
      'if its customer has signed out meanwhile',
      signOut,
      () => expect([checkout.clientId, checkout.resumeOrderModel, checkout.cart.customer]).toEqual([0, null, null]),
    ],
    [
      'if a product was added meanwhile',
      () => checkout.addProductToCart(line(washer)),
      () => expect(getProducts()).toEqual([drill, hammer, washer]),
    ],
  ])('%s', async (_, changeMeanwhile, check) => {
    await loadScreen(checkout, 'carrinho')
    const release = sandbox.hold('/carrinho/produto/checkout')
    const fetchSpy = vi.spyOn(sandbox, 'fetch').mockClear()
    const lateLoad = loadScreen(checkout, 'carrinho')
    // The change must come after the request has left: otherwise the request would already
    // describe the new state, and its answer wouldn't be late. The spy was set after the first
    // load, whose request to the same address would have ended this wait at once.
    await vi.waitFor(() => expect(fetchSpy.mock.calls.some(([{ url }]) => url.includes('/carrinho/produto/checkout'))).toBe(true))
    // In the first row this is a second load from the same address, and it has to finish while the
    // first is still held. Its postcode 69010060 must then outlast the 01310100 that `loadScreen`
    // sends by default.
    await changeMeanwhile()
    await release()
    await lateLoad
    check()
  })

  test('if a product was removed meanwhile, even if the answer about that was lost', async () => {
    // Only the timeouts are faked: `advanceClockUntilDone` waits for a real `setImmediate` in each
    // round, and with a faked one it would hang.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    await loadScreen(checkout, 'carrinho')
    const release = sandbox.hold('screen=carrinho')
    const lateLoad = loadScreen(checkout, 'carrinho')
    // Reads of the lines fail until `heal()`, so that the app can't find out meanwhile whether the
    // removal worked. The removal itself reaches the service, and just its answer is lost: the
    // call rejects although the hammer is gone.
    sandbox.drop('screen=recuperaCarrinho')
    sandbox.lose('/carrinho/excluirproduto')
    await expect(removeProduct(checkout, checkout.resumeOrderModel!.items[1]!)).rejects.toThrow()
    await release()
    await lateLoad
    expect(checkout.areLinesConfirmed).toBe(false)
    sandbox.heal()
    await advanceClockUntilDone(vi.waitFor(() => expect(getProducts()).toEqual([drill])))
    vi.useRealTimers()
  })
})

describe('the app doesn’t take the chosen delivery for the one in the service’s cart', () => {
  const manaus = { zipCode: '69010060' }
  const isOnServer = () => isDeliveryOnServer(checkout.deliveryChoice!)

  test('after two requests at the same time, until the next one is answered', async () => {
    await loadScreen(checkout, 'opcoes-pagamento')
    expect(isOnServer()).toBe(true)
    // The cart screen sends 69010060 but leaves `deliveryChoice` alone, which keeps 01310100. From
    // here on the choice and the service's cart differ.
    await loadScreen(checkout, 'carrinho', manaus)
    const release = sandbox.hold('screen=resumeOrder')
    const lateLoad = loadScreen(checkout, 'resumeOrder')
    // This load overtakes the held one. The app can't know which of the two the service carried
    // out last, so the late answer doesn't prove that the chosen delivery is in its cart; the next
    // load without a rival does.
    await loadScreen(checkout, 'carrinho', manaus)
    await release()
    await lateLoad
    expect(isOnServer()).toBe(false)
    await loadScreen(checkout, 'resumeOrder')
    expect(isOnServer()).toBe(true)
  })

  test('after a failed request', async () => {
    await loadScreen(checkout, 'opcoes-pagamento')
    await loadScreen(checkout, 'carrinho', manaus)
    sandbox.answer('screen=resumeOrder', 500, { results: {} })
    await expect(loadScreen(checkout, 'resumeOrder')).rejects.toThrow()
    expect(isOnServer()).toBe(false)
  })
})

// The first call uses up the result, hence true and then false. The third row resets the checkout
// through a function, because the table is built before `beforeEach` has made one.
test.each([
  ['only once', ana.idClient, undefined, [true, false]],
  ['not for another customer', 1003, undefined, [false, false]],
  ['not for another cart', ana.idClient, () => checkout.reseteAll(), [false, false]],
])('the delivery step can rely on the cart’s assignment at the sign-in, but %s', async (_, customer, change, expected) => {
  assignCartToCustomer(checkout, ana.idClient)
  change?.()
  expect([await takeCartAssignmentResult(checkout, customer), await takeCartAssignmentResult(checkout, customer)]).toEqual(
    expected,
  )
})

test('the cart is loaded for the signed-in customer, even if they have no address', async () => {
  scope.userController.user = UserModel.fromJson(findCustomer(1003)!.record)
  const fetchSpy = vi.spyOn(globalThis, 'fetch')
  const bodies = () => fetchSpy.mock.calls.map(([, init]) => JSON.parse(String(init?.body ?? '{}')))
  await loadCart()
  expect(bodies().at(-1)).toMatchObject({ codigoCliente: 1003, calculaFrete: true })
})

test('if the customer gives up the cart while the saved one is loading, that one doesn’t come back', async () => {
  await vi.waitFor(() => expect(savedCartId.get()).toBe(checkout.checkoutId))
  // After this the products can come back only from the service, which the new checkout finds
  // through the saved id. That's why the test has waited until the id was stored.
  for (const key of ['cart', 'recordedCart']) localStorage.removeItem(key)
  const next = new CheckoutController()
  const fetchSpy = vi.spyOn(sandbox, 'fetch').mockClear()
  const release = sandbox.hold('screen=recuperaCarrinho')
  const recovering = next.recoverCart(ana)
  await vi.waitFor(() => expect(fetchSpy.mock.calls.some(([{ url }]) => url.includes('screen=recuperaCarrinho'))).toBe(true))
  next.reseteAll()
  await release()
  await recovering
  expect(next.cartProducts).toEqual([])
})

describe('a customer signs out', () => {
  test('after an order, before its cart is emptied: the next customer finds nothing of it', async () => {
    signInAna()
    checkout = await createCheckoutWithPayment(drill)
    await finishOrder(checkout, ana)
    signOut()
    expect([getProducts(), phoneCart.get()]).toEqual([[], expect.objectContaining({ checkoutId: null, lines: [] })])
    expect(JSON.stringify({ ...localStorage })).not.toContain(String(orders[0]!.id))
  })

  test('while a payment is being saved: the next customer doesn’t get it', async () => {
    checkout = await createCheckoutWithDelivery(drill)
    const release = sandbox.hold('/pagamento?')
    const paying = setPayment(checkout, 'PX')
    // By now the service has stored the payment, and just its answer is held. The checkout mustn't
    // take it over after the sign-out.
    await vi.waitFor(() => expect(findCart(checkout.checkoutId)!.payment).not.toBeNull())
    signOut()
    await release()
    await paying
    expect([checkout.payment, checkout.isPaymentValid]).toEqual([undefined, false])
  })

  test('while the products of their order are loading: the next customer doesn’t get them', async () => {
    signInAna()
    checkout = await createCheckoutWithPayment(drill)
    sentOrder.set(SentOrder.fromJson({ customer: ana.idClient, checkoutId: checkout.checkoutId }))
    const fetchSpy = vi.spyOn(sandbox, 'fetch').mockClear()
    const release = sandbox.hold('screen=recuperaCarrinho')
    refreshLinesInBackground(checkout)
    await vi.waitFor(() => expect(fetchSpy.mock.calls.some(([{ url }]) => url.includes('screen=recuperaCarrinho'))).toBe(true))
    signOut()
    await release()
    await vi.waitFor(() => expect([checkout.areLinesConfirmed, sentOrder.get()]).toEqual([true, null]))
    expect([checkout.checkoutId, getProducts()]).toEqual([null, []])
  })

  test('right after a start: the phone keeps the products, but not the customer’s code', async () => {
    await createCheckoutWithPayment(drill)
    signInAna()
    const next = new CheckoutController()
    signOut()
    expect([next.checkoutId, next.deliveryChoice]).toEqual([null, undefined])
    expect(phoneCart.get()).toMatchObject({ customer: null, lines: [{ idProduct: drill }, { idProduct: hammer }] })
  })
})

test('if the service doesn’t have the cart any more, it may have been ordered: the products stay until that is clear', async () => {
  checkout = await createCheckoutWithPayment(drill)
  // The order is saved but its answer is lost, and the list of orders can't be read either, so the
  // app can't tell whether the purchase went through. The 404 for the cart further down fits an
  // order as well as a lost cart, so the products must stay.
  sandbox.drop('/pedido/listar')
  sandbox.lose('/pedido/gravar')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
  await advanceClockUntilDone(finishOrder(checkout, ana))
  vi.useRealTimers()
  sandbox.answer('/carrinho/produto/checkout', 404, {})
  await expect(loadScreen(checkout, 'carrinho')).rejects.toThrow()
  refreshLinesInBackground(checkout)
  await vi.waitFor(() => expect(checkout.areLinesConfirmed).toBe(true))
  // There are two products although just the drill was passed: the new checkout found both on the
  // phone, and adding the drill again makes no further line.
  expect([checkout.isConfirmingOrder, getProducts()]).toEqual([true, [drill, hammer]])
})

test('if another cart takes over while a coupon is being removed, that one keeps its coupon', async () => {
  checkout.cart = { ...checkout.cart, hasDiscount: true }
  const release = sandbox.hold('/vale/checkout')
  const removing = removeDiscountsAndShowNotice(checkout)
  // The removal was started for the earlier cart, so its answer may clear the flag of that cart
  // only. The id 1 stands for another cart, whose flag must stay true.
  checkout.cart = { ...checkout.cart, checkoutId: 1 }
  await release()
  await removing
  expect(checkout.cart.hasDiscount).toBe(true)
})

test('a late answer doesn’t bring back a coupon that was removed', async () => {
  await loadScreen(checkout, 'opcoes-pagamento')
  await setCoupon(checkout, 'TORVALE10')
  expect(checkout.cart.hasDiscount).toBe(true)
  // This load starts while the coupon still counts, so its answer may report the discount. The
  // sign-out then removes the coupon, and the answer comes after that.
  const release = sandbox.hold('screen=carrinho')
  const lateLoad = loadScreen(checkout, 'carrinho')
  signOut()
  await vi.waitFor(() => expect(checkout.cart.hasDiscount).toBe(false))
  await release()
  await lateLoad
  expect(checkout.cart.hasDiscount).toBe(false)
})
