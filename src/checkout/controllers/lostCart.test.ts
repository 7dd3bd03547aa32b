/*
 * Checks when adding a product makes the app give up its cart for a new one, and when the cart
 * must stay. `beforeEach` puts two drills and a washer into a cart and keeps its id in
 * `oldCartId`. The tests then change how the sandbox answers, mostly through `answerForOldCart`,
 * add something, and compare the cart's id, its lines in the app and on the service, and the
 * collected `notices`. Because answers are chosen by the cart's id, a new cart can work as usual
 * while the old one is refused.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { findProduct } from '#sandbox/catalogue'
import { findCart } from '#sandbox/checkout/carts'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import {
  advanceClockUntilDone,
  ana,
  changeProduct,
  drill,
  grinder,
  hammer,
  line,
  listEntry,
  signInAna,
  signOut,
  washer,
} from './fixtures'
import { getResumeOrder } from './operations/resume'

const cartChangedNotice = 'Seu carrinho mudou. Confira os produtos antes de finalizar a compra.'
const discountNotice = 'O desconto foi retirado. Aplique-o de novo no pagamento.'

let checkout: CheckoutController
let oldCartId: number
let notices: string[]

beforeEach(async () => {
  localStorage.clear()
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
  checkout = scope.checkoutController = new CheckoutController()
  await checkout.addProductToCart(line(drill, 2))
  await checkout.addProductToCart(line(washer))
  oldCartId = checkout.checkoutId!
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/**
 * Taken when the file is loaded, before a test replaces `sandbox.fetch`. If a mock passed requests
 * on to `sandbox.fetch` instead, it would call itself without end.
 */
const { fetch: fetchAsUsual } = sandbox

type Respond = (request: Request, body: string) => [status: number, body: unknown] | undefined

/**
 * Answers all requests about the old cart with `respond`, and those about other carts with `respondForOthers`. If these return
 * undefined, `fetchOthers` answers, by default as usual.
 */
function answerForOldCart(respond: Respond, respondForOthers: Respond = () => undefined, fetchOthers = fetchAsUsual) {
  // A second call replaces the answers set by the first, so a test can override what the
  // `beforeEach` of its group has set.
  vi.spyOn(sandbox, 'fetch').mockImplementation(async request => {
    // A body can be read only once. The clone is read here, so that the request itself can still
    // go on to `fetchOthers`.
    const requestBody = await request.clone().text()
    const isForOldCart = (request.url + requestBody).includes(String(oldCartId))
    const answer = isForOldCart ? respond(request, requestBody) : respondForOthers(request, requestBody)
    if (!answer) return fetchOthers(request)
    const [status, body] = answer
    // Text goes out as it is, so '' gives an answer that can't be parsed as JSON; `JSON.stringify`
    // would turn it into a valid empty string.
    return new Response(typeof body === 'string' ? body : JSON.stringify(body), { status })
  })
}

const isReading = ({ url }: Request) => url.includes('/carrinho/produto/checkout')
/**
 * Reading the cart still works, so the app can see the products, quantities and warranties of a
 * cart that it can no longer change.
 */
const refuseChanges =
  (message: string): Respond =>
  request =>
    isReading(request) ? undefined : [400, { results: { response: false, message } }]

/**
 * `endsWith` matters: the address for reading goes on with `/checkout` and must not count as a
 * change.
 */
const isChange = ({ url }: Request) => url.endsWith('/carrinho/produto')

/** Refuses changes after which a cart would have more than two products or three units. */
const refuseIfFull: Respond = (request, body) => {
  if (!isChange(request)) return undefined
  const { checkoutId, idSku, quantity } = JSON.parse(body)
  // `quantity` is the product's new total and not an increase, so its present line is left out of
  // the sum. With two drills and a washer in the cart, a hammer meets two other products and is
  // refused; a second washer gives 2 + 2 = 4 units and is refused too.
  const otherLines = findCart(checkoutId)!.lines.filter(({ product }) => product.code !== idSku)
  const units = otherLines.reduce((sum, cartLine) => sum + cartLine.quantity, quantity)
  const isFull = otherLines.length >= 2 || units > 3
  return isFull ? [400, { results: { response: false, message: 'O carrinho está cheio' } }] : undefined
}

const linesOnServer = () =>
  Object.fromEntries(findCart(checkout.checkoutId)!.lines.map(({ product, quantity }) => [product.code, quantity]))
const linesInApp = () => Object.fromEntries(checkout.cartProducts.map(({ idProduct, quantity }) => [idProduct, quantity]))
const loadCart = () => getResumeOrder(checkout, { clientId: 0, screen: 'carrinho', calculatesShipping: false, zipCode: '' })

const refusal = { response: false, message: 'Carrinho não encontrado' }
const answersOfLostCart: [string, number, unknown][] = [
  ['a refusal', 400, { results: refusal }],
  ['a refusal without results', 422, { message: 'Carrinho não encontrado' }],
  ['an error', 500, { message: 'Carrinho não encontrado' }],
  ['404 without JSON', 404, ''],
  ['a refusal with the status of a success', 200, { results: refusal }],
  ['no results', 200, { results: null }],
]

describe.each(answersOfLostCart)('if the service answers for a lost cart with %s', (_, status, body) => {
  // Reading and changing get the same answer here. The service thus can't show what was in the
  // cart, and the products for the new one have to come from the phone.
  beforeEach(() => answerForOldCart(() => [status, body]))

  // The number given to `addProductToCart` is the new total: `line(drill, 3)` ends at 3, not at 5.
  // A list entry with one drill leaves the two that are there. The calls are wrapped in functions
  // because `checkout` isn't set yet when the table is built.
  test.each<[string, () => Promise<boolean>, object]>([
    ['a new product', () => checkout.addProductToCart(line(hammer)), { [drill]: 2, [washer]: 1, [hammer]: 1 }],
    ['one more unit', () => checkout.addProductToCart(line(drill, 3)), { [drill]: 3, [washer]: 1 }],
    [
      'a favourite list',
      () => checkout.addListProductsToCart(null, [listEntry(drill), listEntry(hammer)]),
      { [drill]: 2, [washer]: 1, [hammer]: 1 },
    ],
    [
      'a product after a restart',
      () => {
        checkout = scope.checkoutController = new CheckoutController()
        return checkout.addProductToCart(line(hammer))
      },
      { [drill]: 2, [washer]: 1, [hammer]: 1 },
    ],
  ])('%s goes into a new cart, with the products that the phone knows', async (_, add, lines) => {
    expect(await add()).toBe(true)
    expect(checkout.checkoutId).not.toBe(oldCartId)
    expect([linesOnServer(), linesInApp()]).toEqual([lines, lines])
    expect(notices).toContain(cartChangedNotice)
    expect(await loadCart()).toBeDefined()
  })

  test('loading it fails, and its products stay', async () => {
    await expect(loadCart()).rejects.toThrow()
    expect([checkout.checkoutId, linesInApp()]).toEqual([oldCartId, { [drill]: 2, [washer]: 1 }])
  })
})

test('if the service shows a lost cart without products, the next one goes into a new cart', async () => {
  answerForOldCart(() => [200, { results: { entregas: [] } }])
  expect(await checkout.addProductToCart(line(drill, 3))).toBe(true)
  const lines = { [drill]: 3, [washer]: 1 }
  expect([linesOnServer(), linesInApp()]).toEqual([lines, lines])
  expect(notices).toEqual([cartChangedNotice])
})

test('if a gateway lets only five requests a second pass, a lost cart is replaced all the same', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
  let recentRequests: number[] = []
  const limitRequests: Respond = () => {
    // Times older than a second drop out, and refused requests aren't recorded. After five
    // requests at 0 ms, one at 500 ms gets 429, and one at 1000 ms passes. The old cart and the
    // new one share this list, so copying the products uses up the same allowance as the failed
    // attempts.
    recentRequests = recentRequests.filter(time => time > Date.now() - 1000)
    const isTooFast = recentRequests.length >= 5
    if (!isTooFast) recentRequests.push(Date.now())
    return isTooFast ? [429, ''] : undefined
  }
  answerForOldCart((...request) => limitRequests(...request) ?? [400, { results: refusal }], limitRequests)
  expect(await advanceClockUntilDone(checkout.addProductToCart(line(hammer)))).toBe(true)
  expect(linesOnServer()).toEqual({ [drill]: 2, [washer]: 1, [hammer]: 1 })
})

describe('a cart that was ordered on the store’s site', () => {
  beforeEach(() => answerForOldCart(refuseChanges('Pedido já finalizado')))

  test('is replaced, and its products come along as they were', async () => {
    const [warranty] = findProduct(drill)!.warranties
    // This changes the cart behind the app's back: the app still knows two drills without a
    // warranty. The new cart must get four with the warranty, so the copy has to follow the
    // service's lines and not the phone's.
    Object.assign(findCart(oldCartId)!.lines[0]!, { quantity: 4, warrantyId: warranty!.id })
    expect(await checkout.addListProductsToCart(null, [listEntry(drill), listEntry(hammer)])).toBe(true)
    expect(linesOnServer()).toEqual({ [drill]: 4, [washer]: 1, [hammer]: 1 })
    expect(checkout.cartProducts.find(({ idProduct }) => idProduct === drill)!.idWarranty).toBe(warranty!.id)
    expect(notices).toEqual([cartChangedNotice])
  })

  test.each([
    ['its order has taken most of the stock', { stock: 1 }, 1],
    ['a warranty has ended', { warranties: [] }, 3],
  ])('is replaced even if %s', async (_, change, quantity) => {
    // The id must be read before `changeProduct` empties the warranties. The old cart holds three
    // drills: with a stock of 1 one of them comes along, and without the warranty all three do.
    const warrantyId = findProduct(drill)!.warranties[0]!.id
    Object.assign(findCart(oldCartId)!.lines[0]!, { quantity: 3, warrantyId })
    changeProduct(drill, change)
    expect(await checkout.addProductToCart(line(hammer))).toBe(true)
    expect(linesOnServer()).toEqual({ [drill]: quantity, [washer]: 1, [hammer]: 1 })
  })

  test.each<[string, number, unknown]>([
    ['404', 404, { message: 'Produto não encontrado' }],
    ['an error', 500, { message: 'Erro interno' }],
    ['no results', 200, { results: null }],
  ])('is replaced even if the service answers with %s for a product that is no longer sold', async (_, status, answer) => {
    // These answers concern the new cart and just the washer. One product that can't be copied is
    // left out, even after an error 500, and doesn't stop the replacement.
    const respondForWasher: Respond = (_, body) => (body.includes(`"idSku":${washer}`) ? [status, answer] : undefined)
    answerForOldCart(refuseChanges('Pedido já finalizado'), respondForWasher)
    expect(await checkout.addProductToCart(line(hammer))).toBe(true)
    expect(linesOnServer()).toEqual({ [drill]: 2, [hammer]: 1 })
  })

  test.each<[string, Respond]>([
    ['refuses changes', refuseChanges('Pedido já finalizado')],
    ['answers without a yes or a no, and shows no products', () => [200, { results: null }]],
  ])('is replaced if it %s, even if it was full, so that one of its products can’t come along', async (_, respond) => {
    answerForOldCart(respond, refuseIfFull)
    expect(await checkout.addProductToCart(line(hammer))).toBe(true)
    // The new cart has room for two products and three units. Two drills and the hammer fill it,
    // so the washer stays behind: the product that the customer is adding goes before one from the
    // old cart.
    expect(linesOnServer()).toEqual({ [drill]: 2, [hammer]: 1 })
    expect(notices).toEqual([cartChangedNotice])
  })

  test.each([
    ['an empty record', {}],
    ['only a text', { results: { message: 'Pedido já finalizado' } }],
    ['no results', { results: null }],
  ])(
    'is replaced if it still shows its products, but answers changes with %s, and its order has taken most of the stock',
    async (_, body) => {
      // A status 200 without a yes or a no doesn't tell whether the hammer got in. Reading still
      // works, and there the hammer is missing.
      answerForOldCart(request => (isReading(request) ? undefined : [200, body]))
      changeProduct(drill, { stock: 1 })
      expect(await checkout.addProductToCart(line(hammer))).toBe(true)
      expect(linesOnServer()).toEqual({ [drill]: 1, [washer]: 1, [hammer]: 1 })
    },
  )

  test('stays if the service begins to fail while the products are copied', async () => {
    let isFailing = false
    answerForOldCart(refuseChanges('Pedido já finalizado'), (_, body) => {
      // Once the washer has been asked for, all further requests with a product fail, and not just
      // the one for the washer. The new cart can't be completed then, so the app must keep the old
      // one with its products.
      isFailing ||= body.includes(`"idSku":${washer}`)
      const isAdding = body.includes('idSku')
      return isFailing && isAdding ? [500, ''] : undefined
    })
    expect(await checkout.addProductToCart(line(hammer))).toBe(false)
    expect([checkout.checkoutId, linesInApp()]).toEqual([oldCartId, { [drill]: 2, [washer]: 1 }])
  })

  test('loses its discount during a sign-out, and the customer is told when they are back', async () => {
    signInAna()
    checkout = scope.checkoutController = new CheckoutController()
    await checkout.recoverCart(ana)
    await vi.waitFor(() => expect(checkout.areLinesConfirmed).toBe(true))
    checkout.cart = { ...checkout.cart, hasDiscount: true }
    const release = sandbox.hold('/carrinho/produto')
    answerForOldCart(refuseChanges('Pedido já finalizado'), (_, body) => {
      // The sign-out happens at the moment when the hammer is requested for the new cart, in the
      // middle of the replacement. The request then goes on, but its answer is held until
      // `release()`.
      if (body.includes(`"idSku":${hammer}`)) signOut()
      return undefined
    })
    const isAdded = checkout.addProductToCart(line(hammer))
    // The cart keeps a note of the customer who lost the discount, because nobody is signed in who
    // could be told now. The notice comes when Ana is back.
    await vi.waitFor(() => expect(checkout.cart.customerWithLostDiscount).toBeDefined())
    await release()
    expect(await isAdded).toBe(true)
    expect(notices.join()).not.toContain(discountNotice)
    scope.userController.user = ana
    scope.userController.notifyListeners()
    await vi.waitFor(() => expect(notices.join()).toContain(discountNotice))
  })

  test('loses its discount, and the customer is told', async () => {
    checkout.cart = { ...checkout.cart, hasDiscount: true }
    expect(await checkout.addProductToCart(line(hammer))).toBe(true)
    expect(notices.join()).toContain(discountNotice)
    expect(checkout.cart.hasDiscount).toBe(false)
  })

  test('stays while an order is pending', async () => {
    // This promise never settles, so the order is pending during the whole test. The refusal may
    // then come from this very order, and its products mustn't move to a new cart.
    checkout.orderInProgress = new Promise(() => {})
    expect(await checkout.addProductToCart(line(hammer))).toBe(false)
    expect(checkout.checkoutId).toBe(oldCartId)
  })
})

describe('a good cart stays', () => {
  afterEach(() => {
    // These checks hold for all tests of this group, so a test itself states just what is
    // particular to it.
    expect([checkout.checkoutId, linesInApp()]).toEqual([oldCartId, { [drill]: 2, [washer]: 1 }])
    expect(linesOnServer()).toEqual({ [drill]: 2, [washer]: 1 })
    expect(notices).toEqual([])
  })

  test('if the store doesn’t sell the product in this quantity', async () => {
    expect(await checkout.addProductToCart(line(hammer, 100_000))).toBe(false)
    expect(await checkout.addProductToCart(line(drill, 100_000))).toBe(false)
    expect(checkout.refusalMessage).toBe('Quantidade indisponível em estoque.')
  })

  test.each([
    ['another product', hammer, 1],
    ['one more unit', washer, 2],
  ])('if it is too full for %s', async (_, product, quantity) => {
    answerForOldCart(refuseIfFull, refuseIfFull)
    expect(await checkout.addProductToCart(line(product, quantity))).toBe(false)
    expect(checkout.refusalMessage).toBe('O carrinho está cheio')
  })

  test('if it is full, and the stock no longer covers one of its products', async () => {
    // A new cart would get one drill instead of two, and it has the same limit. Giving up the old
    // one would cost a unit and make no room.
    changeProduct(drill, { stock: 1 })
    answerForOldCart(refuseIfFull, refuseIfFull)
    expect(await checkout.addProductToCart(line(hammer))).toBe(false)
  })

  test.each([404, 500])('if the whole service answers %i', async status => {
    sandbox.answer('https://checkout.sandbox/', status, { message: 'no Route matched with those values' })
    expect(await checkout.addProductToCart(line(hammer))).toBe(false)
    sandbox.heal()
  })

  test('if it can’t be read for some seconds after a start', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    answerForOldCart(request => (isReading(request) ? [400, { message: 'Tente mais tarde' }] : undefined))
    checkout = scope.checkoutController = new CheckoutController()
    await advanceClockUntilDone(checkout.recoverCart(undefined))
    await expect(loadCart()).rejects.toThrow('Tente mais tarde')
    // The reads go on failing for five more seconds of the fake clock. Then the mock is removed,
    // and twenty seconds leave room for further attempts; the old cart must outlast both phases.
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 5000)))
    vi.mocked(sandbox.fetch).mockRestore()
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 20_000)))
    await loadCart()
  })
})

test('after a single error, a good cart gets one unit more than it has by now', async () => {
  findCart(oldCartId)!.lines[0]!.quantity = 4 // added elsewhere
  let hasFailed = false
  answerForOldCart(request => {
    if (hasFailed || !isChange(request)) return undefined
    hasFailed = true
    return [500, '']
  })
  // The quantity is worked out from the lines that the app passes in, so a retry can use fresh
  // ones: 4 + 1 = 5. A fixed 2 + 1 = 3 from the app's first lines would take away a unit that was
  // added elsewhere.
  const addDrill = (lines: CartProductModel[]) => line(drill, lines[0]!.quantity + 1)
  expect(await checkout.addProductToCart(addDrill)).toBe(true)
  expect([checkout.checkoutId, linesOnServer(), notices]).toEqual([oldCartId, { [drill]: 5, [washer]: 1 }, []])
})

describe.each([
  ['201', 201, '{}'],
  ['204', 204, null],
  ['an empty record', 200, '{}'],
  ['data that differs each time', 200, '{"carrinho":"#"}'],
])('if the service confirms all changes with %s', (_, status, body) => {
  let answers = 0
  const confirmQuietly = async (request: Request) => {
    const answer = await fetchAsUsual(request)
    // The change has really been carried out by now, and just the content of the answer is
    // replaced. Refusals keep their status and message.
    const isConfirmed = answer.ok && (isChange(request) || request.url.endsWith('/listas/carrinho'))
    // A 204 can't be built with a body, so null has to stay null. In the last row '#' becomes 'x',
    // then 'xx' and so on, so that no two answers are alike.
    return isConfirmed ? new Response(body?.replace('#', 'x'.repeat(++answers)) ?? null, { status }) : answer
  }

  test.each<[string, () => Promise<boolean>, object]>([
    ['a new product', () => checkout.addProductToCart(line(hammer)), { [drill]: 2, [washer]: 1, [hammer]: 1 }],
    ['one more unit', () => checkout.addProductToCart(line(drill, 3)), { [drill]: 3, [washer]: 1 }],
    [
      'a favourite list with a product that is sold out',
      () => checkout.addListProductsToCart(null, [listEntry(grinder), listEntry(hammer)]),
      { [drill]: 2, [washer]: 1, [hammer]: 1 },
    ],
  ])('the cart gets %s', async (_, add, lines) => {
    vi.spyOn(sandbox, 'fetch').mockImplementation(confirmQuietly)
    expect(await add()).toBe(true)
    expect([checkout.checkoutId, linesOnServer(), linesInApp(), notices]).toEqual([oldCartId, lines, lines, []])
  })

  test('a full cart stays', async () => {
    answerForOldCart(refuseIfFull, refuseIfFull, confirmQuietly)
    expect(await checkout.addProductToCart(line(hammer))).toBe(false)
    expect([checkout.checkoutId, linesOnServer()]).toEqual([oldCartId, { [drill]: 2, [washer]: 1 }])
  })

  test('a lost cart is replaced', async () => {
    // `undefined` keeps the default for other carts, so the changes to the new cart reach
    // `confirmQuietly` and are confirmed without a clear yes as well.
    answerForOldCart(() => [400, { results: refusal }], undefined, confirmQuietly)
    expect(await checkout.addProductToCart(line(hammer))).toBe(true)
    expect(linesOnServer()).toEqual({ [drill]: 2, [washer]: 1, [hammer]: 1 })
  })
})

test('if all requests fail slowly, the customer waits for two of them and not for three', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
  vi.spyOn(sandbox, 'fetch').mockImplementation(async () => {
    await new Promise(resolve => setTimeout(resolve, 4000))
    return new Response('', { status: 500 })
  })
  const start = Date.now()
  expect(await advanceClockUntilDone(checkout.addProductToCart(line(hammer)))).toBe(false)
  // Two requests in a row take 8 seconds and three would take 12. The clock moves in steps of 500
  // ms, so the limit of 9 leaves room for one step too many. `Date` is faked too, otherwise this
  // difference would measure real time.
  expect(Date.now() - start).toBeLessThan(9000)
})
