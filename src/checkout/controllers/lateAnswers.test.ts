import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { heldDelivery, phoneCart } from '#/checkout/repository/phoneCart'
import { UserController } from '#/user/controllers/UserController'
import { findCart } from '#sandbox/checkout/carts'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import { loadCart } from './cart/loadCart'
import { ana, drill, hammer, inTime, line, look, readyToOrder, washer } from './fixtures'
import { giveCart, wasCartGiven } from './operations/cartOwner'
import { isOnCart } from './operations/choice'
import { setCoupon } from './operations/discounts'
import { removeProduct } from './operations/lines'
import { finishOrder } from './operations/order'

let checkout: CheckoutController
const products = () => checkout.cartProducts.map(each => each.idProduct)

beforeEach(async () => {
  localStorage.clear()
  scope.userController = new UserController()
  scope.userController.user = ana
  checkout = new CheckoutController()
  scope.checkoutController = checkout
  await checkout.addProductToCart(line(drill))
  await checkout.addProductToCart(line(hammer))
})

function signOut() {
  scope.userController.user = undefined
  scope.userController.notifyListeners()
}

describe('the older answer comes last', () => {
  test.each<[string, () => unknown, () => unknown]>([
    [
      'after a newer one',
      () => look(checkout, 'carrinho', { zipCode: '69010060' }),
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
    await look(checkout, 'carrinho')
    const release = sandbox.hold('/carrinho/produto/checkout')
    const late = look(checkout, 'carrinho')
    await vi.waitFor(() => expect(heldDelivery.get()).toContain('01310100'))
    await meanwhile()
    await release()
    await late
    check()
  })

  test('and still has what was taken out, though nobody heard of that', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    await look(checkout, 'carrinho')
    const release = sandbox.hold('screen=carrinho')
    const late = look(checkout, 'carrinho')
    sandbox.drop('screen=recuperaCarrinho')
    sandbox.lose('/carrinho/excluirproduto')
    await expect(removeProduct(checkout, checkout.resumeOrderModel!.items[1]!)).rejects.toThrow()
    await release()
    await late
    expect(checkout.areLinesKnown).toBe(false)
    sandbox.heal()
    await inTime(vi.waitFor(() => expect(products()).toEqual([drill])))
    vi.useRealTimers()
  })
})

test('two questions at once: nobody knows whose delivery the service holds, until the next one', async () => {
  await look(checkout, 'opcoes-pagamento')
  expect(isOnCart(checkout.choice!)).toBe(true)
  const release = sandbox.hold('screen=carrinho')
  const late = look(checkout, 'carrinho', { zipCode: '69010060' })
  await look(checkout, 'resumeOrder')
  await release()
  await late
  expect(isOnCart(checkout.choice!)).toBe(false)
  await look(checkout, 'resumeOrder')
  expect(isOnCart(checkout.choice!)).toBe(true)
})

test('nor does anybody after a look that failed', async () => {
  await look(checkout, 'opcoes-pagamento')
  sandbox.answer('screen=carrinho', 500)
  await expect(look(checkout, 'carrinho', { zipCode: '69010060' })).rejects.toThrow()
  expect(isOnCart(checkout.choice!)).toBe(false)
})

test.each([
  ['once', ana.idClient, undefined, [true, false]],
  ['not for another customer', 1003, undefined, [false, false]],
  ['not for another cart', ana.idClient, () => checkout.reseteAll(), [false, false]],
])('what the service was told of a cart’s customer at the sign-in counts %s', async (_, customer, change, told) => {
  giveCart(checkout, ana.idClient)
  change?.()
  expect([await wasCartGiven(checkout, customer), await wasCartGiven(checkout, customer)]).toEqual(told)
})

test('the cart is loaded for whoever is signed in', async () => {
  const asked = vi.spyOn(globalThis, 'fetch')
  const bodies = () => asked.mock.calls.map(([, init]) => JSON.parse(String(init?.body ?? '{}')))
  await loadCart()
  expect(bodies().at(-1)).toMatchObject({ codigoCliente: ana.idClient, calculaFrete: true })
})

describe('a customer goes', () => {
  test('after their order, before its cart was emptied: the next one finds none of it', async () => {
    checkout = await readyToOrder(drill)
    await finishOrder(checkout, ana)
    signOut()
    expect([products(), phoneCart.get()]).toEqual([[], expect.objectContaining({ checkoutId: null, lines: [] })])
  })

  test('and a tab that was opened a moment ago keeps the products, not what was theirs', async () => {
    checkout = await readyToOrder(drill)
    const tab = new CheckoutController()
    localStorage.setItem('isSignedIn', 'no')
    signOut()
    expect(tab.checkoutId).toBeNull()
    expect(phoneCart.get()).toMatchObject({ customer: null, lines: [{ idProduct: drill }, { idProduct: hammer }] })
    expect([phoneCart.get()!.payment, heldDelivery.get(), checkout.choice]).toEqual([undefined, '', undefined])
  })
})

test('a service that has no such cart any more may have ordered it: the products stay until that is clear', async () => {
  checkout = await readyToOrder(drill)
  sandbox.drop('/pedido/listar')
  sandbox.lose('/pedido/gravar')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  await inTime(finishOrder(checkout, ana))
  vi.useRealTimers()
  sandbox.answer('/carrinho/produto/checkout', 404, {})
  await expect(look(checkout, 'carrinho')).rejects.toThrow()
  expect([checkout.isConfirmingOrder, products()]).toEqual([true, [drill, hammer]])
})

test('another tab takes the payment off while the order is being prepared: nothing is ordered', async () => {
  checkout = await readyToOrder(drill)
  const tab = new CheckoutController()
  await tab.recoverCart(ana)
  const asked = vi.spyOn(sandbox, 'fetch')
  const release = sandbox.hold('/enderecos')
  const ordering = finishOrder(checkout, ana)
  await vi.waitFor(() => expect(asked.mock.calls.some(([{ url }]) => url.includes('/enderecos'))).toBe(true))
  await look(tab, 'opcoes-entrega')
  await release()
  expect(await ordering).toEqual(['payment'])
  expect(findCart(checkout.checkoutId)!.payment).toBeNull()
})

test('a coupon that was taken off stays off the phone’s record, whatever an older answer says', async () => {
  await look(checkout, 'opcoes-pagamento')
  checkout.voucherCode = 'TORVALE10'
  await setCoupon(checkout)
  expect(checkout.cart.hasDiscount).toBe(true)
  const release = sandbox.hold('screen=carrinho')
  const late = look(checkout, 'carrinho')
  signOut()
  await vi.waitFor(() => expect(checkout.cart.hasDiscount).toBe(false))
  await release()
  await late
  expect(checkout.cart.hasDiscount).toBe(false)
})
