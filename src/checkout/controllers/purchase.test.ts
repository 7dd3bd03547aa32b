/*
 * Drives the real checkout controllers through whole purchases against an in-memory sandbox
 * service, with requests held, delayed or dropped at chosen moments. A test usually signs Ana in,
 * goes through the delivery step to the payment step, pays, opens the review and sends the order,
 * with a disturbance somewhere in between. No page is rendered, so the tests create and dispose
 * the pages' controllers themselves and follow the navigation through `stack`. They compare what
 * the app holds, what the service has stored in its carts and orders, and which notices were
 * shown. The carts, orders, vouchers and customers are shared between tests, so a test that
 * changes them has to restore them or count from a starting point.
 */
import { Client } from '@stomp/stompjs'
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { WithdrawalModal } from '#/checkout/components/bottomCheckout/WithdrawalModal'
import { WarningChangeShippingMethod } from '#/checkout/components/payment/WarningChangeShippingMethod'
import { AddressModel } from '#/core/models/AddressModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { roundToCents } from '#/core/utils/money'
import { wait } from '#/platform/wait'
import { dialogs } from '#/routes/dialogs'
import { pop, push, stack } from '#/routes/stack'
import { sellers } from '#sandbox/catalogue/vendors'
import { findCart } from '#sandbox/checkout/carts'
import { orders } from '#sandbox/checkout/orders'
import { findVoucher } from '#sandbox/checkout/vouchers'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import { CartController } from './cart/CartController'
import { OrderSelectDeliveryController, selectPickupStore } from './delivery/OrderSelectDeliveryController'
import {
  advanceClockUntilDone,
  ana,
  changeProduct,
  createCardOfAna,
  drill,
  hammer,
  line,
  loadScreen,
  openPages,
  signInAna,
} from './fixtures'
import { setCoupon } from './operations/discounts'
import { refreshLinesInBackground } from './operations/serverCart'
import { OrderSummaryController } from './orderSummary/OrderSummaryController'
import { OrderPaymentController } from './payment/OrderPaymentController'
import { findPlan, toCardWithPlan } from './payment/plans'
import { setPaymentAndOpenReview } from './payment/setPaymentAndOpenReview'

/** A product that costs less than its freight to Manaus. */
const cheapProduct = 1025
/** A product without freight: a delivery costs the same as a pickup. */
const freeShippingProduct = 1016

// Each test goes through the pages of a purchase while something else happens. The order must be what its customer has agreed to.

let notices: string[]
/**
 * The sandbox's list of orders isn't emptied between tests, so its length at the start tells which
 * orders are new.
 */
let orderCountBefore: number
const getPage = () => stack.top?.name
const getCheckout = () => scope.checkoutController
/**
 * New orders stand at the front of the list. With 5 orders before and 6 now, this takes `slice(0,
 * 1)`, so index 0 is the latest order.
 */
const getNewOrders = () => orders.slice(0, orders.length - orderCountBefore)

beforeEach(() => {
  // Otherwise a spy would still have the requests of earlier tests.
  vi.restoreAllMocks()
  localStorage.clear()
  notices = []
  orderCountBefore = orders.length
  // The vouchers outlive a test. Without this, one that was spent on an earlier test's order would
  // still be linked to that order.
  for (const code of ['VALE25', 'VALETUDO']) findVoucher(code)!.order = undefined
  // The callback reads the variable `notices` when it is called, so it writes to the array of the
  // current test. Many tests compare the whole array, so an unexpected notice makes them fail too.
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
  // These tests don't need the channel for the payment's status. After the last test, it would fail to connect.
  vi.spyOn(Client.prototype, 'activate').mockReturnValue()
})

/** Signs Ana in, and leads her through the delivery step to the payment step. */
async function openPaymentStep(product: number, { isPickup = false, isExpress = false } = {}) {
  signInAna()
  await openPages(new CheckoutController()).addProductToCart(line(product))
  const delivery = new OrderSelectDeliveryController(stack.top!.id)
  // The options come from the service, so neither the stores nor the express delivery can be
  // picked before this.
  await vi.waitFor(() => expect(delivery.canChooseDelivery).toBe(true))
  if (isPickup) selectPickupStore(getCheckout().pickupEstablishments[0]!)
  // Index 1 is the second option. It is the express delivery only if the test has enabled that
  // before this step; otherwise leave `isExpress` off.
  if (isExpress) delivery.selectOption(1)
  await delivery.continueToPayment()
  delivery.dispose()
  expect(getPage()).toBe('Paymentpage')
  return new OrderPaymentController()
}

/**
 * Can be called only once the payment has been accepted, because it expects the review on top. The
 * details load in the background, so a test that orders at once also covers an order that
 * overtakes this loading.
 */
function openReview() {
  expect(getPage()).toBe('OrderSummaryPage')
  const review = new OrderSummaryController(stack.top!.id, ana.idClient)
  void review.loadDetailsAndCheckPickup()
  onTestFinished(() => review.dispose())
  return review
}

/** Goes back from the review and opens the cart, which removes the payment. Leaves the cart before the service has done that. */
function leaveCartWhilePaymentIsRemoved() {
  // The order matters: the delay must be set before the cart's controller is created, because that
  // starts the removal. The controller is then disposed while the request still has up to 200 ms
  // to go, so the removal overlaps whatever the test does next.
  pop()
  sandbox.delay('/pagamento/checkout', 200)
  void push('CartPage')
  const cart = new CartController(stack.top!.id)
  pop()
  cart.dispose()
}

/**
 * Builds a new card for each call. The code matters to the sandbox's bank: '333' keeps an order
 * waiting for its decision.
 */
const card = (code: string) => toCardWithPlan(createCardOfAna({ cvvCard: code }), findPlan(1)!)

/**
 * Changes the address in the service and then rebuilds Ana's own list from it, so that both sides
 * agree. Both outlive the test, so the caller has to set the old postal code again.
 */
function setMainZipCode(cep: string) {
  const { addresses } = findCustomer(ana.idClient)!
  Object.assign(addresses.find(({ bitPrincipal }) => bitPrincipal)!, { cep })
  ana.addresses = addresses.map(AddressModel.fromJson)
}

/** Opens the cart above the purchase, as a push message does, and goes back. */
async function visitCart() {
  void push('CartPage')
  const cart = new CartController(stack.top!.id)
  // Waits for the cart's answer before leaving, unlike `leaveCartWhilePaymentIsRemoved`, so that
  // everything the visit could change has been changed when this returns.
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
  cart.dispose()
  pop()
}

describe('a visit to the cart doesn’t change the order', () => {
  test.each([
    ['a pickup, covered by a voucher', true, 'VALETUDO'],
    ['a pickup, paid by PIX', true, ''],
    ['a delivery', false, ''],
  ])('%s', async (_, isPickup, voucher) => {
    const payment = await openPaymentStep(drill, { isPickup })
    if (voucher) {
      // The voucher must be set before `continueWithVoucher`, which stands in for a payment when
      // nothing is left to pay.
      await setCoupon(getCheckout(), voucher)
      await payment.continueWithVoucher()
    } else await payment.payByPix()
    const review = openReview()
    // Copies the values before the visit. The checkout is one shared object, so reading them
    // afterwards would compare it with itself.
    const { paymentTotalValue, shippingValue, paymentType } = getCheckout()
    await visitCart()
    await review.reloadTotalsAndCheckOrder()
    expect(getCheckout()).toMatchObject({ pickupSelected: isPickup, paymentTotalValue, shippingValue, paymentType })
    await review.finishOrder()
    expect([getPage(), notices]).toEqual(['FinishOrderPage', []])
    expect(getNewOrders()).toMatchObject([{ total: paymentTotalValue }])
    // Looks at the cart that the service has stored: the app could still show a pickup while the
    // service had switched to a delivery. A store is set exactly when the order is a pickup.
    expect(findCart(getCheckout().sentOrder!.checkoutId)!.delivery.storeId !== null).toBe(isPickup)
  })
})

test('a visit to the cart doesn’t remove a payment while the invoice data are missing; a voucher that covers the order needs them too', async () => {
  const { document } = ana
  // Without a document, `openReviewOrInvoiceForm` opens the invoice form instead of the review.
  // Ana is shared by the tests, so her document is put back at the end, even if an expectation
  // fails.
  ana.document = ''
  onTestFinished(() => void Object.assign(ana, { document }))
  const payment = await openPaymentStep(drill)
  await payment.payByPix()
  expect(getPage()).toBe('NFPage')
  await visitCart()
  // The invoice form lies between the payment and the review, so a visit to the cart from here
  // must keep the payment just as one from the review does.
  expect(findCart(getCheckout().checkoutId)!.payment).toMatchObject({ type: 'PX' })
  pop()
  await setCoupon(getCheckout(), 'VALETUDO')
  await payment.continueWithVoucher()
  expect(getPage()).toBe('NFPage')
})

// The second payment is wrapped in a function because its card needs a plan, which is looked up
// when the test pays and not when this table is built.
test.each([
  ['PIX', (payment: OrderPaymentController) => payment.payByPix()],
  ['a card', () => setPaymentAndOpenReview('C', [card('123')])],
])(
  'a visit to the cart doesn’t change a payment by %s, even if a voucher covers the order at the postal code that is tried out there',
  async (_, pay) => {
    const { zipCode } = ana.mainAddress!
    setMainZipCode('69010-060')
    onTestFinished(() => setMainZipCode(zipCode))
    const payment = await openPaymentStep(cheapProduct)
    expect(await setCoupon(getCheckout(), 'VALE25')).toContain('sucesso')
    await pay(payment)
    const review = openReview()
    const { paymentType, paymentTotalValue } = getCheckout()
    // Checks the premise: at Ana's own postal code the freight leaves something to pay after the
    // voucher. At the code that is tried out next, the voucher would cover everything, and a
    // payment could be dropped as needless.
    expect(paymentTotalValue).toBeGreaterThan(0)
    scope.userController.setZipCodeShippingSimulator('01310100')
    await visitCart()
    await review.reloadTotalsAndCheckOrder()
    expect(getCheckout()).toMatchObject({ paymentType, paymentTotalValue })
    await review.finishOrder()
    expect([notices, getNewOrders()]).toMatchObject([[], [{ total: paymentTotalValue }]])
  },
)

describe('loading the cart while an order is being sent doesn’t change its pickup', () => {
  // Pickup and delivery cost the same for this product, so no comparison of prices would reveal a
  // lost pickup. Only the store in the saved order does.
  const isOrderPickedUp = () => !!getNewOrders()[0]?.deliveries[0]?.storeId
  let payment: OrderPaymentController
  let review: OrderSummaryController

  beforeEach(async () => {
    payment = await openPaymentStep(freeShippingProduct, { isPickup: true })
    await payment.payByPix()
    review = openReview()
  })

  /** Slows down the service, so that the order would get the delivery of a request for the cart if the app allowed that. */
  function slowDownService() {
    // The cart's request is delayed by 100 ms and the order by 300 ms, so a cart that is loaded
    // together with the order gets through while the order is still on its way.
    sandbox.delay('screen=carrinho', 100)
    sandbox.delay('/pedido/gravar', 300)
  }

  test.each([
    ['while the order waits for the list of orders', () => {}],
    ['while the service is slow', slowDownService],
  ])('%s', async (_, prepareService) => {
    const release = sandbox.hold('/pedido/listar')
    const fetchSpy = vi.spyOn(sandbox, 'fetch')
    const ordering = review.finishOrder()
    // Goes on only when the order is really waiting for the held list. Otherwise the cart might
    // load before the ordering had begun, and the test would prove nothing.
    await vi.waitFor(() => expect(fetchSpy.mock.calls.some(([{ url }]) => url.includes('/pedido/listar'))).toBe(true))
    prepareService()
    const looking = loadScreen(getCheckout(), 'carrinho')
    // In the first case, the cart is fully loaded before the order goes on. In the slow case, it
    // stays under way so that it overlaps the sending.
    if (prepareService !== slowDownService) await looking
    await release()
    await Promise.all([ordering, looking])
    expect([notices, getPage(), isOrderPickedUp()]).toEqual([[], 'FinishOrderPage', true])
  })

  test('also if the cart is loaded a second time while the order is being sent', async () => {
    const release = sandbox.hold('/pedido/listar')
    const ordering = review.finishOrder()
    slowDownService()
    const looking = loadScreen(getCheckout(), 'carrinho')
    await release()
    // The second loading starts about 50 ms after the release, well within the 300 ms that the
    // order takes, so it falls into the sending.
    await wait(50)
    await Promise.all([ordering, looking, loadScreen(getCheckout(), 'carrinho')])
    expect([notices, getPage(), isOrderPickedUp()]).toEqual([[], 'FinishOrderPage', true])
  })

  test('also if the app loads it again and again, because the service hasn’t told its products', async () => {
    // Fakes just the listed timers, so that the 12 seconds of the slow order pass at once. Code
    // that waits on them needs `advanceClockUntilDone`, or it would never finish.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
    onTestFinished(() => void vi.useRealTimers())
    sandbox.drop('recuperaCarrinho')
    refreshLinesInBackground(getCheckout())
    await advanceClockUntilDone(wait(1000))
    // The service works again for the order, but the refresh that has been failing for a second
    // may still have its next attempt planned. The long sending gives that attempt time to run.
    sandbox.heal()
    sandbox.delay('/pedido/gravar', 12_000)
    await advanceClockUntilDone(review.finishOrder())
    expect([notices, getPage(), isOrderPickedUp()]).toEqual([[], 'FinishOrderPage', true])
  })

  test('also if a push message opens the cart’s page', async () => {
    const release = sandbox.hold('/pedido/listar')
    const ordering = review.finishOrder()
    slowDownService()
    void push('CartPage')
    const cart = new CartController(stack.top!.id)
    onTestFinished(() => cart.dispose())
    await release()
    await ordering
    expect([getPage(), isOrderPickedUp()]).toEqual(['FinishOrderPage', true])
  })

  test('also if the cart was left while an earlier payment was being removed', async () => {
    // The removal of the first payment is still delayed when the second one is saved, so the order
    // has to survive an answer that belongs to the earlier payment.
    leaveCartWhilePaymentIsRemoved()
    await payment.payByPix()
    slowDownService()
    await openReview().finishOrder()
    expect([notices, getPage(), isOrderPickedUp()]).toEqual([[], 'FinishOrderPage', true])
  })

  test('also if it is loaded twice in the same way', async () => {
    // The first loading is complete, so the second asks for exactly what the app already has. It
    // must still not slip in between the reload and the order.
    await loadScreen(getCheckout(), 'carrinho')
    slowDownService()
    const looking = loadScreen(getCheckout(), 'carrinho')
    await review.reloadTotalsAndCheckOrder()
    await Promise.all([review.finishOrder(), looking])
    expect([notices, getPage(), isOrderPickedUp()]).toEqual([[], 'FinishOrderPage', true])
  })
})

describe('a page that was left before its answer came doesn’t change the plans of a card', () => {
  const openCart = () => new CartController(stack.top!.id)

  async function changeCart() {
    const cart = openCart()
    await vi.waitFor(() => expect(cart.isLoading).toBe(false))
    // With a stock of 1, the service refuses a larger quantity. The change isn't awaited, because
    // its request is held until the page has been left.
    changeProduct(hammer, { stock: 1 })
    void cart.incrementProduct(cart.items[0]!)
    return cart
  }

  async function openDelivery() {
    const fetchSpy = vi.spyOn(sandbox, 'fetch')
    const delivery = new OrderSelectDeliveryController(stack.top!.id)
    // Returns once the request is out. If the page were left earlier, no late answer would exist
    // to test.
    await vi.waitFor(() => expect(fetchSpy.mock.calls.some(([{ url }]) => url.includes('/cliente'))).toBe(true))
    return delivery
  }

  // The third value selects the request to hold. 'PUT' lets the cart load normally and holds just
  // the change of quantity, which `changeCart` needs because it first waits for the loaded cart.
  test.each([
    ['the cart’s page', 'CartPage', 'screen=carrinho', openCart],
    ['the cart’s page, with a refused change', 'CartPage', 'PUT', changeCart],
    ['the delivery step', 'OrderSelectDeliveryPage', '/carrinhosessao/cliente', openDelivery],
  ] as const)('%s', async (_, name, request, open) => {
    const payment = await openPaymentStep(hammer, { isPickup: true })
    await payment.payBySavedCard(card(''))
    const { installments } = getCheckout()
    // A completed visit must keep the plans too. This also rules out that the visit, and not the
    // late answer below, is what changes them.
    await visitCart()
    expect(getCheckout().installments).toEqual(installments)
    void push(name)
    const release = sandbox.hold(request)
    const left = await open()
    pop()
    left.dispose()
    await release()
    // Nothing can be awaited here, since the page is gone. The pause gives its late answer time to
    // do harm before the plans are compared.
    await wait(50)
    expect([getPage(), getCheckout().installments, getCheckout().pickupSelected]).toEqual([
      'SelectInstallmentsPage',
      installments,
      true,
    ])
  })
})

describe('a customer adds a product', () => {
  const cartChangedNotice = expect.stringContaining('Seu carrinho mudou')

  test('before the payment: they have to choose the delivery again', async () => {
    const payment = await openPaymentStep(drill, { isPickup: true })
    void push('ProductDetailPage', { productId: hammer })
    await getCheckout().addProductToCart(line(hammer))
    pop()
    // A rendered page would do this when it comes back to the top; here the test has to call it.
    await payment.reloadOrGoBackToChangedStep()
    expect([getPage(), notices]).toEqual(['OrderSelectDeliveryPage', [cartChangedNotice]])
    expect(scope.userController.revalidateDelivery).toBe(true)
  })

  test('just before the tap that pays: they see the cart again, even if the answer about the product comes late', async () => {
    const payment = await openPaymentStep(drill)
    const { lines } = findCart(getCheckout().checkoutId)!
    const release = sandbox.hold('/carrinho/produto')
    void getCheckout().addProductToCart(line(hammer))
    // The service has already stored the second product although its answer is held. The payment
    // therefore starts while the service's cart has two lines and the app doesn't know it yet.
    await vi.waitFor(() => expect(lines).toHaveLength(2))
    const paid = payment.payByPix()
    await release()
    await paid
    expect([getPage(), notices]).toEqual(['CartPage', [cartChangedNotice]])
  })

  test('that is already in the cart: they can continue, and the pickup store stays', async () => {
    const payment = await openPaymentStep(drill, { isPickup: true })
    const { establishmentPickup } = getCheckout()
    await getCheckout().addProductToCart(line(drill))
    await payment.payByPix()
    expect([getPage(), getCheckout().establishmentPickup]).toEqual(['OrderSummaryPage', establishmentPickup])
  })

  test('while the bank checks the card: the product stays in the new cart', async () => {
    await openPaymentStep(drill)
    await setPaymentAndOpenReview('C', [card('333')])
    const review = openReview()
    await review.finishOrder()
    // The order has been sent, but its result is open. A product that is added now must go to a
    // new cart, which the reset below has to leave alone.
    expect(review.isWaitingForBank).toBe(true)
    expect(await getCheckout().addProductToCart(line(hammer))).toBe(true)
    review.openResultAndResetCheckout()
    expect([getNewOrders().length, getPage(), getCheckout().cartProducts]).toEqual([1, 'FinishOrderPage', [line(hammer)]])
  })
})

test('if a voucher covers the order, an earlier payment without an answer is removed', async () => {
  const payment = await openPaymentStep(hammer)
  // The answer to the payment is lost, so the app can't know whether PIX was saved. The order must
  // end with type 'CP' and not with that leftover payment.
  sandbox.lose('/pagamento?')
  await payment.payByPix()
  sandbox.heal()
  await setCoupon(getCheckout(), 'VALETUDO')
  await payment.continueWithVoucher()
  await openReview().finishOrder()
  expect(getNewOrders()).toMatchObject([{ payment: { type: 'CP' } }])
})

describe('a coupon that was added on the store’s site', () => {
  // Writes straight to the service's cart, so the app learns of the coupon only when it next loads
  // the totals.
  const addCouponOnSite = (couponCode: string) => Object.assign(findCart(getCheckout().checkoutId)!, { couponCode })

  test('and covers the order leads back to the payment step, because a card has nothing to pay', async () => {
    const payment = await openPaymentStep(hammer)
    await payment.payBySavedCard(card(''))
    addCouponOnSite('VALETUDO')
    // The old totals don't show a voucher, so the payment is tried. The reloaded total is 0, which
    // differs from the shown price: the refusal names R$ 0,00, and because the order is now
    // covered, the pages above the payment step are closed.
    await setPaymentAndOpenReview('C', [card('123')])
    expect([getPage(), payment.isCoveredByVoucher, notices]).toEqual(['Paymentpage', true, [expect.stringContaining('R$ 0,00')]])
  })

  test('changes the total: the customer reads that, and only the next tap pays', async () => {
    const payment = await openPaymentStep(hammer)
    addCouponOnSite('TORVALE10')
    await payment.payByPix()
    expect([getPage(), notices]).toEqual(['Paymentpage', [expect.stringContaining('O valor da compra mudou')]])
    // The refused attempt has already loaded the new totals, so they now count as the price the
    // customer has seen, and the same comparison finds no difference.
    await payment.payByPix()
    expect(getPage()).toBe('OrderSummaryPage')
  })
})

/** Changes the value of a voucher until the end of the test. */
function changeVoucher(code: string, value: number) {
  const voucher = findVoucher(code)!
  const { value: originalValue } = voucher
  onTestFinished(() => void Object.assign(voucher, { value: originalValue }))
  voucher.value = value
}

/** Until the end of the test, the service adds an amount to its prices. The amount depends on how often it has answered. */
function raisePrices(getAmount: (answerCount: number) => number) {
  // Takes the original function before the spy replaces it. Calling `sandbox.fetch` inside
  // `answer` would make it call itself forever.
  const { fetch } = sandbox
  let answerCount = 0
  const answer = async (request: Request) => {
    const response = await fetch(request)
    // Other requests pass unchanged and aren't counted, so `answerCount` is the number of answers
    // with checkout prices.
    if (!request.url.includes('/carrinho/produto/checkout/v2')) return response
    answerCount++
    const text = await response.text()
    const raisePrice = (_: string, key: string, price: string) => `${key}${Number(price) + getAmount(answerCount)}`
    // Adds the amount to each matching price in the text: with 0.01, `"valorTotalVista":100`
    // becomes `"valorTotalVista":100.01`. Product prices change as well as totals. The old
    // response is passed on for its status and headers.
    return new Response(text.replace(/("(?:precoAVista|valorTotalVista|valorTotalPrazo)":)([\d.]+)/g, raisePrice), response)
  }
  vi.spyOn(sandbox, 'fetch').mockImplementation(answer)
}

/** Each answer has a larger fraction, but never half a cent. */
const addFractionsOfCents = () => raisePrices(answerCount => 0.004 - 0.003 / answerCount)

test.each([
  ['before the payment is saved', 3, 'O valor da compra mudou'],
  ['after the payment is saved', 4, 'O pagamento mudou'],
])('if an order costs one cent more, and the service says so %s, the customer has to agree', async (_, firstAnswer, notice) => {
  // Answers before `firstAnswer` keep their price: with 3, the first two are unchanged and the
  // third costs a cent more. The numbers depend on how often the app loads its totals, so an added
  // or removed request shifts the moment that is tested.
  raisePrices(answerCount => (answerCount < firstAnswer ? 0 : 0.01))
  const payment = await openPaymentStep(hammer)
  await payment.payByPix()
  if (getPage() === 'OrderSummaryPage') await openReview().finishOrder()
  const productNotice = expect.stringContaining('O preço mudou: Martelo')
  expect([getPage(), notices]).toEqual(['Paymentpage', [productNotice, expect.stringContaining(notice)]])
  expect(getNewOrders()).toEqual([])
})

test('a voucher that leaves one cent doesn’t cover the order', async () => {
  const payment = await openPaymentStep(hammer)
  // One cent of the price in instalments remains. `isCoveredByVoucher` compares the rounded rest
  // with 0, and 0.01 is more than that.
  changeVoucher('VALE25', getCheckout().totalValueDeadline - 0.01)
  await setCoupon(getCheckout(), 'VALE25')
  expect([payment.isCoveredByVoucher, payment.isCardRequired]).toEqual([false, true])
})

describe('fractions of a cent', () => {
  test.each([
    ['PIX', '', 'PX'],
    ['a voucher that covers everything', 'VALETUDO', 'CP'],
  ])('don’t count as a new price, and needn’t be paid: an order by %s', async (_, voucher, type) => {
    // The added amounts are 0.001, 0.0025, 0.003 and so on, below 0.004. Unrounded prices would
    // thus differ at every loading, but rounded to cents they stay the same.
    addFractionsOfCents()
    const payment = await openPaymentStep(hammer)
    if (voucher) {
      await setCoupon(getCheckout(), voucher)
      await payment.continueWithVoucher()
    } else await payment.payByPix()
    await openReview().finishOrder()
    expect([getPage(), notices]).toEqual(['FinishOrderPage', []])
    expect(getNewOrders()).toMatchObject([{ payment: { type } }])
  })

  test('can’t be paid by PIX if a voucher covers the rest of the cash price', async () => {
    addFractionsOfCents()
    const payment = await openPaymentStep(hammer)
    // At most a fraction of a cent of the cash price remains, which rounds to 0, while the price
    // in instalments still leaves something. So the order isn't covered, yet only a card has an
    // amount to charge.
    changeVoucher('VALE25', roundToCents(getCheckout().totalValue))
    await setCoupon(getCheckout(), 'VALE25')
    expect([payment.isCoveredByVoucher, payment.isCardRequired]).toEqual([false, true])
  })
})

describe('if the chosen delivery is no longer on offer, the customer has to choose again', () => {
  test('before the order, even if a voucher covers it', async () => {
    const payment = await openPaymentStep(drill, { isPickup: true })
    await setCoupon(getCheckout(), 'VALETUDO')
    await payment.continueWithVoucher()
    const review = openReview()
    const cart = findCart(getCheckout().checkoutId)!
    // Takes the chosen store off the offer after the review was opened, so the order itself has to
    // notice it.
    cart.lostStoreId = cart.delivery.storeId!
    await review.finishOrder()
    await vi.waitFor(() => expect(dialogs.list).toMatchObject([{ component: WithdrawalModal }]))
    dialogs.list[0]!.close(true)
    await vi.waitFor(() => expect(getPage()).toBe('OrderSelectDeliveryPage'))
    expect(getNewOrders()).toEqual([])
  })

  test('before the payment', async () => {
    Data.genericConfig.habilitaEntregaZuno = true
    const payment = await openPaymentStep(hammer, { isExpress: true })
    expect(getCheckout().deliveryChoice?.method).toBe('express')
    // PIX doesn't imply consent to another delivery, as a billet does, so the lost express
    // delivery sends the customer back.
    changeProduct(hammer, { expressDelivery: false })
    await payment.payByPix()
    expect([getPage(), notices]).toEqual(['OrderSelectDeliveryPage', [expect.stringContaining('A entrega mudou')]])
  })
})

/** Returns the total in instalments with the ordinary delivery, while the express delivery is chosen. */
function getOrdinaryTotal() {
  const { deliveryOptions } = getCheckout().resumeOrderModel!
  return deliveryOptions.find(({ optionZuno }) => !optionZuno)!.totalValueDeadlineOptional
}

// With one cent less than the express cash price, the voucher leaves something to pay now, but
// nothing at the cheaper ordinary freight. With one cent less than the ordinary total in
// instalments, that total keeps 0.01 while the cash price reaches 0. A billet is paid in cash, so
// `setPaymentAndCheckTotals` doesn't count the change as agreed in either case.
test.each([
  ['the cash price and the price in instalments', () => getCheckout().totalValue - 0.01, () => {}],
  ['only the cash price', () => getOrdinaryTotal() - 0.01, () => {}],
  ['the cash price except for a fraction of a cent', () => getOrdinaryTotal() - 0.01, addFractionsOfCents],
])(
  'a billet for an express order leads back to the delivery if a voucher covers %s at the ordinary freight',
  async (_, getVoucherValue, prepareService) => {
    Data.genericConfig.habilitaEntregaZuno = true
    const payment = await openPaymentStep(hammer, { isExpress: true })
    // The value is worked out before `prepareService` runs, so it comes from prices without added
    // fractions.
    changeVoucher('VALE25', getVoucherValue())
    prepareService()
    await setCoupon(getCheckout(), 'VALE25')
    expect([payment.isCoveredByVoucher, payment.isCardRequired]).toEqual([false, false])
    // Not awaited yet: the payment waits for the dialog, which has to be answered first.
    const paid = payment.payByBillet()
    await vi.waitFor(() => expect(dialogs.list).toMatchObject([{ component: WarningChangeShippingMethod }]))
    dialogs.list[0]!.close(true)
    await paid
    expect([getPage(), notices]).toEqual(['OrderSelectDeliveryPage', [expect.stringContaining('A entrega mudou')]])
  },
)

describe('after a billet, the express delivery can be chosen again', () => {
  let payment: OrderPaymentController

  beforeEach(async () => {
    Data.genericConfig.habilitaEntregaZuno = true
    payment = await openPaymentStep(hammer, { isExpress: true })
  })

  async function payByBillet() {
    const paid = payment.payByBillet()
    await vi.waitFor(() => expect(dialogs.list).toMatchObject([{ component: WarningChangeShippingMethod }]))
    dialogs.list[0]!.close(true)
    // Wrapped in an object because an async function that returns a promise waits for it. The
    // caller would then get control only after the billet was saved, too late to go back
    // meanwhile.
    return { paid }
  }

  test('if the customer went back while the billet was being saved', async () => {
    sandbox.delay('/pagamento?', 200)
    const { paid } = await payByBillet()
    // After 50 of the 200 ms, the billet is still being saved when the customer leaves the payment
    // step.
    await wait(50)
    pop()
    const delivery = new OrderSelectDeliveryController(stack.top!.id)
    onTestFinished(() => delivery.dispose())
    await paid
    await vi.waitFor(() => expect(delivery.canChooseDelivery).toBe(true))
    delivery.selectOption(1)
    await delivery.continueToPayment()
    expect([getPage(), notices, findCart(getCheckout().checkoutId)!.delivery.isExpress]).toEqual(['Paymentpage', [], true])
  })

  test('even if an earlier payment was being removed meanwhile', async () => {
    await payment.payByPix()
    leaveCartWhilePaymentIsRemoved()
    await (await payByBillet()).paid
    // The late removal was meant for the PIX payment and must not take the billet with it.
    expect([getPage(), findCart(getCheckout().checkoutId)!.payment]).toMatchObject(['OrderSummaryPage', { type: 'B' }])
    pop()
    await payment.reloadOrGoBackToChangedStep()
    // Back at the payment step, the reload has to restore the express delivery that the billet had
    // turned into an ordinary one.
    expect(getCheckout().resumeOrderModel?.isZunoDelivery).toBe(true)
  })
})

test('an order isn’t sent if the seller has changed since the review was opened', async () => {
  const payment = await openPaymentStep(drill)
  await payment.payByPix()
  const review = openReview()
  // The review still shows the old seller. The order has to compare it with the service's current
  // data before anything is sent.
  changeProduct(drill, { seller: sellers[0]! })
  await review.finishOrder()
  expect([getNewOrders(), getPage()]).toEqual([[], 'CartPage'])
  expect(notices[0]).toContain(`agora é vendido por ${sellers[0]!.name}`)
})
