/*
 * Runs the ordering operations against a simulated shop service and checks that a purchase leads
 * to one order, or to none if the cart, the customer or the order review has changed. Most tests
 * build a checkout with the fixtures, make chosen requests fail or wait through `sandbox`, call
 * `finishOrder`, and often settle an open outcome with `resolvePendingOrder` or a second
 * controller. A simulated failure lasts until `sandbox.heal()`. Timers run on a fake clock, so
 * slow steps need `advanceClockUntilDone`. The sandbox's `orders` are shared by the tests, with
 * the newest at index 0.
 */
import { afterEach, beforeEach, describe, expect, type MockInstance, onTestFinished, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import { getAffiliates, saveAffiliates } from '#/checkout/repository/affiliates'
import { savedCartId, sentOrder } from '#/checkout/repository/phoneCart'
import { UserModel } from '#/core/models/UserModel'
import { OurSnackbar, snackbarMessage } from '#/core/OurSnackbar'
import { NoAnswer } from '#/core/repository/http'
import { durableStorage } from '#/platform/durableStorage'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { getAddress } from '#/user/controllers/customerLoaders'
import { setAddress } from '#/user/repository/addresses'
import { type Cart, findCart, putLine } from '#sandbox/checkout/carts'
import { createOrder, orders } from '#sandbox/checkout/orders'
import { getPointsBalance } from '#sandbox/checkout/points'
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
import { removeCoupon, removeDiscountsAndShowNotice, setCoupon, setPointsPayment } from './operations/discounts'
import { finishOrder } from './operations/order'
import { updateProductsCartFinishOrder } from './operations/pastOrder'
import { setPayment } from './operations/payment'
import { resolvePendingOrder } from './operations/pendingOrder'
import { resetCheckout } from './operations/reset'
import { restoreTotalsOfPaymentStep } from './operations/resume'
import { captureShownOrder } from './operations/shownOrder'

/**
 * Tests make these two requests fail separately. If only sending fails, the app can still look for
 * the order in the list. If both fail, the outcome stays unknown.
 */
const sendPath = '/pedido/gravar'
const listPath = '/pedido/listar'

/**
 * `orders` isn't emptied between tests, so a test may only count what was added since it began.
 * With 3 orders before and 4 after, `countPlaced` returns 1.
 */
let orderCountBefore: number
const countPlaced = () => orders.length - orderCountBefore

// The storage is cleared before Ana signs in, so that no cart or sent order of the previous test
// is picked up.
beforeEach(() => {
  localStorage.clear()
  snackbarMessage.value = undefined
  signInAna()
  orderCountBefore = orders.length
  // Only these four are replaced. Promises still settle by themselves, but anything that waits for
  // `setTimeout` stands still until a test advances the clock.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/**
 * `syncSavedCart` works in the background and stores the ID only once the service has accepted the
 * cart. Tests that restart the app wait for this, so that the service has a cart to recover. With
 * fake timers, `vi.waitFor` advances the clock at each check, by default for about a second in
 * total.
 */
const waitForSavedCart = (checkout: CheckoutController) => vi.waitFor(() => expect(savedCartId.get()).toBe(checkout.checkoutId))
const getNotices = (noticeSpy: MockInstance<typeof OurSnackbar.snackBarOf>) => noticeSpy.mock.calls.map(([, text]) => text)
/**
 * A second controller knows only what the phone has stored. The earlier one stays in memory, so
 * its running requests and timers go on, and the signed-in user stays the same too.
 */
const restartApp = () => new CheckoutController()
const loadReview = (checkout: CheckoutController) => loadScreen(checkout, 'resumeOrder')

describe('a purchase is ordered exactly once', () => {
  // The first two calls start together, and the 8 seconds of delay keep the first request open
  // while the second call runs. The third call comes after the answer. All three must return the
  // same order, and the purchase may be reported to `InsiderEvents` only once.
  test('after a double tap, and after a later tap', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    const purchaseSpy = vi.spyOn(InsiderEvents, 'itemPurchased')
    sandbox.delay(sendPath, 8000)
    const [first, second] = await advanceClockUntilDone(Promise.all([finishOrder(checkout, ana), finishOrder(checkout, ana)]))
    const [, third] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(countPlaced()).toBe(1)
    const orderId = String(orders[0]!.id)
    expect([first[1], second[1], third]).toMatchObject([{ orderId }, { orderId }, { orderId, returnOrder: 'sucesso' }])
    expect(purchaseSpy).toHaveBeenCalledTimes(1)
  })

  test('if the service confirms the payment and the order with 201, although the order list can’t be loaded', async () => {
    // Keep the sandbox's own function before the spy takes its place. Otherwise the replacement
    // would call itself without end.
    const { fetch } = sandbox
    vi.spyOn(sandbox, 'fetch').mockImplementation(async request => {
      const { status, body } = await fetch(request)
      // Only successful POST requests get 201. Loading data keeps its 200, and failures keep their
      // status.
      return new Response(body, { status: status === 200 && request.method === 'POST' ? 201 : status })
    })
    const checkout = await createCheckoutWithPayment(drill)
    // Without the list, the app can learn of the success only from the reply with status 201.
    sandbox.drop(listPath)
    const [, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(order).toMatchObject({ returnOrder: 'sucesso', orderId: String(orders[0]!.id) })
    expect(countPlaced()).toBe(1)
  })

  test('if the reply is lost, because the app finds the order in the order list', async () => {
    const checkout = await createCheckoutWithPayment(drill, hammer)
    // Unlike `drop`, `lose` lets the request reach the service. The order is therefore placed, and
    // only the reply is missing.
    sandbox.lose(sendPath)
    const [reply, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(countPlaced()).toBe(1)
    expect(reply).toMatchObject({ response: true })
    expect(order).toMatchObject({ returnOrder: 'sucesso', orderId: String(orders[0]!.id) })
    expect(checkout.isConfirmingOrder).toBe(false)
  })

  // In all four cases the service has placed nothing, but the app can't know that from the answer.
  // It must first say that the order is being confirmed, and may allow another try only after the
  // order list has shown that the order is missing.
  test.each([
    ['the request never arrives', () => sandbox.drop(sendPath)],
    ['a gateway answers in its place', () => sandbox.answer(sendPath, 504)],
    ['the service fails', () => sandbox.answer(sendPath, 500)],
    ['the answer is unreadable', () => sandbox.answer(sendPath, 200, '<html>')],
  ])('if %s, because the customer can order again', async (_, fail) => {
    const checkout = await createCheckoutWithPayment(drill)
    fail()
    const [reply, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect([reply, order?.returnOrder, countPlaced(), checkout.totalQuantity]).toEqual([0, 'confirmando', 0, 1])
    // The order list can be reached during this call, because only the path for sending fails. Its
    // answer makes the outcome certain, and the cart becomes free for the next `finishOrder`.
    expect(await advanceClockUntilDone(resolvePendingOrder(checkout))).toBe('not placed')
    sandbox.heal()
    await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(countPlaced()).toBe(1)
  })

  // Moves the clock 5 seconds after the start, while the app is still looking for the order.
  // `setSystemTime` changes what `Date` returns, but doesn't make timers fire. A search that
  // measured its duration with `Date` would end too early or too late.
  function cutAndSetClock(jump: number) {
    sandbox.drop(sendPath)
    setTimeout(() => vi.setSystemTime(Date.now() + jump), 5000)
  }

  test.each([
    ['the connection failed', () => sandbox.drop(sendPath)],
    ['the service failed', () => sandbox.answer(sendPath, 500)],
    ['a gateway stopped waiting', () => sandbox.answer(sendPath, 524)],
    ['an unreadable answer came', () => sandbox.answer(sendPath, 200, '<html>')],
    ['the connection failed, and the phone’s clock was set back', () => cutAndSetClock(-30_000)],
    ['the connection failed, and the phone’s clock was set forward', () => cutAndSetClock(60 * 60_000)],
  ])('if the order is placed long after %s', async (_, fail) => {
    const checkout = await createCheckoutWithPayment(drill)
    fail()
    // Stands for a service that finishes the order after the app has lost contact. The failure is
    // lifted at 10 seconds and the order appears at 15, so the app must go on searching after a
    // first list without the order.
    setTimeout(() => createOrder(findCart(checkout.checkoutId)!), 15_000)
    const finished = finishOrder(checkout, ana)
    setTimeout(() => sandbox.heal(), 10_000)
    await advanceClockUntilDone(finished)
    expect(countPlaced()).toBe(1)
    expect(checkout.sentOrder?.orderId).toBe(String(orders[0]!.id))
  })

  // The request goes through to the sandbox first, so the order exists. Then its answer is
  // replaced by one without a result. The app must treat that as unknown and look in the order
  // list, not as a refusal.
  test('if the reply says neither yes nor no', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    const { fetch } = globalThis
    vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
      const answer = await fetch(address, init)
      return String(address).includes(sendPath) ? Response.json({ results: {} }) : answer
    })
    const [, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(order).toMatchObject({ returnOrder: 'sucesso', orderId: String(orders[0]!.id) })
    expect(countPlaced()).toBe(1)
  })

  // `cartChange` is applied to the service's cart, so without its payment the service refuses the
  // order. One unit is at stake: if the order is placed, 1 order and 0 units are expected, and if
  // it is refused, 0 orders and 1 unit.
  test.each([
    ['placed', undefined, 'placed', 0],
    ['refused', { payment: null }, undefined, 1],
  ])('if the customer opens the cart meanwhile, which waits for the answer: %s', async (_, cartChange, outcome, unitsLeft) => {
    const checkout = await createCheckoutWithPayment(drill)
    Object.assign(findCart(checkout.checkoutId)!, cartChange)
    sandbox.delay(sendPath, 8000)
    void finishOrder(checkout, ana)
    // `sentOrder` is set before the answer comes. Waiting for it makes sure that the cart is
    // opened while the request is under way, since the answer takes 8 seconds.
    await vi.waitFor(() => expect(checkout.sentOrder).not.toBeNull())
    expect(await advanceClockUntilDone(resolvePendingOrder(checkout))).toBe(outcome)
    expect([countPlaced(), checkout.totalQuantity]).toEqual([1 - unitsLeft, unitsLeft])
  })

  test('with its payment, even if the customer goes back a step meanwhile', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    // The slow order list holds `finishOrder` up, which leaves time to open the payment step
    // before the order is complete. The service must still accept the order, and it refuses one
    // without a payment.
    sandbox.delay(listPath, 3000)
    const finished = finishOrder(checkout, ana)
    await vi.waitFor(() => expect(checkout.orderInProgress).toBeDefined())
    await loadScreen(checkout, 'opcoes-pagamento')
    const [reply] = await advanceClockUntilDone(finished)
    expect(reply).toMatchObject({ response: true })
  })

  test('an earlier order of the same products isn’t taken for the new one', async () => {
    await advanceClockUntilDone(finishOrder(await createCheckoutWithPayment(drill), ana))
    const checkout = await createCheckoutWithPayment(drill)
    // Only this host fails. The phone doesn't count as offline, which would make `finishOrder`
    // throw instead of trying to send the order.
    sandbox.drop('checkout.sandbox')
    const finished = finishOrder(checkout, ana)
    setTimeout(() => sandbox.heal(), 20_000)
    await advanceClockUntilDone(finished)
    // The one order counted here is the first one. It has the same product, so the app must
    // recognize it as older and not report the second purchase as placed.
    expect([await advanceClockUntilDone(resolvePendingOrder(checkout)), countPlaced()]).toEqual(['not placed', 1])
  })

  test('if the app can’t tell the order from one of another phone, the customer has to look for it', async () => {
    await advanceClockUntilDone(finishOrder(await createCheckoutWithPayment(drill), ana))
    // The phone forgets the first order, and the next line keeps the app from reading it in the
    // list before the second is sent. Once the list can be loaded again, the app finds an order of
    // the same product and can't tell whether it is the new one.
    localStorage.clear()
    sandbox.drop(listPath)
    const checkout = await createCheckoutWithPayment(drill)
    sandbox.drop(sendPath)
    const finished = finishOrder(checkout, ana)
    setTimeout(() => sandbox.heal(), 20_000)
    expect((await advanceClockUntilDone(finished))[1]?.returnOrder).toBe('confirmando')
    const noticeSpy = vi.spyOn(OurSnackbar, 'snackBarOf')
    expect(await advanceClockUntilDone(resolvePendingOrder(checkout))).toBe('unclear')
    expect(getNotices(noticeSpy)).toContainEqual(expect.stringContaining('confira em Meus Pedidos'))
    expect([countPlaced(), checkout.totalQuantity]).toEqual([1, 1])
  })
})

// `finishOrder` gets the `ShownOrder` that was captured when the order review opened. If something
// has changed since, it sends nothing and resolves to an array with only the step to do again.
// Otherwise, the array holds the reply and the order.
describe('the customer orders exactly what they have seen', () => {
  /** A push message opens the cart with a freight to Manaus, and the customer comes back from there. */
  async function simulateOtherZipCode(checkout: CheckoutController) {
    // Loading the cart with this zip code also gives the service's cart that delivery. An order
    // sent now would go there, unless the app sends the chosen delivery again first.
    await loadScreen(checkout, 'carrinho', { zipCode: '69010060' })
    restoreTotalsOfPaymentStep(checkout)
  }

  /** "Simule o Frete" removes the coupon. Here, that changes no total. */
  function removeCouponWithoutEffect(checkout: CheckoutController) {
    // The flag is set by hand, without a coupon at the service, so the totals stay equal. Only the
    // comparison of the payment or `isPaymentValid` can then lead to the step 'payment'.
    checkout.hasVoucherOrCoupon = true
    return removeDiscountsAndShowNotice(checkout)
  }

  // The service has received payment "B", but the phone gets no confirmation. The order must not
  // be sent as if the payment seen in the order review still applied.
  async function loseAnswerToPayment(checkout: CheckoutController) {
    sandbox.lose('/pagamento?')
    await setPayment(checkout, 'B')
    sandbox.heal()
  }

  // This runs while the tests are being collected, before any `beforeEach`. It relies on Ana
  // having at least two addresses, the main one first.
  const [home, office] = findCustomer(ana.idClient)!.addresses
  const moveToOffice = () => {
    // The main address belongs to the sandbox's customer and would stay changed for later tests.
    // The cleanup is registered before the change, so it also runs if the test fails. It runs
    // after `afterEach`, when the clock is real again, and therefore needs no
    // `advanceClockUntilDone`.
    onTestFinished(async () => {
      await setAddress(home!.id, ana.idClient)
      await getAddress()
    })
    return setAddress(office!.id, ana.idClient)
  }

  /** Opens the review and loads its totals. */
  async function openReview() {
    const checkout = openPages(await createCheckoutWithPayment(drill), 'Paymentpage', 'OrderSummaryPage')
    await loadReview(checkout)
    // Capture only after the totals were loaded, because they bring the delivery dates and amounts
    // that are compared later. An earlier capture would differ even if nothing had changed.
    return { checkout, shown: captureShownOrder(checkout) }
  }

  // Each row has a change and the step it leads to, where undefined means that the order is sent.
  // Choosing the same payment again counts as a change, because `captureShownOrder` compares the
  // payment object itself. A dearer freight leaves the items equal and changes the totals, so it
  // leads to 'payment'. A week's delay moves the delivery dates, so it leads to 'delivery'.
  test.each<[string, (checkout: CheckoutController) => unknown, PurchaseStep | undefined]>([
    ['nothing has changed', () => undefined, undefined],
    ['another payment was chosen', checkout => setPayment(checkout, 'B'), 'payment'],
    ['another payment was sent, and its answer was lost', loseAnswerToPayment, 'payment'],
    ['the same payment was chosen again', checkout => setPayment(checkout, 'PX'), 'payment'],
    ['the cart was opened', checkout => loadScreen(checkout, 'carrinho'), undefined],
    ['the delivery step was opened, which removes the payment', checkout => loadScreen(checkout, 'opcoes-entrega'), 'payment'],
    ['a coupon was added', checkout => setCoupon(checkout, 'TORVALE10'), 'payment'],
    [
      'a coupon was added and removed',
      checkout => setCoupon(checkout, 'TORVALE10').then(() => removeCoupon(checkout)),
      'payment',
    ],
    ['"Simule o Frete" has removed a coupon', removeCouponWithoutEffect, 'payment'],
    ['a unit was added', checkout => checkout.addProductToCart(line(drill, 2)), 'cart'],
    ['the freight has become dearer', () => changeProduct(drill, { weight: 12 }), 'payment'],
    ['the main address has changed', moveToOffice, 'delivery'],
    ['the order would arrive a week later', () => vi.setSystemTime(Date.now() + 7 * 24 * 60 * 60_000), 'delivery'],
    ['the freight to another place was tried out', simulateOtherZipCode, undefined],
  ])('since the review was opened, %s', async (_, change, step) => {
    const { checkout, shown } = await openReview()
    await change(checkout)
    const [first] = await advanceClockUntilDone(finishOrder(checkout, ana, shown))
    expect([countPlaced(), first]).toEqual(step ? [0, step] : [1, expect.objectContaining({ response: true })])
    // The address and the total must be those of the order review, also after the freight to
    // another zip code was tried out.
    if (!step) expect(orders[0]).toMatchObject({ zipCode: '01310100', total: checkout.paymentTotalValue })
  })

  test('without a payment no order is sent, even if the service may have one', async () => {
    // This checkout stops after the delivery step, so the app knows of no valid payment. The
    // result has one entry, the step, and no order next to it.
    expect(await advanceClockUntilDone(finishOrder(await createCheckoutWithDelivery(drill), ana))).toEqual(['payment'])
  })

  test.each([
    ['nothing has changed', () => undefined, 1],
    ['the payment has changed', (checkout: CheckoutController) => setPayment(checkout, 'B'), 0],
  ])('if the totals don’t come, the app decides by what it knows: %s', async (_, change, count) => {
    const { checkout, shown } = await openReview()
    await change(checkout)
    // Both answers would come after a minute, far beyond the limits. `refreshTotals` gives up
    // after 10 seconds and `waitForOptional` after 2. They wait at the same time, so the order is
    // decided after about 10 seconds and not 12 or more.
    for (const place of ['/carrinho/produto/checkout', '/enderecos']) sandbox.delay(place, 60_000)
    const start = Date.now()
    await advanceClockUntilDone(finishOrder(checkout, ana, shown))
    expect(countPlaced()).toBe(count)
    expect(Date.now() - start).toBeLessThan(12_000)
  })

  // The service's cart already has the chosen delivery, so `refreshTotals` catches the failure and
  // throws only for the reason 'offline'. In the last row, the answer with status 500 itself shows
  // that there is a network, even though the service that is asked about it can't be reached.
  test.each([
    ['fails', () => sandbox.answer('/carrinho/produto/checkout', 500)],
    ['can’t be reached', () => sandbox.drop('/carrinho/produto/checkout')],
    [
      'fails, and so does the service that shows whether there is a network',
      () => [sandbox.answer('/carrinho/produto/checkout', 500), sandbox.drop('generic.sandbox')],
    ],
  ])('an order that can do without the totals is sent if their service %s', async (_, fail) => {
    const checkout = await createCheckoutWithPayment(drill)
    fail()
    await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(countPlaced()).toBe(1)
  })

  // In the first row, the totals fail after 5 seconds, and 4 are left to find out that there is no
  // network. A check that itself waited 5 seconds for a failure would end at 10, over the limit of
  // 9. In the second row, `maxTotalsWait` ends the wait after 10 seconds, which again leaves 4.
  test.each([
    ['fails after 5 seconds', 5000, 9000],
    ['gets no answer at all', 120_000, 14_000],
  ])('on a Wi-Fi without internet, the order isn’t sent if a request %s', async (_, delay, maxWait) => {
    const checkout = await createCheckoutWithPayment(drill)
    // `AbortSignal.timeout` ignores the fake clock.
    vi.spyOn(AbortSignal, 'timeout').mockImplementation(milliseconds => {
      // This signal does the same with the replaced `setTimeout`, so that the time limits of
      // requests follow the fake clock.
      const controller = new AbortController()
      setTimeout(() => controller.abort(), milliseconds)
      return controller.signal
    })
    // Each request ends in one of two ways, whichever comes first: with the browser's error for a
    // failed connection after `delay`, or with the signal's reason when its time limit is over. It
    // never gets an answer.
    vi.spyOn(globalThis, 'fetch').mockImplementation(
      (_, init) =>
        new Promise((_, reject) => {
          setTimeout(() => reject(new TypeError('Failed to fetch')), delay)
          init!.signal!.addEventListener('abort', () => reject(init!.signal!.reason))
        }),
    )
    const start = Date.now()
    await expect(advanceClockUntilDone(finishOrder(checkout, ana))).rejects.toThrow(NoAnswer)
    expect(Date.now() - start).toBeLessThan(maxWait)
    // Nothing was sent, so no sent order may be stored. Otherwise the app would block the cart and
    // search for an order that can't exist.
    expect([checkout.sentOrder, checkout.totalQuantity]).toEqual([null, 1])
  })

  test('a product that was added on the store’s site is not ordered, even if the totals take long', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    putLine(findCart(checkout.checkoutId)!, hammer, 1, null, null)
    // 8 seconds are long, but below the 10 of `maxTotalsWait`. With the short limit for optional
    // data, the app would go on without the totals and order a cart with an unseen hammer.
    sandbox.delay('/carrinho/produto/checkout', 8000)
    expect([await advanceClockUntilDone(finishOrder(checkout, ana)), countPlaced()]).toEqual([['cart'], 0])
  })

  test('loading the cart while the order is being prepared doesn’t change its delivery', async () => {
    const { checkout } = await openReview()
    const fetchSpy = vi.spyOn(sandbox, 'fetch').mockClear()
    // Holding back the addresses stops `finishOrder` while it loads the customer's data again. The
    // cart is then loaded with another zip code in the middle of the preparation.
    const release = sandbox.hold('/enderecos')
    const ordering = finishOrder(checkout, ana)
    // Wait until the request has really started. Otherwise the cart might be loaded before the
    // preparation of the order has begun, which would test another case.
    await vi.waitFor(() => expect(fetchSpy.mock.calls.some(([{ url }]) => url.includes('/enderecos'))).toBe(true))
    await loadScreen(checkout, 'carrinho', { zipCode: '69010060' })
    await release()
    await advanceClockUntilDone(ordering)
    expect(orders[0]).toMatchObject({ zipCode: '01310100', total: checkout.paymentTotalValue })
  })

  // Here `isDeliveryOnServer` is false, so `refreshTotals` waits for its request without catching
  // the failure. That request also sends the chosen delivery. Without its answer, the order might
  // go to the zip code that was only tried out.
  test('if the service’s cart has another delivery, no order is sent without an answer about the totals', async () => {
    const { checkout, shown } = await openReview()
    await simulateOtherZipCode(checkout)
    sandbox.drop('/carrinho/produto/checkout')
    await expect(advanceClockUntilDone(finishOrder(checkout, ana, shown))).rejects.toThrow()
    expect(countPlaced()).toBe(0)
    sandbox.heal()
    await advanceClockUntilDone(finishOrder(checkout, ana, shown))
    expect(orders[0]).toMatchObject({ zipCode: '01310100' })
  })

  test('loading the cart while the order is being saved doesn’t change its delivery', async () => {
    const { checkout } = await openReview()
    // `finishOrder` waits here until the order is stored, just before it is sent. The replacement
    // uses this moment to change the service's delivery, so a check made earlier isn't enough.
    // `restoreDeliveryOnServer` covers this case.
    vi.spyOn(durableStorage, 'waitUntilWritten').mockImplementationOnce(() =>
      loadScreen(checkout, 'carrinho', { zipCode: '69010060' }),
    )
    await advanceClockUntilDone(finishOrder(checkout, ana))
    expect([countPlaced(), orders[0]]).toMatchObject([1, { zipCode: '01310100', total: checkout.paymentTotalValue }])
  })

  test('no order is sent if somebody else has signed in', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    const ordering = finishOrder(checkout, ana)
    // The user changes without `notifyListeners`, so no listener can stop the order. `finishOrder`
    // itself must notice that the cart belongs to somebody else.
    scope.userController.user = UserModel.fromJson(findCustomer(1003)!.record)
    expect([await advanceClockUntilDone(ordering), countPlaced()]).toEqual([['cart'], 0])
  })
})

describe('while it isn’t known whether the order was placed', () => {
  /** The reply is lost, and the order list can't be read either. */
  async function loseOrder() {
    const checkout = await createCheckoutWithPayment(drill)
    // The tests that restart the app recover the cart from the service, so it must have been saved
    // there before the order is sent.
    await waitForSavedCart(checkout)
    sandbox.lose(sendPath)
    sandbox.drop(listPath)
    const [reply, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect([reply, order?.title]).toEqual([0, 'Estamos confirmando seu pedido'])
    expect(checkout.isConfirmingOrder).toBe(true)
    return checkout
  }

  test('the cart can’t be ordered again, changed or emptied', async () => {
    const checkout = await loseOrder()
    // This second try must not send anything. The count below stays at 1, the order that the
    // service has placed without the app knowing.
    await advanceClockUntilDone(finishOrder(checkout, ana))
    checkout.reseteAll()
    expect(await advanceClockUntilDone(checkout.addProductToCart(line(hammer)))).toBe(false)
    expect([countPlaced(), checkout.totalQuantity]).toEqual([1, 1])
    // Without a network, another tap must not say that nothing was sent.
    sandbox.drop('')
    expect(await advanceClockUntilDone(finishOrder(checkout, ana))).toMatchObject([0, { returnOrder: 'confirmando' }])
    sandbox.heal()
    expect(await advanceClockUntilDone(resolvePendingOrder(checkout))).toBe('placed')
    // Once the order is found, the cart is emptied and loses its ID, so the next product starts a
    // new cart instead of joining the ordered one.
    expect(checkout).toMatchObject({ totalQuantity: 0, checkoutId: null, isConfirmingOrder: false })
  })

  // The new controller learns from the phone's storage that an order is open. As long as the list
  // can't be loaded, `recoverCart` throws instead of showing products that may already be ordered.
  // After `heal`, it finds the order and leaves the cart empty.
  test('a restart doesn’t restore the cart before the order list has answered', async () => {
    await loseOrder()
    const next = restartApp()
    expect(next.isConfirmingOrder).toBe(true)
    await expect(advanceClockUntilDone(next.recoverCart(ana))).rejects.toThrow()
    expect(next.totalQuantity).toBe(0)
    sandbox.heal()
    await advanceClockUntilDone(next.recoverCart(ana))
    expect(next).toMatchObject({ totalQuantity: 0, isConfirmingOrder: false })
    expect(countPlaced()).toBe(1)
  })

  test('a restart waits for an order that is still being placed', async () => {
    const checkout = await createCheckoutWithPayment(drill)
    await waitForSavedCart(checkout)
    // The service needs 20 seconds to place the order, so the order list doesn't have it yet when
    // the new controller begins to look. One look at the list would wrongly bring the cart back.
    sandbox.delay(sendPath, 20_000)
    void finishOrder(checkout, ana)
    await vi.waitFor(() => expect(checkout.sentOrder).not.toBeNull())
    const next = restartApp()
    await advanceClockUntilDone(next.recoverCart(ana))
    expect([countPlaced(), next.checkoutId, next.sentOrder?.orderId]).toEqual([1, null, String(orders[0]!.id)])
  })

  test.each([
    ['wasn’t placed', () => {}, 'Seu pedido não foi concluído'],
    ['has to be looked for', () => sandbox.answer(listPath, 404), 'Não conseguimos confirmar seu pedido'],
  ])('a restart removes the discount too: the customer also reads that the order %s', async (_, fail, orderText) => {
    const checkout = await createCheckoutWithDelivery(drill)
    await setCoupon(checkout, 'TORVALE10')
    fail()
    await setPayment(checkout, 'PX')
    sandbox.drop(sendPath)
    await advanceClockUntilDone(finishOrder(checkout, ana))
    const noticeSpy = vi.spyOn(OurSnackbar, 'snackBarOf')
    await advanceClockUntilDone(restartApp().recoverCart(ana))
    // Both messages must come in one notice, on two lines. The dot doesn't match a line break, so
    // the text about the order has to fill the first line and the discount must begin the second.
    const bothTexts = expect.stringMatching(new RegExp(`^${orderText}.*\nO desconto foi retirado`))
    await vi.waitFor(() => expect(noticeSpy.mock.lastCall).toEqual([true, bothTexts, { seconds: 10 }]))
  })

  test('a restart restores the cart if the order never arrived', async () => {
    const checkout = await createCheckoutWithPayment(washer)
    await waitForSavedCart(checkout)
    sandbox.drop(sendPath)
    sandbox.drop(listPath)
    await advanceClockUntilDone(finishOrder(checkout, ana))
    const next = restartApp()
    // While it isn't known whether the cart was ordered, no new one takes its place.
    expect(await advanceClockUntilDone(next.addProductToCart(line(hammer)))).toBe(false)
    sandbox.heal()
    expect(await advanceClockUntilDone(resolvePendingOrder(next))).toBe('not placed')
    // The same `checkoutId` shows that the earlier cart came back and that no new one was made in
    // its place.
    expect(next).toMatchObject({ checkoutId: checkout.checkoutId, totalQuantity: 1, isConfirmingOrder: false })
  })
})

describe('an order is lost, and the order list is empty or incomplete', () => {
  // These are ways in which the service may say that there are no orders. A 200 without entries
  // counts as an empty list, so the order wasn't placed. 404 and 204 might also come from a
  // failure, so the customer is asked to look for the order.
  const emptyAnswers: [name: string, status: number, body?: unknown][] = [
    ['404', 404, { message: 'Nenhum pedido encontrado' }],
    ['204', 204],
    ['{}', 200, {}],
    ['null', 200, { results: null }],
  ]
  const isUnclear = (status: number) => status !== 200

  // `fail` runs after the checkout was created and before the order is sent. A test that needs a
  // broken list from the beginning must set it before calling `lose`. The spy comes last, so it
  // records only notices that follow the first result.
  async function lose(fail: () => unknown) {
    const checkout = await createCheckoutWithPayment(drill)
    sandbox.drop(sendPath)
    fail()
    expect((await advanceClockUntilDone(finishOrder(checkout, ana)))[1]?.returnOrder).toBe('confirmando')
    const noticeSpy = vi.spyOn(OurSnackbar, 'snackBarOf')
    return { checkout, noticeSpy }
  }

  const notices = { unclear: 'confira em Meus Pedidos', 'not placed': 'não foi concluído' }

  // Expects three things together: the outcome, one single notice that fits it, and a cart that
  // can be used again.
  async function expectCartBack({ checkout, noticeSpy }: Awaited<ReturnType<typeof lose>>, outcome: keyof typeof notices) {
    expect(await advanceClockUntilDone(resolvePendingOrder(checkout))).toBe(outcome)
    // The notice comes minutes after the tap, so it stays for 10 s.
    expect(noticeSpy.mock.calls).toEqual([[true, expect.stringContaining(notices[outcome]), { seconds: 10 }]])
    expect(checkout).toMatchObject({ totalQuantity: 1, isConfirmingOrder: false })
  }

  test.each(emptyAnswers)('%s, also before the order: the cart comes back', async (_, status, body) => {
    sandbox.answer(listPath, status, body)
    await expectCartBack(await lose(() => {}), isUnclear(status) ? 'unclear' : 'not placed')
  })

  // Here the list becomes empty only after the checkout was created, whereas in the previous test
  // it was empty from the start. Orders that were there before can't vanish, so the answer proves
  // nothing and the order stays pending. After 25 hours, more than the day that the app waits, the
  // cart comes back.
  test.each(emptyAnswers)(
    '%s, although the customer had orders: the cart only comes back after a day',
    async (_, status, body) => {
      const purchase = await lose(() => sandbox.answer(listPath, status, body))
      expect(await advanceClockUntilDone(resolvePendingOrder(purchase.checkout))).toBe('pending')
      expect(purchase.checkout.isConfirmingOrder).toBe(true)
      vi.setSystemTime(Date.now() + 25 * 60 * 60 * 1000)
      await expectCartBack(purchase, 'unclear')
    },
  )

  test('only before the order: an old order of the same product isn’t taken for the new one', async () => {
    sandbox.answer(listPath, 404)
    const purchase = await lose(() => {})
    // Order 5 wasn't in the earlier answer, so comparing numbers alone would take it for the new
    // order. Its date shows that it is older.
    sandbox.answer(listPath, 200, { results: [{ codPedido: 5, dataPedido: '2026-01-10T10:00:00' }] })
    await expectCartBack(purchase, 'unclear')
  })

  test.each([
    ['it begins with the oldest orders', 10],
    ['the oldest order has left it, and one that is nearly as old has taken its place', 11],
  ])('%s: the customer has to look for the order', async (_, firstDayAfterwards) => {
    // Builds ten orders, whose numbers equal the day of their date. From 10 they run to 19, and
    // from 11 to 20. In the second case, number 20 is new to the app although it isn't the order
    // just sent. A list that begins with the oldest orders may also leave out the newest, so a
    // missing order proves nothing.
    const listOrdersFrom = (firstDay: number) =>
      Array.from({ length: 10 }, (_, i) => ({ codPedido: firstDay + i, dataPedido: `2026-01-${firstDay + i}` }))
    sandbox.answer(listPath, 200, { results: listOrdersFrom(10) })
    const purchase = await lose(() => {})
    sandbox.answer(listPath, 200, { results: listOrdersFrom(firstDayAfterwards) })
    await expectCartBack(purchase, 'unclear')
  })

  test('and then has a new order without a number: the customer has to look for the order', async () => {
    const purchase = await lose(() => sandbox.drop(listPath))
    // `heal` must come before `answer`, because it would also remove the prepared answer.
    sandbox.heal()
    sandbox.answer(listPath, 200, { results: [{ dataPedido: new Date().toISOString() }] })
    await expectCartBack(purchase, 'unclear')
  })
})

test('while an order may still arrive, its payment can’t be changed', async () => {
  const checkout = await createCheckoutWithPayment(drill)
  sandbox.drop(sendPath)
  await advanceClockUntilDone(finishOrder(checkout, ana))
  // An order that is still on its way would be placed with whatever payment the service's cart has
  // then. So the change is refused on the phone, and the service keeps "PX".
  expect(await advanceClockUntilDone(setPayment(checkout, 'B'))).toMatchObject({ response: false })
  expect(findCart(checkout.checkoutId)!.payment).toMatchObject({ type: 'PX' })
})

describe('a customer signs out while their order is being confirmed', () => {
  const bruno = UserModel.fromJson(findCustomer(1003)!.record)
  const getProducts = (checkout: CheckoutController) => checkout.cartProducts.map(({ idProduct }) => idProduct)

  // `notifyListeners` is needed here, because the checkout exchanges the carts and sent orders of
  // the customers only when it hears of the change.
  function signIn(user: UserModel | undefined) {
    scope.userController.user = user
    scope.userController.notifyListeners()
  }

  test.each([
    ['that it was placed', () => sandbox.lose(sendPath), 'recebido', [hammer]],
    [
      'that it wasn’t placed, and finds its products in the cart',
      () => sandbox.drop(sendPath),
      'não foi concluído',
      [hammer, washer],
    ],
  ])('the next one finds nothing of it; the customer who signs in again reads %s', async (_, fail, notice, products) => {
    const checkout = await createCheckoutWithPayment(washer)
    const noticeSpy = vi.spyOn(OurSnackbar, 'snackBarOf')
    fail()
    sandbox.drop(listPath)
    await advanceClockUntilDone(finishOrder(checkout, ana))
    signIn(undefined)
    signIn(bruno)
    // Bruno must be able to fill a cart at once, although the outcome of Ana's order is unknown.
    // Her open order blocks only her own cart.
    expect(await advanceClockUntilDone(checkout.addProductToCart(line(hammer)))).toBe(true)
    expect([checkout.isConfirmingOrder, getProducts(checkout), noticeSpy.mock.calls]).toEqual([false, [hammer], []])
    // Ana's order stays on the phone while Bruno uses it, but her customer number and the order
    // number must not be readable in the storage. That is why the orders of signed-out customers
    // are stored encrypted.
    expect(JSON.stringify({ ...localStorage })).not.toMatch(new RegExp(`${ana.idClient}|${orders[0]!.id}`))

    sandbox.heal()
    signIn(undefined)
    signIn(ana)
    await advanceClockUntilDone(vi.waitFor(() => expect(noticeSpy).toHaveBeenCalled(), { timeout: 200_000 }))
    // An empty task has to wait its turn for the cart's lock, so it ends after the products of the
    // lost order were put back. Without it, the last check could come too early.
    await advanceClockUntilDone(checkout.withCartLock(async () => undefined))
    expect(getNotices(noticeSpy)).toEqual([expect.stringContaining(notice)])
    expect(getProducts(checkout)).toEqual(products)
  })

  test('and in again at once: the app finds an order that arrives late, although the first search is still running', async () => {
    const checkout = await createCheckoutWithPayment(washer)
    const noticeSpy = vi.spyOn(OurSnackbar, 'snackBarOf')
    // Remember the ID now, because the checkout no longer has this cart after the customer signs
    // out, and the order is created later.
    const { checkoutId } = checkout
    sandbox.answer(sendPath, 504)
    void finishOrder(checkout, ana)
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 3000)))
    sandbox.heal()
    setTimeout(() => createOrder(findCart(checkoutId)!), 15_000)
    signIn(undefined)
    signIn(ana)
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 150_000)))
    // Signing in again starts a second search while the first is still running. The list must have
    // one entry, so that the customer isn't told twice about the same order.
    expect(getNotices(noticeSpy)).toEqual([expect.stringContaining(`Pedido ${orders[0]!.id} recebido`)])
    expect([countPlaced(), getProducts(checkout)]).toEqual([1, []])
  })

  test('just before it is sent: it never is, and the products come back when they sign in again', async () => {
    const checkout = await createCheckoutWithPayment(washer)
    // The customer signs out at the last moment, when the order is already stored but not yet
    // sent. `finishOrder` must check once more after this wait, and resolves to the step 'cart'.
    vi.spyOn(durableStorage, 'waitUntilWritten').mockImplementationOnce(async () => signIn(undefined))
    expect(await advanceClockUntilDone(finishOrder(checkout, ana))).toEqual(['cart'])
    signIn(ana)
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 180_000)))
    expect([countPlaced(), checkout.isConfirmingOrder, getProducts(checkout)]).toEqual([0, false, [washer]])
  })

  // Ana's request takes 50 seconds, but Bruno may not wait more than 5. The last wait goes beyond
  // her answer, to check that it neither changes his cart nor leaves her order stored as his.
  test('the next customer doesn’t have to wait for the answer', async () => {
    const checkout = await createCheckoutWithPayment(washer)
    sandbox.delay(sendPath, 50_000)
    const ordering = finishOrder(checkout, ana)
    await vi.waitFor(() => expect(checkout.isConfirmingOrder).toBe(true))
    const start = Date.now()
    signIn(bruno)
    expect(await advanceClockUntilDone(checkout.addProductToCart(line(hammer)))).toBe(true)
    expect(Date.now() - start).toBeLessThan(5000)
    await advanceClockUntilDone(ordering)
    await advanceClockUntilDone(new Promise(resolve => setTimeout(resolve, 60_000)))
    expect([countPlaced(), sentOrder.get(), getProducts(checkout)]).toEqual([1, null, [hammer]])
  })
})

test.each([
  ['PX', 'recebido. Acompanhe o pagamento'],
  ['C', 'recebido. Acompanhe o pagamento'], // the bank may still refuse the card
  ['CP', 'confirmado. Acompanhe em'],
] as const)('if the phone closed the app after an order, the next start reports it once: paid by "%s"', async (type, notice) => {
  const checkout = await createCheckoutWithPayment(drill)
  // Only the phone's copy of the payment gets the new type, because the text of the notice is
  // chosen from what the phone knows.
  checkout.payment = { ...checkout.payment!, type }
  await waitForSavedCart(checkout)
  await advanceClockUntilDone(finishOrder(checkout, ana))
  const noticeSpy = vi.spyOn(OurSnackbar, 'snackBarOf')
  // The first restart reports the order and the second must stay silent. The check below therefore
  // expects exactly one notice.
  for (const _ of [1, 2]) await advanceClockUntilDone(restartApp().recoverCart(ana))
  expect(getNotices(noticeSpy)).toEqual([expect.stringContaining(`Pedido ${orders[0]!.id} ${notice}`)])
})

test.each([
  ['the app was closed before the cart was emptied', []],
  ['only the saved-cart service remembers it', ['cart', 'recordedCart']],
])('an ordered cart doesn’t come back, even if %s', async (_, lostKeys) => {
  const checkout = await createCheckoutWithPayment(drill)
  await waitForSavedCart(checkout)
  await advanceClockUntilDone(finishOrder(checkout, ana))
  // Without these entries, the phone no longer knows the cart, and the service offers its saved
  // copy. The app must recognize it as the ordered one and not restore it.
  for (const key of lostKeys) localStorage.removeItem(key)
  const next = restartApp()
  await advanceClockUntilDone(next.recoverCart(ana))
  expect(next.totalQuantity).toBe(0)
  // A new product goes into a new cart, not into the ordered one.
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
    // Unlike a lost reply, a clear refusal leaves nothing to confirm. `sentOrder` is null again,
    // so the customer can correct the cart and order at once.
    expect([checkout.totalQuantity, countPlaced(), checkout.sentOrder]).toEqual([1, 0, null])
  })

  // The result is 'erro' only if the answer has a readable reason and nothing hints at an order.
  // The number of an order, a conflict (409), a timeout (408) or a page instead of data leave room
  // for a placed order, so the app has to look for it.
  const message = 'Pedido abaixo do valor mínimo.'
  test.each([
    ['a refusal with a reason', 400, { message }, 'erro'],
    ['a reason inside the results', 422, { results: { message } }, 'erro'],
    ['a reason with the number of an order', 400, { results: { message, value: { codPedido: 77 } } }, 'confirmando'],
    ['a cart that was ordered before', 409, { results: { response: false, message } }, 'confirmando'],
    ['a timeout', 408, { message }, 'confirmando'],
    ['an HTML page', 400, '<html>', 'confirmando'],
  ])('needs a clear reason, otherwise the order is being confirmed: %s', async (_, status, body, outcome) => {
    const checkout = await createCheckoutWithPayment(drill)
    sandbox.answer(sendPath, status, body)
    const [, order] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect([order?.returnOrder, checkout.isConfirmingOrder]).toEqual([outcome, outcome !== 'erro'])
  })

  test('is placed after the cart was adapted to the shop’s stock and prices', async () => {
    const checkout = await createCheckoutWithPayment(drill, line(hammer, 3))
    changeProduct(drill, { cashPrice: 200 })
    changeProduct(hammer, { stock: 2 })
    await advanceClockUntilDone(finishOrder(checkout, ana))
    // The cart has 1 drill and 3 hammers. If the update can't load the products, it must throw and
    // leave all 4 units, instead of adapting only a part of the cart.
    sandbox.answer('/carrinho/produto/checkout', 500)
    await expect(advanceClockUntilDone(updateProductsCartFinishOrder(checkout, true))).rejects.toThrow()
    expect(checkout.totalQuantity).toBe(4)
    sandbox.heal()
    await advanceClockUntilDone(updateProductsCartFinishOrder(checkout, true))
    expect(checkout.cartProducts.map(line => [line.idProduct, line.quantity])).toEqual([
      [drill, 1],
      [hammer, 2],
    ])
    // The new price and quantity have changed the totals, so the order review is loaded and the
    // payment chosen again before the second try.
    await loadReview(checkout)
    await setPayment(checkout, 'PX')
    const [reply] = await advanceClockUntilDone(finishOrder(checkout, ana))
    expect(reply).toMatchObject({ response: true })
  })
})

describe('after a refused order, a product that comes in two deliveries, 3 units and 1, is updated as one line', () => {
  const exclusivePrice = { precoPorLink: true, hashPpl: 'TORVALE15' }

  // The units of both deliveries are added up first, 3 + 1 = 4, and then limited by the stock. A
  // stock of 3 gives 3, an unknown stock gives 4, and a stock of 0 removes the line. The price
  // code stays only while units are left at the exclusive price. Otherwise the line goes on at the
  // normal price with the normal stock.
  test.each<[string, { hashPpl?: string; [field: string]: unknown }, [quantity: number, priceCode: string | null][]]>([
    ['3 are in stock', { estoquePermitidoVenda: 3 }, [[3, null]]],
    ['the service doesn’t tell the stock', {}, [[4, null]]],
    ['it is sold out', { estoquePermitidoVenda: 0 }, []],
    ['its exclusive price has ended', { ...exclusivePrice, bitExpiradoPpl: true }, [[4, null]]],
    [
      'its exclusive price has ended, and 3 are in stock',
      { ...exclusivePrice, estoquePermitidoVendaPpl: 0, estoquePermitidoVenda: 3 },
      [[3, null]],
    ],
    ['3 are left at its exclusive price', { ...exclusivePrice, estoquePermitidoVendaPpl: 3 }, [[3, 'TORVALE15']]],
  ])('%s', async (_, fields, expected) => {
    const checkout = await createCheckoutWithPayment(line(washer, 4))
    const cart = findCart(checkout.checkoutId)!
    const idWarranty = cart.lines[0]!.product.warranties[0]!.id
    Object.assign(cart.lines[0]!, { warrantyId: idWarranty, priceCode: fields.hashPpl ?? null })
    // The same product comes in two rows with equal fields. Handling each row by itself would
    // leave a quantity of 3 or 1, or two lines.
    const rows = [3, 1].map(quantity => ({ itens: [{ idProduct: washer, quantity, idWarranty, ...fields }] }))
    sandbox.answer('/carrinho/produto/checkout', 200, { results: { entregas: rows } })
    await advanceClockUntilDone(updateProductsCartFinishOrder(checkout, false))
    expect(cart.lines.map(({ quantity, priceCode }) => [quantity, priceCode])).toEqual(expected)
    // In the case that is sold out, the cart has no lines, and `every` is then true. The expected
    // quantities above cover that case.
    expect(cart.lines.every(({ warrantyId }) => warrantyId === idWarranty)).toBe(true)
  })
})

test('points pay for a part of the order, and the others stay in the account', async () => {
  const checkout = await createCheckoutWithDelivery(drill)
  await setPointsPayment(checkout, true)
  await setPayment(checkout, 'PX')
  // Read the balance after the points were chosen, so that the difference shows only what the
  // order itself takes. 30 % of 229.90 is 68.97, and with one point for each centavo that makes
  // 6897.
  const balance = getPointsBalance(ana.idClient)
  const [reply] = await advanceClockUntilDone(finishOrder(checkout, ana))
  expect(reply).toMatchObject({ response: true })
  expect(balance - getPointsBalance(ana.idClient)).toBe(6897) // 30 % of R$ 229,90
})

describe('the partner who led the customer here', () => {
  // Builds a date in the form 'YYYY-MM-DD 23:59:00' from the UTC day. Counted from the end of that
  // day, `daysAgo(3)` is a little less than three full days ago, so it is within a week.
  const daysAgo = (days: number) => `${new Date(Date.now() - days * 24 * 60 * 60 * 1000).toISOString().slice(0, 10)} 23:59:00`

  // The partner's share depends on the age of the link and on who orders, but the order itself is
  // placed in each row. This also holds if the agreement can't be loaded, where a week applies as
  // it does without an agreement.
  test.each([
    ['earns on an order within the agreed time', 'OFICINAJA', 3, {}, true],
    ['doesn’t earn on a later order', 'OFICINAJA', 9, {}, false],
    ['earns within a week if there is no agreement', 'OUTRO', 3, {}, true],
    ['doesn’t earn on their own order', 'OFICINAJA', 0, { affiliatePartnerId: 'OFICINAJA' }, false],
    ['earns within a week if the agreement can’t be loaded', 'OFICINAJA', 3, {}, true, () => sandbox.drop('/parceiro/')],
  ])('%s', async (_, code, days, userFields, earns, fail?: () => void) => {
    const checkout = await createCheckoutWithPayment(drill)
    checkout.partnerLink = [code, daysAgo(days)]
    fail?.()
    await advanceClockUntilDone(finishOrder(checkout, { ...ana, ...userFields }))
    expect([countPlaced(), orders[0]!.partner]).toEqual([1, earns ? code : undefined])
  })

  test('is forgotten after the order, also if the customer has bought for a company', async () => {
    await saveAffiliates('OFICINAJA', ana.idClient)
    const checkout = await createCheckoutWithPayment(drill)
    // The partner was saved under Ana's own number, while the cart now has the company's.
    // `resetCheckout` must not look under the cart's number, or the partner would stay stored for
    // her next order.
    checkout.clientId = 2001 // the company
    resetCheckout(checkout)
    // `resetCheckout` is called without waiting, so the removal may end later.
    await vi.waitFor(async () => expect(await getAffiliates(ana.idClient)).toEqual([]))
  })
})

test('buying an order again returns false if its code can’t be downloaded', async () => {
  // `doMock` affects only imports that run after it. `remakeOrder` loads this module when it is
  // called, so the import fails as it would without a network. The cleanup lets the next test load
  // the module normally.
  vi.doMock('./operations/pastOrder', () => Promise.reject(new Error('offline')))
  onTestFinished(() => void vi.doUnmock('./operations/pastOrder'))
  expect(await restartApp().remakeOrder('1', String(ana.idClient))).toBe(false)
})

test('buying an order again replaces the cart only if that succeeds', async () => {
  await advanceClockUntilDone(finishOrder(await createCheckoutWithPayment(drill, hammer), ana))
  const { id } = orders[0]!
  // This cart has only the drill, and the earlier order has a drill and a hammer. So the products
  // show whether the cart was replaced. The two failed tries, for another customer's number and
  // without a connection, must leave its one unit.
  const checkout = await createCheckoutWithPayment(drill)
  expect(await checkout.remakeOrder(String(id), '1003')).toBe(false)
  sandbox.drop('/pedido/refazerpedido')
  expect(await checkout.remakeOrder(String(id), String(ana.idClient))).toBe(false)
  sandbox.heal()
  expect(checkout.totalQuantity).toBe(1)
  expect(await checkout.remakeOrder(String(id), String(ana.idClient))).toBe(true)
  expect(checkout.cartProducts.map(({ idProduct }) => idProduct)).toEqual([drill, hammer])

  scope.userController.user = ana
  const fetchSpy = vi.spyOn(sandbox, 'fetch').mockClear()
  const release = sandbox.hold('/pedido/refazerpedido')
  const isRemade = checkout.remakeOrder(String(id), String(ana.idClient))
  // The customer may sign out only once the request is on its way. The answer then arrives for
  // somebody who is no longer signed in, and `remakeOrder` must return false instead of filling
  // the cart.
  await vi.waitFor(() => expect(fetchSpy.mock.calls.some(([{ url }]) => url.includes('/pedido/refazerpedido'))).toBe(true))
  scope.userController.user = undefined
  await release()
  expect(await isRemade).toBe(false)
})
