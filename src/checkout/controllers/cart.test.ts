/*
 * Runs the checkout's cart against the simulated backend: adding and changing products, recovering
 * a cart after a restart, and linking it to a customer and a partner. Most tests compare the lines
 * in the app with those of the sandbox's cart, because a lost answer or a failing service can make
 * the two differ. A cart is remembered in two places, in localStorage and at a separate saved-cart
 * service, and a new CheckoutController plays the restarted app that has to find it again. Tests
 * about retries use faked timeouts and move the clock forward themselves.
 */
import { afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { getAffiliates } from '#/checkout/repository/affiliates'
import { savedCartId } from '#/checkout/repository/phoneCart'
import { UserController } from '#/user/controllers/UserController'
import { findProduct } from '#sandbox/catalogue'
import { createCart, findCart } from '#sandbox/checkout/carts'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import { advanceClockUntilDone, ana, drill, grinder, hammer, line, listEntry, signInAna, signOut, washer } from './fixtures'
import { incrementProduct, removeProduct } from './operations/lines'
import { updateProductsCartFinishOrder } from './operations/pastOrder'
import { getResumeOrder } from './operations/resume'

/**
 * restartApp replaces this controller in the middle of a test. The helpers below read the variable
 * when they are called, so they look at the current one.
 */
let checkout: CheckoutController

beforeEach(() => {
  localStorage.clear()
  checkout = new CheckoutController()
})
afterEach(() => vi.restoreAllMocks())

function signInAnaDuringTest() {
  // scope is shared by the tests, so the controller from before the sign-in is remembered here and
  // put back when the test ends, whether it passes or not.
  const { userController } = scope
  onTestFinished(() => void Object.assign(scope, { userController }))
  signInAna()
}

const linesInApp = () => checkout.cartProducts.map(line => [line.idProduct, line.quantity])
const linesOnServer = () => findCart(checkout.checkoutId)!.lines.map(({ product, quantity }) => [product.code, quantity])
const loadCart = () => getResumeOrder(checkout, { clientId: 0, screen: 'carrinho', calculatesShipping: false, zipCode: '' })
/**
 * Looks the line up anew at each call, since a change of the cart may replace the loaded order and
 * leave an older item outdated.
 */
const item = (product: number) => checkout.resumeOrderModel!.items.find(({ productId }) => productId === product)!

describe('adding to the cart', () => {
  test('two products that are added at the same time share one new cart', async () => {
    // The delay keeps the creation of the cart open while the second product is added. If both
    // calls created a cart, the server's cart would hold only one of the products.
    sandbox.delay('/carrinho/persistir', 20)
    const added = await Promise.all([checkout.addProductToCart(line(drill)), checkout.addProductToCart(line(hammer, 2))])
    expect(added).toEqual([true, true])
    expect(linesOnServer()).toEqual([
      [drill, 1],
      [hammer, 2],
    ])
    expect(checkout.totalQuantity).toBe(3)
  })

  test('a product that is already in the cart gets the new quantity', async () => {
    await checkout.addProductToCart(line(drill, 2))
    // The quantity is the new total, not an increase: 2 and then 5 gives 5, not 7.
    await checkout.addProductToCart(line(drill, 5))
    expect(linesInApp()).toEqual([[drill, 5]])
    expect(linesOnServer()).toEqual([[drill, 5]])
  })

  test.each([
    ['without a connection to create the cart', () => sandbox.drop('/carrinho/persistir'), drill],
    ['without a connection to add the product', () => sandbox.drop('POST https://checkout.sandbox/carrinho/produto'), drill],
    ['when the service fails', () => sandbox.answer('/carrinho/produto', 500), drill],
    ['when the product is sold out', () => {}, grinder],
  ])('%s it returns false, and the next product can be added', async (_, fail, product) => {
    fail()
    expect(await checkout.addProductToCart(line(product))).toBe(false)
    sandbox.heal()
    // A failed attempt must leave nothing behind, neither a line that was shown early nor a
    // blocked queue; the hammer is then the only product.
    expect(checkout.totalQuantity).toBe(0)
    expect(await checkout.addProductToCart(line(hammer))).toBe(true)
    expect(linesInApp()).toEqual([[hammer, 1]])
  })

  test('a product appears when the cart is loaded, if the answer about adding it was lost', async () => {
    await checkout.addProductToCart(line(drill))
    // The service has added the hammer although the app is told of a failure. The app reports
    // false, and the next load brings the line.
    sandbox.lose('/carrinho/produto')
    expect(await checkout.addProductToCart(line(hammer))).toBe(false)
    sandbox.heal()
    await loadCart()
    expect(linesInApp()).toEqual([
      [drill, 1],
      [hammer, 1],
    ])
  })

  test('if the answer about a list is lost, its products are in the cart all the same, and no quantity gets lower', async () => {
    await checkout.addProductToCart(line(drill, 3))
    sandbox.lose('/favoritos/listas/carrinho')
    // The result is true because the products did arrive. The list asks for one drill, but the
    // cart already has three, and the higher quantity wins.
    expect(await checkout.addListProductsToCart(null, [listEntry(drill), listEntry(hammer)])).toBe(true)
    expect(linesInApp()).toEqual([
      [drill, 3],
      [hammer, 1],
    ])
  })

  test('a refused list leaves the cart as it is; if the cart is gone, the list goes into a new one with its products', async () => {
    await checkout.addProductToCart(line(drill))
    const { checkoutId } = checkout
    // This refusal comes with status 200, so only the body tells it. The cart still exists, and
    // the app must not react by starting a new one.
    sandbox.answer('/favoritos/listas/carrinho', 200, { response: false })
    expect(await checkout.addListProductsToCart(12, [listEntry(hammer)])).toBe(false)
    expect(checkout.checkoutId).toBe(checkoutId)
    sandbox.heal()
    // The service has no cart with this id. The app then creates one, puts the list in first and
    // adds its own earlier products after it, hence the hammer before the drill.
    checkout.checkoutId = 1
    expect(await checkout.addListProductsToCart(12, [listEntry(hammer)])).toBe(true)
    expect(linesInApp()).toEqual([
      [hammer, 1],
      [drill, 1],
    ])
  })

  test('the reason for refusing a product isn’t shown for a list that is refused without a reason', async () => {
    await checkout.addProductToCart(line(drill))
    sandbox.answer('PUT https://checkout.sandbox/carrinho/produto', 400, { message: 'Limite excedido' })
    sandbox.answer('/favoritos/listas/carrinho', 200, { response: false })
    // The refused product isn't awaited before the list is added. Its message is read the moment
    // its own call ends, since the list that follows clears it.
    const refusal = checkout.addProductToCart(line(drill, 99)).then(() => checkout.refusalMessage)
    expect(await checkout.addListProductsToCart(12, [listEntry(hammer)])).toBe(false)
    expect([await refusal, checkout.refusalMessage]).toEqual(['Quantidade indisponível em estoque.', ''])
  })

  test('the products of a list are added to those in the cart', async () => {
    await checkout.addProductToCart(line(drill))
    // The quantity of the product line counts here, so two washers are added although the entry
    // was made for one.
    const moreThanInList = { ...listEntry(washer), product: line(washer, 2) }
    expect(await checkout.addListProductsToCart(12, [listEntry(hammer, 3), moreThanInList])).toBe(true)
    expect(linesInApp()).toEqual([
      [drill, 1],
      [hammer, 3],
      [washer, 2],
    ])
  })
})

describe('changing the cart', () => {
  // Runs after the outer setup, so it fills a fresh controller with three drills and one hammer.
  // The load is needed because item() reads the loaded order, not the lines.
  beforeEach(async () => {
    await checkout.addProductToCart(line(drill, 3))
    await checkout.addProductToCart(line(hammer))
    await loadCart()
  })

  test('if a quantity is refused, the old one stays', async () => {
    expect(await incrementProduct(checkout, { ...item(drill), quantity: 500 })).toBe(false)
    // A refusal may also have the status of a success.
    sandbox.answer('PUT https://checkout.sandbox/carrinho/produto', 200, { results: { response: false } })
    expect(await incrementProduct(checkout, { ...item(drill), quantity: 4 })).toBe(false)
    expect(linesInApp()[0]).toEqual([drill, 3])
    // The quantity is kept twice, in the cart's lines and in the loaded order. A refusal must
    // leave both at 3, or the page and the totals would disagree.
    expect(item(drill).quantity).toBe(3)
  })

  test('without a connection it throws, and nothing changes', async () => {
    sandbox.drop('PUT https://checkout.sandbox/carrinho/produto')
    // A missing connection rejects, whereas a refusal returns false, so callers can tell the two
    // apart. addProductToCart, in contrast, returns false for both.
    await expect(incrementProduct(checkout, { ...item(drill), quantity: 2 })).rejects.toThrow()
    expect([linesInApp()[0], item(drill).quantity]).toEqual([[drill, 3], 3])
  })

  test('a lower quantity, a warranty and a removed product change the lines and the totals', async () => {
    await incrementProduct(checkout, { ...item(drill), quantity: 2 })
    const [warranty] = item(drill).guarantees
    await incrementProduct(checkout, { ...item(drill), warrantyId: warranty!.idGarantia })
    await removeProduct(checkout, item(hammer))
    expect(checkout.cartProducts).toMatchObject([{ idProduct: drill, quantity: 2, idWarranty: warranty!.idGarantia }])
    // A warranty counts once per unit: two drills have two warranties and twice the price.
    expect(checkout).toMatchObject({
      warrantyItemsQuantity: 2,
      totalGuaranteeValue: findProduct(drill)!.warranties[0]!.price * 2,
    })
    await removeProduct(checkout, item(drill))
    expect(checkout).toMatchObject({ totalQuantity: 0, totalValue: 0 })
  })

  test('a product that is added while the cart is loading stays', async () => {
    // The answer to the load is held back until the washer is in the cart. An outdated answer that
    // simply replaced the lines would give 4 units; the right sum is 3 + 1 + 1 = 5.
    const release = sandbox.hold('/carrinho/produto/checkout')
    const load = loadCart()
    await checkout.addProductToCart(line(washer))
    await release()
    await load
    expect(checkout.totalQuantity).toBe(5)
  })
})

describe('the cart that was left on this phone', () => {
  // The new controller starts with empty memory but the same localStorage, like an app that is
  // opened again on the same phone.
  const restartApp = () => {
    checkout = new CheckoutController()
    return checkout
  }
  // The cart is sent to the saved-cart service in the background, so a finished call to the
  // checkout doesn't mean that it is saved yet.
  const waitForSavedCart = () => vi.waitFor(() => expect(savedCartId.get()).toBe(checkout.checkoutId))
  const leaveCart = async (customer: number | null = null) => {
    await checkout.addProductToCart(line(drill, 2))
    await checkout.addProductToCart(line(washer))
    // The owner is written straight into the sandbox's cart, so that a test can choose any
    // customer without signing in. The cart then has three units: two drills and one washer.
    findCart(checkout.checkoutId)!.customer = customer
    await loadCart()
    await waitForSavedCart()
    return checkout.checkoutId
  }

  test('comes back for a guest, without products that have sold out', async () => {
    const id = await leaveCart()
    const { product } = findCart(id)!.lines[1]!
    const { stock } = product
    product.stock = 0
    await restartApp().recoverCart(undefined)
    await vi.waitFor(() => expect(linesInApp()).toEqual([[drill, 2]]))
    // The stock is restored because later tests add the washer too and would find it sold out.
    product.stock = stock
    expect(checkout.checkoutId).toBe(id)
    expect(linesOnServer()).toEqual([[drill, 2]])
  })

  test('comes back for whoever is signed in now, even if the service assigns it to another customer', async () => {
    // The cart belongs to customer 1003 at the service, but Ana is signed in. What the phone
    // itself remembers counts more than the owner.
    await leaveCart(1003)
    await restartApp().recoverCart(ana)
    expect(checkout.totalQuantity).toBe(3)
  })

  test('stays if the app finds out after a start that its customer was signed out on another phone', async () => {
    signInAnaDuringTest()
    const id = await leaveCart()
    restartApp()
    // The sign-out comes between the start and the recovery, when the new controller hasn't loaded
    // the cart yet. It must not take the cart along.
    signOut()
    await checkout.recoverCart(undefined)
    expect(checkout).toMatchObject({ checkoutId: id, totalQuantity: 3 })
  })

  test('doesn’t keep the customer’s code after a sign-out, even if the app can’t read the cart', () => {
    signInAnaDuringTest()
    restartApp()
    // The text breaks off after "lines", so parsing it as JSON fails. The customer's code has to
    // go even though the entry can't be read as a cart.
    localStorage.setItem('cart', `{"customer":${ana.idClient},"lines":`)
    signOut()
    expect(localStorage.getItem('cart')).not.toContain(ana.idClient)
  })

  test.each(['aux.sandbox', '/carrinho/produto/checkout'])('takes the next product, even if %s doesn’t answer', async place => {
    const id = await leaveCart()
    sandbox.drop(place)
    expect(await restartApp().addProductToCart(line(hammer))).toBe(true)
    expect(checkout).toMatchObject({ checkoutId: id, totalQuantity: 4 })
    expect(linesOnServer()).toHaveLength(3)
  })

  test('comes back even if the saved-cart service has failed, and is sent to that service until it is saved', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    sandbox.answer('POST https://aux.sandbox/carts', 500)
    await advanceClockUntilDone(checkout.addProductToCart(line(drill)))
    await advanceClockUntilDone(restartApp().recoverCart(undefined))
    expect(linesInApp()).toEqual([[drill, 1]])
    expect(savedCartId.get()).toBeNull()
    sandbox.heal()
    // The timeouts are faked, so this lets ten seconds pass at once, enough for the repeated
    // attempts to reach the working service.
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 10_000)))
    expect(savedCartId.get()).toBe(checkout.checkoutId)
    vi.useRealTimers()
  })

  test('is sent again only when it changes if the saved-cart service has refused it', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    // A refusal in the body is final, unlike the status 500 in the test before: waiting doesn't
    // send the cart again, only a change such as the added hammer does.
    sandbox.answer('POST https://aux.sandbox/carts', 200, { response: false })
    await advanceClockUntilDone(checkout.addProductToCart(line(drill)))
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 5000)))
    sandbox.heal()
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 10_000)))
    expect(savedCartId.get()).not.toBe(checkout.checkoutId)
    vi.useRealTimers()
    await checkout.addProductToCart(line(hammer))
    await waitForSavedCart()
  })

  test('counts as saved if the saved-cart service answers "created"', async () => {
    sandbox.answer('POST https://aux.sandbox/carts', 201)
    await checkout.addProductToCart(line(drill))
    await vi.waitFor(() => expect(savedCartId.get()).toBe(checkout.checkoutId))
  })

  test('comes back with its first product, even if the answer about that was lost', async () => {
    sandbox.lose('POST https://checkout.sandbox/carrinho/produto')
    // Creating the cart and adding the product are two requests. Only the second answer is lost,
    // so the phone knows the cart's id and finds the drill in it after the restart.
    expect(await checkout.addProductToCart(line(drill))).toBe(false)
    sandbox.heal()
    await restartApp().recoverCart(undefined)
    await vi.waitFor(() => expect(linesInApp()).toEqual([[drill, 1]]))
  })

  test('keeps a product if the service doesn’t tell its stock', async () => {
    const id = await leaveCart()
    // The answer has no stock for the drill and leaves out the washer. Neither may be taken as
    // "sold out", so both lines must still be on the server at the end.
    const entregas = [{ itens: [{ idProduct: drill, quantity: 2 }] }]
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas } })
    await restartApp().recoverCart(undefined)
    await vi.waitFor(() => expect(linesInApp()).toEqual([[drill, 2]]))
    expect(findCart(id)!.lines).toHaveLength(2)
  })

  test('doesn’t become empty if its products in an answer are unreadable', async () => {
    await leaveCart()
    // An object can't be read as a product's id. Reading has to fail before the old lines are
    // replaced; skipping the bad entry would show an empty cart.
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas: [{ itens: [{ idProduct: {} }] }] } })
    await expect(updateProductsCartFinishOrder(checkout, false)).rejects.toThrow()
    await expect(loadCart()).rejects.toThrow()
    expect(linesInApp()).toHaveLength(2)
    expect(checkout.resumeOrderModel!.items).toHaveLength(2)
  })

  // Some of these calls reject while the service is down. That is caught here because the test
  // asks only whether the cart survives.
  test.each<[string, () => unknown]>([
    ['its page opens', () => loadCart().catch(() => undefined)],
    ['the app restarts', () => restartApp().recoverCart(undefined)],
    ['a product is added', () => checkout.addProductToCart(line(hammer))],
    ['an order was refused', () => updateProductsCartFinishOrder(checkout, false).catch(() => undefined)],
    [
      'the phone has lost its saved cart',
      () => {
        for (const key of ['cart', 'recordedCart']) localStorage.removeItem(key)
        return restartApp()
          .recoverCart(undefined)
          .catch(() => undefined)
      },
    ],
  ])('stays if a gateway answers 404 to every request: %s', async (_, sendRequests) => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
    onTestFinished(() => void vi.useRealTimers())
    const id = await advanceClockUntilDone(leaveCart())
    // A gateway's 404 looks much like the answer for a cart that doesn't exist. Taking it for that
    // would make the app drop a cart that is still there.
    sandbox.answer('https://checkout.sandbox/', 404, { message: 'no Route matched with those values' })
    await advanceClockUntilDone(Promise.resolve(sendRequests()))
    // The first 15 s let attempts run while the gateway answers, the second 15 s while the service
    // is back. Only then is it certain that no delayed step replaces the cart.
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 15_000)))
    sandbox.heal()
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 15_000)))
    await advanceClockUntilDone(checkout.recoverCart(undefined))
    expect([checkout.checkoutId, checkout.totalQuantity]).toEqual([id, 3])
  })

  test('stays if the service is back right after a gateway’s 404', async () => {
    const id = await leaveCart()
    sandbox.answer('screen=carrinho', 404, { message: 'no Route matched with those values' })
    const fetchSpy = vi.spyOn(sandbox, 'fetch')
    const release = sandbox.hold('/carrinho/persistir')
    const loading = loadCart().catch(() => undefined)
    // After the 404 the app sends a request to /carrinho/persistir. It is released only once it
    // has really been sent and then succeeds, yet the old cart must stay.
    await vi.waitFor(() => expect(fetchSpy.mock.calls.some(([{ url }]) => url.includes('/carrinho/persistir'))).toBe(true))
    await release()
    await loading
    expect([checkout.checkoutId, checkout.totalQuantity]).toEqual([id, 3])
  })

  test('is replaced by a new one if the service doesn’t have it any more', async () => {
    await leaveCart()
    // The id is changed before the restart, so the new controller can know it only from the phone.
    // The service doesn't know it either, and the hammer goes into a new cart.
    checkout.checkoutId = 1
    expect(await restartApp().addProductToCart(line(hammer))).toBe(true)
    expect([checkout.checkoutId === 1, linesOnServer()]).toEqual([false, [[hammer, 1]]])
  })

  describe('when only the saved-cart service remembers it', () => {
    beforeEach(async () => {
      await leaveCart()
      // leaveCart has waited until the cart was saved, so deleting both entries leaves the service
      // as the only place that knows it.
      for (const key of ['cart', 'recordedCart']) localStorage.removeItem(key)
    })

    const company = { ...ana, idClient: 1002, typePerson: 'J', isPerson: false }
    test.each([
      ['its owner', true, ana, 1001],
      ['another customer', false, ana, 1003],
      ['any customer, if it belongs to nobody', true, ana, null],
      ['a company, whoever owns it', true, company, 1001],
    ])('comes back for %s: %s', async (_, comesBack, customer, owner) => {
      // checkoutId still belongs to the controller from before the restart, so the owner has to be
      // set first.
      findCart(checkout.checkoutId)!.customer = owner
      await restartApp().recoverCart(customer)
      expect(checkout.totalQuantity).toBe(comesBack ? 3 : 0)
    })

    test.each([500, 429])('comes back after the saved-cart service has failed with status %i', async status => {
      const id = checkout.checkoutId
      sandbox.answer('GET https://aux.sandbox/carts/', status)
      // Both statuses count as temporary. The recovery rejects instead of deciding that there is
      // no cart, and the next added product tries again: 3 + 1 = 4 units in the old cart.
      await expect(restartApp().recoverCart(undefined)).rejects.toThrow()
      sandbox.heal()
      await checkout.addProductToCart(line(hammer))
      expect(checkout).toMatchObject({ checkoutId: id, totalQuantity: 4 })
    })

    describe('and the customer has begun another one', () => {
      beforeEach(() => {
        // The new cart exists on the server but is empty, so the lines that the tests find in it
        // come from the recovered one.
        restartApp().checkoutId = createCart().id
      })

      /** Changes the answers to requests whose address or body contains one of these texts. */
      function answerWith(answers: Record<string, [status: number, body: unknown]>) {
        // The real function is taken before it is replaced, or the fallback would call the
        // replacement again without end. The request is cloned because its body can be read only
        // once, and the real one still needs it.
        const { fetch: fetchAsUsual } = sandbox
        vi.spyOn(sandbox, 'fetch').mockImplementation(async request => {
          const requestText = request.url + (await request.clone().text())
          const [, answer] = Object.entries(answers).find(([text]) => requestText.includes(text)) ?? []
          return answer ? Response.json(answer[1], { status: answer[0] }) : fetchAsUsual(request)
        })
      }

      test.each([200, 400])('adds its products to that, except for one that is refused with status %i', async status => {
        const refusal = { results: { response: false, message: 'Quantidade indisponível' } }
        // The products go in one by one, and this text occurs only in the request for the drill.
        // Its refusal must not keep the washer out.
        answerWith({ [`"idSku":${drill}`]: [status, refusal] })
        await checkout.recoverCart(undefined)
        expect([linesInApp(), linesOnServer()]).toEqual([[[washer, 1]], [[washer, 1]]])
      })

      test.each<[string, number, unknown]>([
        ['an error', 500, ''],
        ['neither yes nor no, and then refuses to show the cart', 200, { results: null }],
      ])('adds the rest of its products later if the service answers with %s', async (_, status, body) => {
        // The washer's request gives no clear result, and the question about the cart's content
        // fails too. The app can't know whether the washer was added, so it has to reject and
        // finish later.
        answerWith({
          [`"idSku":${washer}`]: [status, body],
          [`checkoutId=${checkout.checkoutId}`]: [400, { message: 'Tente mais tarde' }],
        })
        await expect(checkout.recoverCart(undefined)).rejects.toThrow()
        expect(linesInApp()).toEqual([[drill, 2]])
        vi.mocked(sandbox.fetch).mockRestore()
        // The second recovery adds only what is missing: the drill stays at 2 instead of becoming
        // 4.
        await checkout.recoverCart(undefined)
        const allLines = [
          [drill, 2],
          [washer, 1],
        ]
        expect([linesInApp(), linesOnServer()]).toEqual([allLines, allLines])
      })
    })

    test('delays the next product by 2 s at most, and adds its own products later', async () => {
      // Date and performance are faked as well, since the test measures how much time passes for
      // the app.
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
      sandbox.delay('GET https://aux.sandbox/carts/', 9000)
      const start = Date.now()
      expect(await advanceClockUntilDone(restartApp().addProductToCart(line(hammer)))).toBe(true)
      // The service takes 9 s, but the product may wait for it 2 s at most. The limit of 4 s
      // leaves room for the other requests and is still far below 9.
      expect(Date.now() - start).toBeLessThan(4000)
      expect(linesInApp()).toEqual([[hammer, 1]])
      await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 30_000)))
      // The late answer brings the old products after the hammer, so the product that the customer
      // has just added isn't lost.
      expect(linesOnServer()).toEqual([
        [hammer, 1],
        [drill, 2],
        [washer, 1],
      ])
      expect([linesInApp(), savedCartId.get()]).toEqual([linesOnServer(), checkout.checkoutId])
      vi.useRealTimers()
    })
  })

  test('doesn’t come back after a reset, but the next cart does', async () => {
    await leaveCart()
    // The reset deletes the saved cart, and that request is held until the next cart has begun.
    // Arriving late, it must not erase the new cart's record.
    const release = sandbox.hold('DELETE https://aux.sandbox/carts')
    checkout.reseteAll()
    await checkout.addProductToCart(line(hammer))
    await release()
    await waitForSavedCart()
    await restartApp().recoverCart(undefined)
    expect(linesInApp()).toEqual([[hammer, 1]])
  })
})

test('three quick taps on "one more" add three units', async () => {
  // Passes a function instead of a fixed line, so the quantity is worked out from the lines when
  // its turn comes: 1, 2, 3. Worked out at the tap, it would be 1 three times.
  const addOneMore = () =>
    checkout.addProductToCart(lines => line(drill, (lines.find(({ idProduct }) => idProduct === drill)?.quantity ?? 0) + 1))
  await Promise.all([addOneMore(), addOneMore(), addOneMore()])
  expect([linesOnServer(), checkout.totalQuantity]).toEqual([[[drill, 3]], 3])
})

test('a sign-in assigns the cart to the customer before their record is loaded', async () => {
  scope.userController = new UserController()
  checkout = new CheckoutController()
  await checkout.addProductToCart(line(drill))
  // Holding the customer's record shows the order: the cart already has its owner while the user
  // is still undefined. The sign-in is therefore not awaited until the release.
  const release = sandbox.hold(`/cliente/v2/${ana.idClient}`)
  const signingIn = scope.userController.signIn(ana.idClient, 'F')
  await vi.waitFor(() => expect(findCart(checkout.checkoutId)!.customer).toBe(ana.idClient))
  expect(scope.userController.user).toBeUndefined()
  await release()
  expect(await signingIn).toBe(true)
})

test('the partner of a link is saved for the customer: a later start is no new click, and the next customer has no partner', async () => {
  signInAna()
  const clickedAt = '2026-05-10 15:30:00'
  Data.recoverProductId = ['Prod_Parceiro', '1001', 'OFICINAJA', clickedAt]
  checkout.validateDeepLinks()
  // A push message that is opened later names no partner.
  Data.recoverProductId = ['Frente']
  checkout.validateDeepLinks()
  expect(checkout.partnerLink).toEqual(['OFICINAJA', clickedAt])
  // Saves the partner under Ana's code. The later start has no link at all and can get the partner
  // only from there.
  await checkout.getDeeplinkSaved(ana)

  Data.recoverProductId = []
  const next = new CheckoutController()
  next.validateDeepLinks()
  await next.getDeeplinkSaved(ana)
  expect(next.partnerLink).toEqual(['OFICINAJA', expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/)])

  const savedPartners = await getAffiliates(ana.idClient)
  // The pause makes sure that a newly taken time would differ from the saved one. Equal entries
  // then prove that the repeated call has written nothing.
  await new Promise(resolve => setTimeout(resolve, 2))
  await next.getDeeplinkSaved(ana)
  expect(await getAffiliates(ana.idClient)).toEqual(savedPartners)
  signOut()
  expect(next.partnerLink).toEqual([])
})
