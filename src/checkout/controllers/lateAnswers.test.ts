import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { phoneCart, savedCartId } from '#/checkout/repository/phoneCart'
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
  washer,
} from './fixtures'
import { assignCart, wasCartJustAssigned } from './operations/cartOwner'
import { isDeliveryOnServer } from './operations/deliveryChoice'
import { removeDiscounts, setCoupon } from './operations/discounts'
import { removeProduct } from './operations/lines'
import { finishOrder } from './operations/order'
import { setPayment } from './operations/payment'
import { refreshLinesInBackground } from './operations/serverCart'

let checkout: CheckoutController
const products = () => checkout.cartProducts.map(each => each.idProduct)

beforeEach(async () => {
  localStorage.clear()
  signInAna()
  checkout = new CheckoutController()
  scope.checkoutController = checkout
  await checkout.addProductToCart(line(drill))
  await checkout.addProductToCart(line(hammer))
})

afterEach(() => void vi.restoreAllMocks())

function signOut() {
  scope.userController.user = undefined
  scope.userController.notifyListeners()
}

describe('the older answer comes last', () => {
  test.each<[string, () => unknown, () => unknown]>([
    [
      'after a newer one',
      () => loadScreen(checkout, 'carrinho', { zipCode: '69010060' }),
      () => expect([checkout.zipCode, checkout.resumeOrderModel!.items]).toEqual(['69010060', expect.any(Array)]),
    ],
    [
      'for a cart that was given up',
      () => checkout.reseteAll(),
      () => expect([checkout.resumeOrderModel, products()]).toEqual([null, []]),
    ],
    [
      'for a customer who has gone',
      signOut,
      () => expect([checkout.clientId, checkout.resumeOrderModel, checkout.cart.customer]).toEqual([0, null, null]),
    ],
    [
      'and doesn’t know what was added meanwhile',
      () => checkout.addProductToCart(line(washer)),
      () => expect(products()).toEqual([drill, hammer, washer]),
    ],
  ])('%s', async (_, meanwhile, check) => {
    await loadScreen(checkout, 'carrinho')
    const release = sandbox.hold('/carrinho/produto/checkout')
    const asked = vi.spyOn(sandbox, 'fetch').mockClear()
    const late = loadScreen(checkout, 'carrinho')
    await vi.waitFor(() => expect(asked).toHaveBeenCalled())
    await meanwhile()
    await release()
    await late
    check()
  })

  test('and still has what was taken out, though nobody heard of that', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    await loadScreen(checkout, 'carrinho')
    const release = sandbox.hold('screen=carrinho')
    const late = loadScreen(checkout, 'carrinho')
    sandbox.drop('screen=recuperaCarrinho')
    sandbox.lose('/carrinho/excluirproduto')
    await expect(removeProduct(checkout, checkout.resumeOrderModel!.items[1]!)).rejects.toThrow()
    await release()
    await late
    expect(checkout.areLinesConfirmed).toBe(false)
    sandbox.heal()
    await advanceClockUntilDone(vi.waitFor(() => expect(products()).toEqual([drill])))
    vi.useRealTimers()
  })
})

describe('whether the service holds the chosen delivery', () => {
  const manaus = { zipCode: '69010060' }
  const isThere = () => isDeliveryOnServer(checkout.deliveryChoice!)

  test('nobody knows after two questions at once, until the next one', async () => {
    await loadScreen(checkout, 'opcoes-pagamento')
    expect(isThere()).toBe(true)
    await loadScreen(checkout, 'carrinho', manaus)
    const release = sandbox.hold('screen=resumeOrder')
    const late = loadScreen(checkout, 'resumeOrder')
    await loadScreen(checkout, 'carrinho', manaus)
    await release()
    await late
    expect(isThere()).toBe(false)
    await loadScreen(checkout, 'resumeOrder')
    expect(isThere()).toBe(true)
  })

  test('nobody knows after a failure', async () => {
    await loadScreen(checkout, 'opcoes-pagamento')
    await loadScreen(checkout, 'carrinho', manaus)
    sandbox.answer('screen=resumeOrder', 500, { results: {} })
    await loadScreen(checkout, 'resumeOrder')
    expect(isThere()).toBe(false)
  })
})

test.each([
  ['once', ana.idClient, undefined, [true, false]],
  ['not for another customer', 1003, undefined, [false, false]],
  ['not for another cart', ana.idClient, () => checkout.reseteAll(), [false, false]],
])('what the service was told of a cart’s customer at the sign-in counts %s', async (_, customer, change, told) => {
  assignCart(checkout, ana.idClient)
  change?.()
  expect([await wasCartJustAssigned(checkout, customer), await wasCartJustAssigned(checkout, customer)]).toEqual(told)
})

test('the cart is loaded for whoever is signed in, though they have no address', async () => {
  scope.userController.user = UserModel.fromJson(findCustomer(1003)!.record)
  const asked = vi.spyOn(globalThis, 'fetch')
  const bodies = () => asked.mock.calls.map(([, init]) => JSON.parse(String(init?.body ?? '{}')))
  await loadCart()
  expect(bodies().at(-1)).toMatchObject({ codigoCliente: 1003, calculaFrete: true })
})

test('the record of the last cart comes after the customer has given up their cart: nothing comes back from it', async () => {
  await vi.waitFor(() => expect(savedCartId.get()).toBe(checkout.checkoutId))
  for (const key of ['cart', 'recordedCart']) localStorage.removeItem(key)
  const next = new CheckoutController()
  const asked = vi.spyOn(sandbox, 'fetch').mockClear()
  const release = sandbox.hold('screen=recuperaCarrinho')
  const recovering = next.recoverCart(ana)
  await vi.waitFor(() => expect(asked.mock.calls.some(([{ url }]) => url.includes('screen=recuperaCarrinho'))).toBe(true))
  next.reseteAll()
  await release()
  await recovering
  expect(next.cartProducts).toEqual([])
})

describe('a customer goes', () => {
  test('after their order, before its cart was emptied: the next one finds none of it', async () => {
    signInAna()
    checkout = await createCheckoutWithPayment(drill)
    await finishOrder(checkout, ana)
    signOut()
    expect([products(), phoneCart.get()]).toEqual([[], expect.objectContaining({ checkoutId: null, lines: [] })])
    expect(JSON.stringify({ ...localStorage })).not.toContain(String(orders[0]!.id))
  })

  test('while their payment is recorded: the next one has none of it', async () => {
    checkout = await createCheckoutWithDelivery(drill)
    const release = sandbox.hold('/pagamento?')
    const paying = setPayment(checkout, 'PX')
    await vi.waitFor(() => expect(findCart(checkout.checkoutId)!.payment).not.toBeNull())
    signOut()
    await release()
    await paying
    expect([checkout.payment, checkout.isPaymentValid]).toEqual([undefined, false])
  })

  test('right after a start: the phone keeps the products, not whose they were', async () => {
    await createCheckoutWithPayment(drill)
    signInAna()
    const next = new CheckoutController()
    signOut()
    expect([next.checkoutId, next.deliveryChoice]).toEqual([null, undefined])
    expect(phoneCart.get()).toMatchObject({ customer: null, lines: [{ idProduct: drill }, { idProduct: hammer }] })
  })
})

test('a service that has no such cart any more may have ordered it: the products stay until that is clear', async () => {
  checkout = await createCheckoutWithPayment(drill)
  sandbox.drop('/pedido/listar')
  sandbox.lose('/pedido/gravar')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
  await advanceClockUntilDone(finishOrder(checkout, ana))
  vi.useRealTimers()
  sandbox.answer('/carrinho/produto/checkout', 404, {})
  await expect(loadScreen(checkout, 'carrinho')).rejects.toThrow()
  refreshLinesInBackground(checkout)
  await vi.waitFor(() => expect(checkout.areLinesConfirmed).toBe(true))
  expect([checkout.isConfirmingOrder, products()]).toEqual([true, [drill, hammer]])
})

test('a coupon that was taken off the last cart is still on the next one', async () => {
  checkout.cart = { ...checkout.cart, hasDiscount: true }
  const release = sandbox.hold('/vale/checkout')
  const removing = removeDiscounts(checkout)
  checkout.cart = { ...checkout.cart, checkoutId: 1 }
  await release()
  await removing
  expect(checkout.cart.hasDiscount).toBe(true)
})

test('a coupon that was taken off stays off the phone’s record, whatever an older answer says', async () => {
  await loadScreen(checkout, 'opcoes-pagamento')
  await setCoupon(checkout, 'TORVALE10')
  expect(checkout.cart.hasDiscount).toBe(true)
  const release = sandbox.hold('screen=carrinho')
  const late = loadScreen(checkout, 'carrinho')
  signOut()
  await vi.waitFor(() => expect(checkout.cart.hasDiscount).toBe(false))
  await release()
  await late
  expect(checkout.cart.hasDiscount).toBe(false)
})
