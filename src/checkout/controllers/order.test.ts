import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { recordedCart } from '#/checkout/repository/phoneCart'
import { OurSnackbar } from '#/core/OurSnackbar'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { type Cart, findCart } from '#sandbox/checkout/carts'
import { orders } from '#sandbox/checkout/orders'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import { ana, drill, hammer, inTime, line, readyToOrder, washer } from './fixtures'

const send = '/pedido/gravar'
const list = '/pedido/listar'

let before: number
const placed = () => orders.length - before

beforeEach(() => {
  localStorage.clear()
  Data.deviceToken = crypto.randomUUID()
  before = orders.length
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const saved = (checkout: CheckoutController) => vi.waitFor(() => expect(recordedCart.get()).toBe(checkout.checkoutId))
const afterRestart = () => new CheckoutController()
const loadReview = (checkout: CheckoutController) =>
  checkout.getResumeOrder(ana.idClient, null, false, 'resumeOrder', true, false, '01310-100')

describe('one order for one purchase', () => {
  test('also on a double tap, and when it is sent again later', async () => {
    const checkout = await readyToOrder(drill)
    const told = vi.spyOn(InsiderEvents, 'itemPurchased')
    sandbox.delay(send, 8000)
    const [first, second] = await inTime(Promise.all([checkout.finishOrder(ana), checkout.finishOrder(ana)]))
    const [, third] = await inTime(checkout.finishOrder(ana))
    expect(placed()).toBe(1)
    const orderId = String(orders[0]!.id)
    expect([first[1], second[1], third]).toMatchObject([{ orderId }, { orderId }, { orderId, returnOrder: 'sucesso' }])
    expect(told).toHaveBeenCalledTimes(1)
  })

  test('when the reply is lost: the order list has it', async () => {
    const checkout = await readyToOrder(drill, hammer)
    sandbox.lose(send)
    const [reply, order] = await inTime(checkout.finishOrder(ana))
    expect(placed()).toBe(1)
    expect(reply).toMatchObject({ response: true })
    expect(order).toMatchObject({ returnOrder: 'sucesso', orderId: String(orders[0]!.id) })
    expect(checkout.isConfirmingOrder).toBe(false)
  })

  test.each([
    ['the request never arrives', () => sandbox.drop(send)],
    ['a gateway answers in its place', () => sandbox.answer(send, 504)],
    ['the service fails', () => sandbox.answer(send, 500)],
    ['the answer is no reply', () => sandbox.answer(send, 200, '<html>')],
    ['a customer without orders gets no list', () => [sandbox.drop(send), sandbox.answer(list, 200, { results: null })]],
  ])('when %s: the customer may buy again, and then it is one', async (_, fail) => {
    const checkout = await readyToOrder(drill)
    fail()
    const [reply, order] = await inTime(checkout.finishOrder(ana))
    expect([reply, order?.returnOrder, placed(), checkout.totalQuantity]).toEqual([0, 'erro', 0, 1])
    sandbox.heal()
    await inTime(checkout.finishOrder(ana))
    expect(placed()).toBe(1)
  })

  test.each([
    ['the line was cut', () => sandbox.drop(send)],
    ['the service failed', () => sandbox.answer(send, 500)],
    ['somebody else gave up', () => sandbox.answer(send, 524)],
    ['something unreadable came', () => sandbox.answer(send, 200, '<html>')],
  ])('when the order is placed long after %s', async (_, fail) => {
    const checkout = await readyToOrder(drill)
    fail()
    setTimeout(() => CheckoutRepository.saveOrder({ checkoutId: checkout.checkoutId! } as never), 15_000)
    const finished = checkout.finishOrder(ana)
    setTimeout(() => sandbox.heal(), 10_000)
    await inTime(finished)
    expect(placed()).toBe(1)
    expect(checkout.sentOrder?.orderId).toBe(String(orders[0]!.id))
  })

  test('when the reply says neither yes nor no', async () => {
    const checkout = await readyToOrder(drill)
    // a changed line loads the cart without the customer's code
    checkout.clientId = 0
    const { fetch } = globalThis
    vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
      const answer = await fetch(address, init)
      return String(address).includes(send) ? Response.json({ results: {} }) : answer
    })
    const [, order] = await inTime(checkout.finishOrder(ana))
    expect(order).toMatchObject({ returnOrder: 'sucesso', orderId: String(orders[0]!.id) })
    expect(placed()).toBe(1)
  })

  test.each([
    ['placed', undefined, 'placed', 0],
    ['refused', { payment: null }, undefined, 1],
  ])('a look at the cart meanwhile waits for the answer: %s', async (_, spoiled, outcome, left) => {
    const checkout = await readyToOrder(drill)
    Object.assign(findCart(checkout.checkoutId)!, spoiled)
    sandbox.delay(send, 8000)
    void checkout.finishOrder(ana)
    await vi.waitFor(() => expect(checkout.sentOrder).not.toBeNull())
    expect(await inTime(checkout.confirmPendingOrder())).toBe(outcome)
    expect([placed(), checkout.totalQuantity]).toEqual([1 - left, left])
  })

  test('with its payment, though the customer goes back a step meanwhile', async () => {
    const checkout = await readyToOrder(drill)
    sandbox.delay(list, 3000)
    const finished = checkout.finishOrder(ana)
    await vi.waitFor(() => expect(checkout.ordering).toBeDefined())
    await checkout.getResumeOrder(ana.idClient, null, false, 'opcoes-pagamento', true, false, '01310100')
    const [reply] = await inTime(finished)
    expect(reply).toMatchObject({ response: true })
  })

  test('an earlier order of the same things isn’t taken for it', async () => {
    await inTime((await readyToOrder(drill)).finishOrder(ana))
    const checkout = await readyToOrder(drill)
    sandbox.drop('checkout.sandbox')
    const finished = checkout.finishOrder(ana)
    setTimeout(() => sandbox.heal(), 20_000)
    const [, order] = await inTime(finished)
    expect([order?.returnOrder, placed()]).toEqual(['erro', 1])
  })

  test('nor one from another phone: where nobody can tell them apart the customer is asked to look', async () => {
    await inTime((await readyToOrder(drill)).finishOrder(ana))
    localStorage.clear()
    sandbox.drop(list)
    const checkout = await readyToOrder(drill)
    sandbox.drop(send)
    const finished = checkout.finishOrder(ana)
    setTimeout(() => sandbox.heal(), 20_000)
    expect((await inTime(finished))[1]?.returnOrder).toBe('confirmando')
    const told = vi.spyOn(OurSnackbar, 'snackBarOf')
    expect(await inTime(checkout.confirmPendingOrder())).toBe('absent')
    expect(told).toHaveBeenCalledWith(true, expect.stringContaining('Confira em Meus Pedidos'))
    expect([placed(), checkout.totalQuantity]).toEqual([1, 1])
  })

  test.each([0, 100, 10_000])('in two tabs, the second tap %i ms after the first', async gap => {
    const checkout = await readyToOrder(drill)
    const other = new CheckoutController()
    await other.recoverCart(Data.deviceToken, ana)
    await loadReview(other)
    sandbox.delay(send, 5000)
    const first = checkout.finishOrder(ana)
    const second = new Promise(resolve => setTimeout(resolve, gap)).then(() => other.finishOrder(ana))
    const [[, one], [, two]] = await inTime(Promise.all([first, second]))
    expect(placed()).toBe(1)
    expect([one, two]).toMatchObject([{ returnOrder: 'sucesso' }, { returnOrder: 'sucesso', orderId: one!.orderId }])

    // and a tab that was left open doesn't order it again after the next purchase
    checkout.reseteAll()
    await inTime((await readyToOrder(hammer)).finishOrder(ana))
    expect([await inTime(other.finishOrder(ana)), placed()]).toEqual([[], 2])
  })
})

describe('while nobody knows whether the order was placed', () => {
  /** The reply is lost, and the order list can't be read either. */
  async function uncertain() {
    const checkout = await readyToOrder(drill)
    await saved(checkout)
    sandbox.lose(send)
    sandbox.drop(list)
    const [reply, order] = await inTime(checkout.finishOrder(ana))
    expect([reply, order?.title]).toEqual([0, 'Estamos confirmando seu pedido'])
    expect(checkout.isConfirmingOrder).toBe(true)
    return checkout
  }

  test('the cart is neither ordered again, nor changed, nor emptied', async () => {
    const checkout = await uncertain()
    await inTime(checkout.finishOrder(ana))
    checkout.reseteAll()
    expect(await inTime(checkout.addProductToCart(line(hammer)))).toBe(false)
    expect([placed(), checkout.totalQuantity]).toEqual([1, 1])
    sandbox.heal()
    expect(await inTime(checkout.confirmPendingOrder())).toBe('placed')
    expect(checkout).toMatchObject({ totalQuantity: 0, checkoutId: null, isConfirmingOrder: false })
  })

  test('a restart doesn’t bring the cart back before the order list was asked', async () => {
    await uncertain()
    const next = afterRestart()
    expect(next.isConfirmingOrder).toBe(true)
    await expect(inTime(next.recoverCart(Data.deviceToken, ana))).rejects.toThrow()
    expect(next.totalQuantity).toBe(0)
    sandbox.heal()
    await inTime(next.recoverCart(Data.deviceToken, ana))
    expect(next).toMatchObject({ totalQuantity: 0, isConfirmingOrder: false })
    expect(placed()).toBe(1)
  })

  test('a restart while the order is under way waits for it', async () => {
    const checkout = await readyToOrder(drill)
    await saved(checkout)
    sandbox.delay(send, 20_000)
    void checkout.finishOrder(ana)
    await vi.waitFor(() => expect(checkout.sentOrder).not.toBeNull())
    const next = afterRestart()
    await inTime(next.recoverCart(Data.deviceToken, ana))
    expect([placed(), next.checkoutId, next.sentOrder?.orderId]).toEqual([1, null, String(orders[0]!.id)])
  })

  test('a restart brings the cart back when the order had never arrived', async () => {
    const checkout = await readyToOrder(washer)
    await saved(checkout)
    sandbox.drop(send)
    sandbox.drop(list)
    await inTime(checkout.finishOrder(ana))
    const next = afterRestart()
    // nor does a new cart take its place
    expect(await inTime(next.addProductToCart(line(hammer)))).toBe(false)
    sandbox.heal()
    expect(await inTime(next.confirmPendingOrder())).toBe('absent')
    expect(next).toMatchObject({ checkoutId: checkout.checkoutId, totalQuantity: 1, isConfirmingOrder: false })
  })
})

test('an ordered cart doesn’t come back, though the phone was switched off before it was emptied', async () => {
  const checkout = await readyToOrder(drill)
  await saved(checkout)
  await inTime(checkout.finishOrder(ana))
  const next = afterRestart()
  await inTime(next.recoverCart(Data.deviceToken, ana))
  expect(next.totalQuantity).toBe(0)
  // nor does a product land in it
  await inTime(checkout.addProductToCart(line(hammer)))
  expect(checkout.cartProducts).toMatchObject([{ idProduct: hammer }])
})

describe('a refused order', () => {
  test.each([
    ['without a payment', (cart: Cart) => Object.assign(cart, { payment: null }), 'Informe a forma de pagamento.'],
    ['with an old price', (cart: Cart) => Object.assign(cart.lines[0]!, { cashPrice: 1 }), 'Alguns produtos irregulares.'],
  ])('%s leaves the cart as it is', async (_, spoil, message) => {
    const checkout = await readyToOrder(drill)
    spoil(findCart(checkout.checkoutId)!)
    const [reply, order] = await inTime(checkout.finishOrder(ana))
    expect(reply).toMatchObject({ response: false, message })
    expect(order).toMatchObject({ returnOrder: 'erro', orderId: '', title: 'Erro ao fechar o pedido' })
    expect([checkout.totalQuantity, placed(), checkout.sentOrder]).toEqual([1, 0, null])
  })

  test('goes through once the cart is brought in line with the shop', async () => {
    const checkout = await readyToOrder(drill, hammer)
    const { lines } = findCart(checkout.checkoutId)!
    lines[0]!.cashPrice -= 5
    lines[1]!.quantity = 5000
    await inTime(checkout.finishOrder(ana))
    sandbox.answer('/carrinho/produto/checkout', 500)
    await expect(inTime(checkout.updateProductsCartFinishOrder(true))).rejects.toThrow()
    expect(checkout.totalQuantity).toBe(2)
    sandbox.heal()
    await inTime(checkout.updateProductsCartFinishOrder(true))
    expect(checkout.cartProducts.map(each => [each.idProduct, each.quantity])).toEqual([
      [drill, 1],
      [hammer, 20],
    ])
    await loadReview(checkout)
    await checkout.setPayment()
    const [reply] = await inTime(checkout.finishOrder(ana))
    expect(reply).toMatchObject({ response: true })
  })
})

describe('the partner who led the customer here', () => {
  const daysAgo = (days: number) => `${new Date(Date.now() - days * 24 * 60 * 60 * 1000).toISOString().slice(0, 10)} 23:59:00`

  test.each([
    ['earns on an order within the time agreed', 'OFICINAJA', 3, {}, true],
    ['not on a later one', 'OFICINAJA', 9, {}, false],
    ['without an agreement has a week', 'OUTRO', 3, {}, true],
    ['not when it is the customer', 'OFICINAJA', 0, { affiliatePartnerId: 'OFICINAJA' }, false],
    ['whose time can’t be asked has a week', 'OFICINAJA', 3, {}, true, () => sandbox.drop('/parceiro/')],
  ])('%s', async (_, code, days, known, earns, fail?: () => void) => {
    const checkout = await readyToOrder(drill)
    checkout.partnerLink = [code, daysAgo(days)]
    fail?.()
    await inTime(checkout.finishOrder({ ...ana, ...known }))
    expect([placed(), orders[0]!.partner]).toEqual([1, earns ? code : undefined])
  })
})

test('buying again takes the place of the cart only when there is a new one', async () => {
  await inTime((await readyToOrder(drill, hammer)).finishOrder(ana))
  const { id } = orders[0]!
  const checkout = await readyToOrder(drill)
  expect(await checkout.remakeOrder(String(id), '1003')).toBe(false)
  sandbox.drop('/pedido/refazerpedido')
  expect(await checkout.remakeOrder(String(id), String(ana.idClient))).toBe(false)
  sandbox.heal()
  expect(checkout.totalQuantity).toBe(1)
  expect(await checkout.remakeOrder(String(id), String(ana.idClient))).toBe(true)
  expect(checkout.cartProducts.map(each => each.idProduct)).toEqual([drill, hammer])
})
