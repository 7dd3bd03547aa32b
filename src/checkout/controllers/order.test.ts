import { afterEach, beforeEach, describe, expect, type MockInstance, onTestFinished, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { savedCartId, sentOrder } from '#/checkout/repository/phoneCart'
import { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { durableStorage } from '#/platform/durableStorage'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { getAddress } from '#/user/controllers/customerLoaders'
import { setAddress } from '#/user/repository/addresses'
import { type Cart, findCart, putLine } from '#sandbox/checkout/carts'
import { orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import {
  advanceClockUntilDone,
  ana,
  changeProduct,
  createCheckoutWithDelivery,
  createCheckoutWithPayment,
  drill,
  hammer,
  line,
  loadScreen,
  openPages,
  signInAna,
  washer,
} from './fixtures'
import type { PurchaseStep } from './operations/deliveryChoice'
import { removeCoupon, removeDiscounts, setCoupon } from './operations/discounts'
import { finishOrder } from './operations/order'
import { updateProductsCartFinishOrder } from './operations/pastOrder'
import { setPayment } from './operations/payment'
import { resolvePendingOrder } from './operations/pendingOrder'
import { restoreChosenOrder } from './operations/resume'
import { captureShownOrder } from './operations/shownOrder'

const send = '/pedido/gravar'
const list = '/pedido/listar'

let before: number
const placed = () => orders.length - before

beforeEach(() => {
  localStorage.clear()
  signInAna()
  before = orders.length
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const saved = (checkout: CheckoutController) => vi.waitFor(() => expect(savedCartId.get()).toBe(checkout.checkoutId))
const texts = (told: MockInstance<typeof OurSnackbar.snackBarOf>) => told.mock.calls.map(([, text]) => text)
const afterRestart = () => new CheckoutController()
const loadReview = (checkout: CheckoutController) => loadScreen(checkout, 'resumeOrder')

describe('one order for one purchase', () => {
  test('also on a double tap, and when it is sent again later', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    const told = vi.spyOn(InsiderEvents, 'itemPurchased')
    sandbox.delay(send, 8000)
    const [first, second] = await advanceClockUntilDone(Promise.all([finishOrder(checkout, ana), finishOrder(checkout, ana)]))
    const [, third] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(placed()).toBe(1)
    const orderId = String(orders[0]!.id)
    expect([first[1], second[1], third]).toMatchObject([{ orderId }, { orderId }, { orderId, returnOrder: 'sucesso' }])
    expect(told).toHaveBeenCalledTimes(1)
  })

  test('when the reply is lost: the order list has it', async () => {
    const checkout = await createCheckoutWithPayment(drill, hammer)
    sandbox.lose(send)
    const [reply, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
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
  ])('when %s: the customer may buy again, and then it is one', async (_, fail) => {
    const checkout = await createCheckoutWithPayment(drill)
    fail()
    const [reply, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect([reply, order?.returnOrder, placed(), checkout.totalQuantity]).toEqual([0, 'confirmando', 0, 1])
    expect(await advanceClockUntilDone(resolvePendingOrder(checkout))).toBe('absent')
    sandbox.heal()
    await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(placed()).toBe(1)
  })

  function cutAndSetClock(jump: number) {
    sandbox.drop(send)
    setTimeout(() => vi.setSystemTime(Date.now() + jump), 5000)
  }

  test.each([
    ['the line was cut', () => sandbox.drop(send)],
    ['the service failed', () => sandbox.answer(send, 500)],
    ['somebody else gave up', () => sandbox.answer(send, 524)],
    ['something unreadable came', () => sandbox.answer(send, 200, '<html>')],
    ['the line was cut, and the phone’s clock was set back', () => cutAndSetClock(-30_000)],
    ['the line was cut, and the clock was set forward', () => cutAndSetClock(60 * 60_000)],
  ])('when the order is placed long after %s', async (_, fail) => {
    const checkout = await createCheckoutWithPayment(drill)
    fail()
    setTimeout(() => CheckoutRepository.saveOrder({ checkoutId: checkout.checkoutId! } as never), 15_000)
    const finished = finishOrder(checkout, ana)
    setTimeout(() => sandbox.heal(), 10_000)
    await advanceClockUntilDone(finished)
    expect(placed()).toBe(1)
    expect(checkout.sentOrder?.orderId).toBe(String(orders[0]!.id))
  })

  test('when the reply says neither yes nor no', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    const { fetch } = globalThis
    vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
      const answer = await fetch(address, init)
      return String(address).includes(send) ? Response.json({ results: {} }) : answer
    })
    const [, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(order).toMatchObject({ returnOrder: 'sucesso', orderId: String(orders[0]!.id) })
    expect(placed()).toBe(1)
  })

  test.each([
    ['placed', undefined, 'placed', 0],
    ['refused', { payment: null }, undefined, 1],
  ])('a look at the cart meanwhile waits for the answer: %s', async (_, spoiled, outcome, left) => {
    const checkout = await createCheckoutWithPayment(drill)
    Object.assign(findCart(checkout.checkoutId)!, spoiled)
    sandbox.delay(send, 8000)
    void finishOrder(checkout, ana)
    await vi.waitFor(() => expect(checkout.sentOrder).not.toBeNull())
    expect(await advanceClockUntilDone(resolvePendingOrder(checkout))).toBe(outcome)
    expect([placed(), checkout.totalQuantity]).toEqual([1 - left, left])
  })

  test('with its payment, though the customer goes back a step meanwhile', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    sandbox.delay(list, 3000)
    const finished = finishOrder(checkout, ana)
    await vi.waitFor(() => expect(checkout.orderInProgress).toBeDefined())
    await loadScreen(checkout, 'opcoes-pagamento')
    const [reply] = await advanceClockUntilDone(finished)
    expect(reply).toMatchObject({ response: true })
  })

  test('an earlier order of the same things isn’t taken for it', async () => {
    await advanceClockUntilDone(finishOrder(await createCheckoutWithPayment(drill), ana))
    const checkout = await createCheckoutWithPayment(drill)
    sandbox.drop('checkout.sandbox')
    const finished = finishOrder(checkout, ana)
    setTimeout(() => sandbox.heal(), 20_000)
    await advanceClockUntilDone(finished)
    expect([await advanceClockUntilDone(resolvePendingOrder(checkout)), placed()]).toEqual(['absent', 1])
  })

  test('nor one from another phone: where nobody can tell them apart the customer is asked to look', async () => {
    await advanceClockUntilDone(finishOrder(await createCheckoutWithPayment(drill), ana))
    localStorage.clear()
    sandbox.drop(list)
    const checkout = await createCheckoutWithPayment(drill)
    sandbox.drop(send)
    const finished = finishOrder(checkout, ana)
    setTimeout(() => sandbox.heal(), 20_000)
    expect((await advanceClockUntilDone(finished))[1]?.returnOrder).toBe('confirmando')
    const told = vi.spyOn(OurSnackbar, 'snackBarOf')
    expect(await advanceClockUntilDone(resolvePendingOrder(checkout))).toBe('absent')
    expect(texts(told)).toContainEqual(expect.stringContaining('Confira em Meus Pedidos'))
    expect([placed(), checkout.totalQuantity]).toEqual([1, 1])
  })
})

describe('an order is what its customer has seen', () => {
  /** A message leads to the cart, and the customer comes back from there. */
  async function tryElsewhere(checkout: CheckoutController) {
    await loadScreen(checkout, 'carrinho', { zipCode: '69010060' })
    restoreChosenOrder(checkout)
  }

  /** The coupon has changed no total. */
  function tryFreight(checkout: CheckoutController) {
    checkout.hasVoucherOrCoupon = true
    return removeDiscounts(checkout)
  }

  async function losePayment(checkout: CheckoutController) {
    sandbox.lose('/pagamento?')
    await setPayment(checkout, 'B')
    sandbox.heal()
  }

  const [home, office] = findCustomer(ana.idClient)!.addresses
  const moveToOffice = () => {
    onTestFinished(async () => {
      await setAddress(home!.id, ana.idClient)
      await getAddress()
    })
    return setAddress(office!.id, ana.idClient)
  }

  /** The review shows its totals, and a message may have led from there to other pages. */
  async function atReview() {
    const checkout = openPages(await createCheckoutWithPayment(drill), 'Paymentpage', 'OrderSummaryPage')
    await loadReview(checkout)
    return { checkout, shown: captureShownOrder(checkout) }
  }

  test.each<[string, (checkout: CheckoutController) => unknown, PurchaseStep | undefined]>([
    ['nothing', () => undefined, undefined],
    ['another payment', checkout => setPayment(checkout, 'B'), 'payment'],
    ['another payment, without an answer', losePayment, 'payment'],
    ['the same payment once more', checkout => setPayment(checkout, 'PX'), 'payment'],
    ['a look at the cart', checkout => loadScreen(checkout, 'carrinho'), undefined],
    ['the delivery step, which takes the payment off', checkout => loadScreen(checkout, 'opcoes-entrega'), 'payment'],
    ['a coupon', checkout => setCoupon(checkout, 'TORVALE10'), 'payment'],
    [
      'a coupon that was taken off again',
      checkout => setCoupon(checkout, 'TORVALE10').then(() => removeCoupon(checkout)),
      'payment',
    ],
    ['"Simule o Frete", which removes a coupon', tryFreight, 'payment'],
    ['more of it', checkout => checkout.addProductToCart(line(drill, 2)), 'cart'],
    ['nothing, but the freight costs more', () => changeProduct(drill, { weight: 12 }), 'payment'],
    ['another address', moveToOffice, 'delivery'],
    ['nothing, but it would come a week later', () => vi.setSystemTime(Date.now() + 7 * 24 * 60 * 60_000), 'delivery'],
    ['a delivery that was only tried out', tryElsewhere, undefined],
  ])('since the review was shown: %s', async (_, change, step) => {
    const { checkout, shown } = await atReview()
    await change(checkout)
    const [first] = await advanceClockUntilDone(finishOrder(checkout, ana, shown))
    expect([placed(), first]).toEqual(step ? [0, step] : [1, expect.objectContaining({ response: true })])
    if (!step) expect(orders[0]).toMatchObject({ zipCode: '01310100', total: checkout.paymentTotalValue })
  })

  test('without a payment nothing is sent, though the service may hold one', async () => {
    expect(await advanceClockUntilDone(finishOrder(await createCheckoutWithDelivery(drill), ana))).toEqual(['payment'])
  })

  test.each([
    ['what the phone knows is enough', () => undefined, 1],
    ['the phone knows of another payment', (checkout: CheckoutController) => setPayment(checkout, 'B'), 0],
  ])('a silent service stops nobody: %s', async (_, change, count) => {
    const { checkout, shown } = await atReview()
    await change(checkout)
    for (const place of ['/carrinho/produto/checkout', '/enderecos']) sandbox.delay(place, 60_000)
    const start = Date.now()
    await advanceClockUntilDone(finishOrder(checkout, ana, shown))
    expect(placed()).toBe(count)
    expect(Date.now() - start).toBeLessThan(12_000)
  })

  test('what the store’s site has put into the cart is not ordered, however long the totals take', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    putLine(findCart(checkout.checkoutId)!, hammer, 1, null, null)
    sandbox.delay('/carrinho/produto/checkout', 8000)
    expect([await advanceClockUntilDone(finishOrder(checkout, ana)), placed()]).toEqual([['cart'], 0])
  })

  test('a look at the cart while the order is being prepared puts no other delivery onto it', async () => {
    const { checkout } = await atReview()
    const asked = vi.spyOn(sandbox, 'fetch').mockClear()
    const release = sandbox.hold('/enderecos')
    const ordering = finishOrder(checkout, ana)
    await vi.waitFor(() => expect(asked.mock.calls.some(([{ url }]) => url.includes('/enderecos'))).toBe(true))
    await loadScreen(checkout, 'carrinho', { zipCode: '69010060' })
    await release()
    await advanceClockUntilDone(ordering)
    expect(orders[0]).toMatchObject({ zipCode: '01310100', total: checkout.paymentTotalValue })
  })

  test('without an answer there is no order while another delivery lies on the cart', async () => {
    const { checkout, shown } = await atReview()
    await tryElsewhere(checkout)
    sandbox.drop('/carrinho/produto/checkout')
    await expect(advanceClockUntilDone(finishOrder(checkout, ana, shown))).rejects.toThrow()
    expect(placed()).toBe(0)
    sandbox.heal()
    await advanceClockUntilDone(finishOrder(checkout, ana, shown))
    expect(orders[0]).toMatchObject({ zipCode: '01310100' })
  })

  test('nor does one while the order is noted', async () => {
    const { checkout } = await atReview()
    vi.spyOn(durableStorage, 'whenWritten').mockImplementationOnce(() =>
      loadScreen(checkout, 'carrinho', { zipCode: '69010060' }),
    )
    await advanceClockUntilDone(finishOrder(checkout, ana))
    expect([placed(), orders[0]]).toMatchObject([1, { zipCode: '01310100', total: checkout.paymentTotalValue }])
  })

  test('somebody else is signed in by now', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    const ordering = finishOrder(checkout, ana)
    scope.userController.user = UserModel.fromJson(findCustomer(1003)!.record)
    expect([await advanceClockUntilDone(ordering), placed()]).toEqual([['cart'], 0])
  })
})

describe('while nobody knows whether the order was placed', () => {
  /** The reply is lost, and the order list can't be read either. */
  async function uncertain() {
    const checkout = await createCheckoutWithPayment(drill)
    await saved(checkout)
    sandbox.lose(send)
    sandbox.drop(list)
    const [reply, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect([reply, order?.title]).toEqual([0, 'Estamos confirmando seu pedido'])
    expect(checkout.isConfirmingOrder).toBe(true)
    return checkout
  }

  test('the cart is neither ordered again, nor changed, nor emptied', async () => {
    const checkout = await uncertain()
    await advanceClockUntilDone(finishOrder(checkout, ana))
    checkout.reseteAll()
    expect(await advanceClockUntilDone(checkout.addProductToCart(line(hammer)))).toBe(false)
    expect([placed(), checkout.totalQuantity]).toEqual([1, 1])
    sandbox.heal()
    expect(await advanceClockUntilDone(resolvePendingOrder(checkout))).toBe('placed')
    expect(checkout).toMatchObject({ totalQuantity: 0, checkoutId: null, isConfirmingOrder: false })
  })

  test('a restart doesn’t bring the cart back before the order list was asked', async () => {
    await uncertain()
    const next = afterRestart()
    expect(next.isConfirmingOrder).toBe(true)
    await expect(advanceClockUntilDone(next.recoverCart(ana))).rejects.toThrow()
    expect(next.totalQuantity).toBe(0)
    sandbox.heal()
    await advanceClockUntilDone(next.recoverCart(ana))
    expect(next).toMatchObject({ totalQuantity: 0, isConfirmingOrder: false })
    expect(placed()).toBe(1)
  })

  test('a restart while the order is under way waits for it', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    await saved(checkout)
    sandbox.delay(send, 20_000)
    void finishOrder(checkout, ana)
    await vi.waitFor(() => expect(checkout.sentOrder).not.toBeNull())
    const next = afterRestart()
    await advanceClockUntilDone(next.recoverCart(ana))
    expect([placed(), next.checkoutId, next.sentOrder?.orderId]).toEqual([1, null, String(orders[0]!.id)])
  })

  test('a restart brings the cart back when the order had never arrived', async () => {
    const checkout = await createCheckoutWithPayment(washer)
    await saved(checkout)
    sandbox.drop(send)
    sandbox.drop(list)
    await advanceClockUntilDone(finishOrder(checkout, ana))
    const next = afterRestart()
    // nor does a new cart take its place
    expect(await advanceClockUntilDone(next.addProductToCart(line(hammer)))).toBe(false)
    sandbox.heal()
    expect(await advanceClockUntilDone(resolvePendingOrder(next))).toBe('absent')
    expect(next).toMatchObject({ checkoutId: checkout.checkoutId, totalQuantity: 1, isConfirmingOrder: false })
  })
})

describe('the order is lost, and the order list says that there is none', () => {
  const ways: [way: string, status: number, body?: unknown][] = [
    ['404', 404, { message: 'Nenhum pedido encontrado' }],
    ['204', 204],
    ['{}', 200, {}],
    ['null', 200, { results: null }],
  ]
  const isVague = (status: number) => status !== 200

  async function lose(fail: () => unknown) {
    const checkout = await createCheckoutWithPayment(drill)
    sandbox.drop(send)
    fail()
    expect((await advanceClockUntilDone(finishOrder(checkout, ana)))[1]?.returnOrder).toBe('confirmando')
    const told = vi.spyOn(OurSnackbar, 'snackBarOf')
    return { checkout, told }
  }

  async function isBack({ checkout, told }: Awaited<ReturnType<typeof lose>>, words: string) {
    expect(await advanceClockUntilDone(resolvePendingOrder(checkout))).toBe('absent')
    // it comes minutes after the tap
    expect(told.mock.calls).toEqual([[true, expect.stringContaining(words), { seconds: 10 }]])
    expect(checkout).toMatchObject({ totalQuantity: 1, isConfirmingOrder: false })
  }

  test.each(ways)('%s, as before the first purchase: the cart is back', async (_, status, body) => {
    sandbox.answer(list, status, body)
    await isBack(await lose(() => {}), isVague(status) ? 'Confira em Meus Pedidos' : 'não foi concluído')
  })

  test.each(ways)('%s, though there were some: nobody can tell, but the cart is free after a day', async (_, status, body) => {
    const purchase = await lose(() => sandbox.answer(list, status, body))
    expect(await advanceClockUntilDone(resolvePendingOrder(purchase.checkout))).toBe('unknown')
    expect(purchase.checkout.isConfirmingOrder).toBe(true)
    vi.setSystemTime(Date.now() + 25 * 60 * 60 * 1000)
    await isBack(purchase, 'Confira em Meus Pedidos')
  })

  test('only before it: an old order of the same things isn’t taken for the new one', async () => {
    sandbox.answer(list, 404)
    const purchase = await lose(() => {})
    sandbox.answer(list, 200, { results: [{ codPedido: 5, dataPedido: '2026-01-10T10:00:00' }] })
    await isBack(purchase, 'Confira em Meus Pedidos')
  })
})

test('while an order may still come, its cart is not paid in another way', async () => {
  const checkout = await createCheckoutWithPayment(drill)
  sandbox.drop(send)
  await advanceClockUntilDone(finishOrder(checkout, ana))
  expect(await advanceClockUntilDone(setPayment(checkout, 'B'))).toMatchObject({ response: false })
  expect(findCart(checkout.checkoutId)!.payment).toMatchObject({ type: 'PX' })
})

describe('the customer goes while their order is being confirmed', () => {
  const bruno = UserModel.fromJson(findCustomer(1003)!.record)
  const lines = (checkout: CheckoutController) => checkout.cartProducts.map(each => each.idProduct)

  function signIn(user: UserModel | undefined) {
    scope.userController.user = user
    scope.userController.notifyListeners()
  }

  test.each([
    ['it was placed', () => sandbox.lose(send), 'recebido', [hammer]],
    ['it wasn’t: its products are back', () => sandbox.drop(send), 'não foi concluído', [hammer, washer]],
  ])('the next one buys as if nothing had been; who comes back hears of it: %s', async (_, fail, word, products) => {
    const checkout = await createCheckoutWithPayment(washer)
    const told = vi.spyOn(OurSnackbar, 'snackBarOf')
    fail()
    sandbox.drop(list)
    await advanceClockUntilDone(finishOrder(checkout, ana))
    signIn(undefined)
    signIn(bruno)
    expect(await advanceClockUntilDone(checkout.addProductToCart(line(hammer)))).toBe(true)
    expect([checkout.isConfirmingOrder, lines(checkout), told.mock.calls]).toEqual([false, [hammer], []])
    expect(JSON.stringify({ ...localStorage })).not.toMatch(new RegExp(`${ana.idClient}|${orders[0]!.id}`))

    sandbox.heal()
    signIn(undefined)
    signIn(ana)
    await advanceClockUntilDone(vi.waitFor(() => expect(told).toHaveBeenCalled(), { timeout: 200_000 }))
    await advanceClockUntilDone(checkout.withCartLock(async () => undefined))
    expect(texts(told)).toEqual([expect.stringContaining(word)])
    expect(lines(checkout)).toEqual(products)
  })

  test('who is back at once finds what comes late, though the first search is still going on', async () => {
    const checkout = await createCheckoutWithPayment(washer)
    const told = vi.spyOn(OurSnackbar, 'snackBarOf')
    const { checkoutId } = checkout
    sandbox.answer(send, 504)
    void finishOrder(checkout, ana)
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 3000)))
    sandbox.heal()
    setTimeout(() => CheckoutRepository.saveOrder({ checkoutId } as never), 15_000)
    signIn(undefined)
    signIn(ana)
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 150_000)))
    expect(texts(told)).toEqual([expect.stringContaining(`Pedido ${orders[0]!.id} recebido`)])
    expect([placed(), lines(checkout)]).toEqual([1, []])
  })

  test('before it is sent: it never is, and their products come back with them', async () => {
    const checkout = await createCheckoutWithPayment(washer)
    vi.spyOn(durableStorage, 'whenWritten').mockImplementationOnce(async () => signIn(undefined))
    expect(await advanceClockUntilDone(finishOrder(checkout, ana))).toEqual(['cart'])
    signIn(ana)
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 180_000)))
    expect([placed(), checkout.isConfirmingOrder, lines(checkout)]).toEqual([0, false, [washer]])
  })

  test('nobody waits for its answer', async () => {
    const checkout = await createCheckoutWithPayment(washer)
    sandbox.delay(send, 50_000)
    const ordering = finishOrder(checkout, ana)
    await vi.waitFor(() => expect(checkout.isConfirmingOrder).toBe(true))
    const start = Date.now()
    signIn(bruno)
    expect(await advanceClockUntilDone(checkout.addProductToCart(line(hammer)))).toBe(true)
    expect(Date.now() - start).toBeLessThan(5000)
    await advanceClockUntilDone(ordering)
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 60_000)))
    expect([placed(), sentOrder.get(), lines(checkout)]).toEqual([1, null, [hammer]])
  })
})

test.each([
  ['PX', 'recebido. Acompanhe o pagamento'],
  ['', 'confirmado. Acompanhe em'],
])('a purchase that the phone dropped after its order is told of at the next start, once: paid by "%s"', async (type, words) => {
  const checkout = await createCheckoutWithPayment(drill)
  if (!type) checkout.payment = { ...checkout.payment!, type: 'CP' }
  await saved(checkout)
  await advanceClockUntilDone(finishOrder(checkout, ana))
  const told = vi.spyOn(OurSnackbar, 'snackBarOf')
  for (const _ of [1, 2]) await advanceClockUntilDone(afterRestart().recoverCart(ana))
  expect(texts(told)).toEqual([expect.stringContaining(`Pedido ${orders[0]!.id} ${words}`)])
})

test.each([
  ['the phone was switched off before it was emptied', []],
  ['only the record of an earlier life of this phone has it', ['cart', 'recordedCart']],
])('an ordered cart doesn’t come back, though %s', async (_, lost) => {
  const checkout = await createCheckoutWithPayment(drill)
  await saved(checkout)
  await advanceClockUntilDone(finishOrder(checkout, ana))
  for (const key of lost) localStorage.removeItem(key)
  const next = afterRestart()
  await advanceClockUntilDone(next.recoverCart(ana))
  expect(next.totalQuantity).toBe(0)
  // nor does a product land in it
  await advanceClockUntilDone(checkout.addProductToCart(line(hammer)))
  expect(checkout.cartProducts).toMatchObject([{ idProduct: hammer }])
})

describe('a refused order', () => {
  test.each([
    ['without a payment', (cart: Cart) => Object.assign(cart, { payment: null }), 'Informe a forma de pagamento.'],
    ['with an old price', () => changeProduct(drill, { cashPrice: 1 }), 'Alguns produtos irregulares.'],
  ])('%s leaves the cart as it is', async (_, spoil, message) => {
    const checkout = await createCheckoutWithPayment(drill)
    spoil(findCart(checkout.checkoutId)!)
    const [reply, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(reply).toMatchObject({ response: false, message })
    expect(order).toMatchObject({ returnOrder: 'erro', orderId: '', title: 'Erro ao fechar o pedido' })
    expect([checkout.totalQuantity, placed(), checkout.sentOrder]).toEqual([1, 0, null])
  })

  const message = 'Pedido abaixo do valor mínimo.'
  test.each([
    ['a refusal in words', 400, { message }, 'erro'],
    ['one among the results', 422, { results: { message } }, 'erro'],
    ['words that name an order', 400, { results: { message, value: { codPedido: 77 } } }, 'confirmando'],
    ['an order that was there before', 409, { results: { response: false, message } }, 'confirmando'],
    ['somebody who gave up', 408, { message }, 'confirmando'],
    ['a page', 400, '<html>', 'confirmando'],
  ])('is told at once, and nothing else is one: %s', async (_, status, body, outcome) => {
    const checkout = await createCheckoutWithPayment(drill)
    sandbox.answer(send, status, body)
    const [, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect([order?.returnOrder, checkout.isConfirmingOrder]).toEqual([outcome, outcome !== 'erro'])
  })

  test('goes through once the cart is brought in line with the shop', async () => {
    const checkout = await createCheckoutWithPayment(drill, line(hammer, 3))
    changeProduct(drill, { cashPrice: 200 })
    changeProduct(hammer, { stock: 2 })
    await advanceClockUntilDone(finishOrder(checkout, ana))
    sandbox.answer('/carrinho/produto/checkout', 500)
    await expect(advanceClockUntilDone(updateProductsCartFinishOrder(checkout, true))).rejects.toThrow()
    expect(checkout.totalQuantity).toBe(4)
    sandbox.heal()
    await advanceClockUntilDone(updateProductsCartFinishOrder(checkout, true))
    expect(checkout.cartProducts.map(each => [each.idProduct, each.quantity])).toEqual([
      [drill, 1],
      [hammer, 2],
    ])
    await loadReview(checkout)
    await setPayment(checkout, 'PX')
    const [reply] = await advanceClockUntilDone(finishOrder(checkout, ana))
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
    const checkout = await createCheckoutWithPayment(drill)
    checkout.partnerLink = [code, daysAgo(days)]
    fail?.()
    await advanceClockUntilDone(finishOrder(checkout, { ...ana, ...known }))
    expect([placed(), orders[0]!.partner]).toEqual([1, earns ? code : undefined])
  })
})

test('buying again takes the place of the cart only when there is a new one', async () => {
  await advanceClockUntilDone(finishOrder(await createCheckoutWithPayment(drill, hammer), ana))
  const { id } = orders[0]!
  const checkout = await createCheckoutWithPayment(drill)
  expect(await checkout.remakeOrder(String(id), '1003')).toBe(false)
  sandbox.drop('/pedido/refazerpedido')
  expect(await checkout.remakeOrder(String(id), String(ana.idClient))).toBe(false)
  sandbox.heal()
  expect(checkout.totalQuantity).toBe(1)
  expect(await checkout.remakeOrder(String(id), String(ana.idClient))).toBe(true)
  expect(checkout.cartProducts.map(each => each.idProduct)).toEqual([drill, hammer])

  scope.userController.user = ana
  const asked = vi.spyOn(sandbox, 'fetch').mockClear()
  const release = sandbox.hold('/pedido/refazerpedido')
  const isRemade = checkout.remakeOrder(String(id), String(ana.idClient))
  await vi.waitFor(() => expect(asked).toHaveBeenCalled())
  scope.userController.user = undefined
  await release()
  expect(await isRemade).toBe(false)
})
