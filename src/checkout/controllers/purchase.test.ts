import { Client } from '@stomp/stompjs'
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { WithdrawalModal } from '#/checkout/components/bottomCheckout/WithdrawalModal'
import { WarningChangeShippingMethod } from '#/checkout/components/payment/WarningChangeShippingMethod'
import { AddressModel } from '#/core/models/AddressModel'
import { OurSnackbar } from '#/core/OurSnackbar'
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
import { findPlan, withPlan } from './payment/plans'
import { setPaymentAndOpenReview } from './payment/setPaymentAndOpenReview'

/** Costs less than its freight to Manaus. */
const small = 1025
/** Costs the same to be delivered as to be picked up. */
const free = 1016

// A purchase as its pages walk it, with something that comes between. An order is what its customer has agreed to.

let notices: string[]
let before: number
const page = () => stack.top?.name
const checkout = () => scope.checkoutController
const ordered = () => orders.slice(0, orders.length - before)

beforeEach(() => {
  // a spy that stays remembers the requests of the tests before
  vi.restoreAllMocks()
  localStorage.clear()
  notices = []
  before = orders.length
  for (const code of ['VALE25', 'VALETUDO']) findVoucher(code)!.order = undefined
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
  // nobody waits for the channel of a payment: after the last test it would find no page to connect from
  vi.spyOn(Client.prototype, 'activate').mockReturnValue()
})

/** Ana at the payment step, after "Continuar" at the delivery step. */
async function toPayment(product: number, { isPickup = false, isExpress = false } = {}) {
  signInAna()
  await openPages(new CheckoutController()).addProductToCart(line(product))
  const delivery = new OrderSelectDeliveryController(stack.top!.id)
  await vi.waitFor(() => expect(delivery.isReady).toBe(true))
  if (isPickup) selectPickupStore(checkout().pickupEstablishments[0]!)
  if (isExpress) delivery.selectOption(1)
  await delivery.funcContinue()
  delivery.dispose()
  expect(page()).toBe('Paymentpage')
  return new OrderPaymentController()
}

function openReview() {
  expect(page()).toBe('OrderSummaryPage')
  const review = new OrderSummaryController(stack.top!.id, ana.idClient)
  void review.start()
  onTestFinished(() => review.dispose())
  return review
}

/** Back from the review the customer opens the cart, which removes the payment, and leaves it before the service has done so. */
function leaveWhileTakenBack() {
  pop()
  sandbox.delay('/pagamento/checkout', 200)
  void push('CartPage')
  const cart = new CartController(stack.top!.id)
  pop()
  cart.dispose()
}

const card = (code: string) => withPlan(createCardOfAna({ cvvCard: code }), findPlan(1)!)

function moveTo(cep: string) {
  const { addresses } = findCustomer(ana.idClient)!
  Object.assign(addresses.find(({ bitPrincipal }) => bitPrincipal)!, { cep })
  ana.addresses = addresses.map(AddressModel.fromJson)
}

/** A message opens the cart over the purchase; the customer comes back from there. */
async function lookAtCart() {
  void push('CartPage')
  const cart = new CartController(stack.top!.id)
  await vi.waitFor(() => expect(cart.isLoading).toBe(false))
  cart.dispose()
  pop()
}

describe('a look at the cart changes nothing', () => {
  test.each([
    ['a pickup, covered by a voucher', true, 'VALETUDO'],
    ['a pickup, paid by PIX', true, ''],
    ['a delivery', false, ''],
  ])('%s', async (_, isPickup, voucher) => {
    const payment = await toPayment(drill, { isPickup })
    if (voucher) {
      await setCoupon(checkout(), voucher)
      await payment.continueWithVoucher()
    } else await payment.payByPix()
    const review = openReview()
    const { paymentTotalValue, shippingValue, paymentType } = checkout()
    await lookAtCart()
    await review.onReturn()
    expect(checkout()).toMatchObject({ pickupSelected: isPickup, paymentTotalValue, shippingValue, paymentType })
    await review.finishOrder()
    expect([page(), notices]).toEqual(['FinishOrderPage', []])
    expect(ordered()).toMatchObject([{ total: paymentTotalValue }])
    expect(findCart(checkout().sentOrder!.checkoutId)!.delivery.storeId !== null).toBe(isPickup)
  })
})

test('nor a payment that waits for the invoice data, which a voucher that pays for everything needs too', async () => {
  const { document } = ana
  ana.document = ''
  onTestFinished(() => void Object.assign(ana, { document }))
  const payment = await toPayment(drill)
  await payment.payByPix()
  expect(page()).toBe('NFPage')
  await lookAtCart()
  expect(findCart(checkout().checkoutId)!.payment).toMatchObject({ type: 'PX' })
  pop()
  await setCoupon(checkout(), 'VALETUDO')
  await payment.continueWithVoucher()
  expect(page()).toBe('NFPage')
})

test.each([
  ['PIX', (payment: OrderPaymentController) => payment.payByPix()],
  ['a card', () => setPaymentAndOpenReview('C', [card('123')])],
])('nor %s, though a voucher would cover the order at the postal code that is tried', async (_, pay) => {
  const { zipCode } = ana.mainAddress!
  moveTo('69010-060')
  onTestFinished(() => moveTo(zipCode))
  const payment = await toPayment(small)
  expect(await setCoupon(checkout(), 'VALE25')).toContain('sucesso')
  await pay(payment)
  const review = openReview()
  const { paymentType, paymentTotalValue } = checkout()
  expect(paymentTotalValue).toBeGreaterThan(0)
  scope.userController.setZipCodeShippingSimulator('01310100')
  await lookAtCart()
  await review.onReturn()
  expect(checkout()).toMatchObject({ paymentType, paymentTotalValue })
  await review.finishOrder()
  expect([notices, ordered()]).toMatchObject([[], [{ total: paymentTotalValue }]])
})

describe('nor does one that comes before the order is out', () => {
  const isPickedUp = () => !!ordered()[0]?.deliveries[0]?.storeId
  let payment: OrderPaymentController
  let review: OrderSummaryController

  beforeEach(async () => {
    payment = await toPayment(free, { isPickup: true })
    await payment.payByPix()
    review = openReview()
  })

  /** The service takes up a look so late that an order which doesn't wait for it gets its delivery. */
  function slowDown() {
    sandbox.delay('screen=carrinho', 100)
    sandbox.delay('/pedido/gravar', 300)
  }

  test.each([
    ['while the order waits for the list of orders', () => {}],
    ['as slow as the order', slowDown],
  ])('%s', async (_, slow) => {
    const release = sandbox.hold('/pedido/listar')
    const asked = vi.spyOn(sandbox, 'fetch')
    const ordering = review.finishOrder()
    await vi.waitFor(() => expect(asked.mock.calls.some(([{ url }]) => url.includes('/pedido/listar'))).toBe(true))
    slow()
    const looking = loadScreen(checkout(), 'carrinho')
    if (slow !== slowDown) await looking
    await release()
    await Promise.all([ordering, looking])
    expect([notices, page(), isPickedUp()]).toEqual([[], 'FinishOrderPage', true])
  })

  test('and once more while the order waits for that look', async () => {
    const release = sandbox.hold('/pedido/listar')
    const ordering = review.finishOrder()
    slowDown()
    const looking = loadScreen(checkout(), 'carrinho')
    await release()
    await wait(50)
    await Promise.all([ordering, looking, loadScreen(checkout(), 'carrinho')])
    expect([notices, page(), isPickedUp()]).toEqual([[], 'FinishOrderPage', true])
  })

  test('again and again, since nobody tells what the cart holds', async () => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date', 'performance'] })
    onTestFinished(() => void vi.useRealTimers())
    sandbox.drop('recuperaCarrinho')
    refreshLinesInBackground(checkout())
    await advanceClockUntilDone(wait(1000))
    sandbox.heal()
    sandbox.delay('/pedido/gravar', 12_000)
    await advanceClockUntilDone(review.finishOrder())
    expect([notices, page(), isPickedUp()]).toEqual([[], 'FinishOrderPage', true])
  })

  test('on the cart’s page, which a message opens', async () => {
    const release = sandbox.hold('/pedido/listar')
    const ordering = review.finishOrder()
    slowDown()
    void push('CartPage')
    const cart = new CartController(stack.top!.id)
    onTestFinished(() => cart.dispose())
    await release()
    await ordering
    expect([page(), isPickedUp()]).toEqual(['FinishOrderPage', true])
  })

  test('on a cart that was left while the payment before was being taken back', async () => {
    leaveWhileTakenBack()
    await payment.payByPix()
    slowDown()
    await openReview().finishOrder()
    expect([notices, page(), isPickedUp()]).toEqual([[], 'FinishOrderPage', true])
  })

  test('and is the second one, which asks for nothing new', async () => {
    await loadScreen(checkout(), 'carrinho')
    slowDown()
    const looking = loadScreen(checkout(), 'carrinho')
    await review.onReturn()
    await Promise.all([review.finishOrder(), looking])
    expect([notices, page(), isPickedUp()]).toEqual([[], 'FinishOrderPage', true])
  })
})

describe('nor the plans of a card, though the answer comes after the page was left:', () => {
  const openCart = () => new CartController(stack.top!.id)

  async function changeCart() {
    const cart = openCart()
    await vi.waitFor(() => expect(cart.isLoading).toBe(false))
    changeProduct(hammer, { stock: 1 })
    void cart.incrementProduct(cart.items[0]!)
    return cart
  }

  async function openDelivery() {
    const asked = vi.spyOn(sandbox, 'fetch')
    const delivery = new OrderSelectDeliveryController(stack.top!.id)
    await vi.waitFor(() => expect(asked.mock.calls.some(([{ url }]) => url.includes('/cliente'))).toBe(true))
    return delivery
  }

  test.each([
    ['a look at the cart', 'CartPage', 'screen=carrinho', openCart],
    ['a change of it that is refused', 'CartPage', 'PUT', changeCart],
    ['the delivery step', 'OrderSelectDeliveryPage', '/carrinhosessao/cliente', openDelivery],
  ] as const)('%s', async (_, name, request, open) => {
    const payment = await toPayment(hammer, { isPickup: true })
    await payment.payBySavedCard(card(''))
    const { installments } = checkout()
    await lookAtCart()
    expect(checkout().installments).toEqual(installments)
    void push(name)
    const release = sandbox.hold(request)
    const left = await open()
    pop()
    left.dispose()
    await release()
    await wait(50)
    expect([page(), checkout().installments, checkout().pickupSelected]).toEqual(['SelectInstallmentsPage', installments, true])
  })
})

describe('who has bought something more', () => {
  const cartMoved = expect.stringContaining('Seu carrinho mudou')

  test('on the way chooses the delivery anew', async () => {
    const payment = await toPayment(drill, { isPickup: true })
    void push('ProductDetailPage', { productId: hammer })
    await checkout().addProductToCart(line(hammer))
    pop()
    await payment.onReturn()
    expect([page(), notices]).toEqual(['OrderSelectDeliveryPage', [cartMoved]])
    expect(scope.userController.revalidateDelivery).toBe(true)
  })

  test('a moment before, though the answer comes after the tap that pays, sees the cart too', async () => {
    const payment = await toPayment(drill)
    const { lines } = findCart(checkout().checkoutId)!
    const release = sandbox.hold('/carrinho/produto')
    void checkout().addProductToCart(line(hammer))
    await vi.waitFor(() => expect(lines).toHaveLength(2))
    const paid = payment.payByPix()
    await release()
    await paid
    expect([page(), notices]).toEqual(['CartPage', [cartMoved]])
  })

  test('that was there already goes on, and still reads where to fetch it', async () => {
    const payment = await toPayment(drill, { isPickup: true })
    const { establishmentPickup } = checkout()
    await checkout().addProductToCart(line(drill))
    await payment.payByPix()
    expect([page(), checkout().establishmentPickup]).toEqual(['OrderSummaryPage', establishmentPickup])
  })

  test('while the bank looks at the card keeps that in the new cart', async () => {
    await toPayment(drill)
    await setPaymentAndOpenReview('C', [card('333')])
    const review = openReview()
    await review.finishOrder()
    expect(review.isWaitingForBank).toBe(true)
    expect(await checkout().addProductToCart(line(hammer))).toBe(true)
    review.showResult()
    expect([ordered().length, page(), checkout().cartProducts]).toEqual([1, 'FinishOrderPage', [line(hammer)]])
  })
})

test('a payment that got no answer is not left on an order that a voucher covers', async () => {
  const payment = await toPayment(hammer)
  sandbox.lose('/pagamento?')
  await payment.payByPix()
  sandbox.heal()
  await setCoupon(checkout(), 'VALETUDO')
  await payment.continueWithVoucher()
  await openReview().finishOrder()
  expect(ordered()).toMatchObject([{ payment: { type: 'CP' } }])
})

describe('a coupon that the store’s site has put onto the cart', () => {
  const use = (couponCode: string) => Object.assign(findCart(checkout().checkoutId)!, { couponCode })

  test('and that pays for everything leaves a card nothing to pay: the payment step leads on', async () => {
    const payment = await toPayment(hammer)
    await payment.payBySavedCard(card(''))
    use('VALETUDO')
    await setPaymentAndOpenReview('C', [card('123')])
    expect([page(), payment.isCoveredByVoucher, notices]).toEqual(['Paymentpage', true, [expect.stringContaining('R$ 0,00')]])
  })

  test('changes the total: it is told, and only the next tap pays', async () => {
    const payment = await toPayment(hammer)
    use('TORVALE10')
    await payment.payByPix()
    expect([page(), notices]).toEqual(['Paymentpage', [expect.stringContaining('O valor da compra mudou')]])
    await payment.payByPix()
    expect(page()).toBe('OrderSummaryPage')
  })
})

describe('a delivery that is no longer on offer is chosen anew', () => {
  test('before the order, though a voucher pays for any', async () => {
    const payment = await toPayment(drill, { isPickup: true })
    await setCoupon(checkout(), 'VALETUDO')
    await payment.continueWithVoucher()
    const review = openReview()
    const cart = findCart(checkout().checkoutId)!
    cart.lostStoreId = cart.delivery.storeId!
    await review.finishOrder()
    await vi.waitFor(() => expect(dialogs.list).toMatchObject([{ component: WithdrawalModal }]))
    dialogs.list[0]!.close(true)
    await vi.waitFor(() => expect(page()).toBe('OrderSelectDeliveryPage'))
    expect(ordered()).toEqual([])
  })

  test('before the payment', async () => {
    Data.genericConfig.habilitaEntregaZuno = true
    const payment = await toPayment(hammer, { isExpress: true })
    expect(checkout().deliveryChoice?.method).toBe('express')
    changeProduct(hammer, { expressDelivery: false })
    await payment.payByPix()
    expect([page(), notices]).toEqual(['OrderSelectDeliveryPage', [expect.stringContaining('A entrega mudou')]])
  })
})

/** In instalments, while the express delivery is chosen. */
function ordinaryPrice() {
  const { deliveryOptions } = checkout().resumeOrderModel!
  return deliveryOptions.find(({ optionZuno }) => !optionZuno)!.totalValueDeadlineOptional
}

test.each([
  ['any price', () => checkout().totalValue - 0.01],
  ['only the cash price', () => ordinaryPrice() - 0.01],
])(
  'a billet for an express order leads back to the delivery if a voucher covers %s at the ordinary freight',
  async (_, value) => {
    Data.genericConfig.habilitaEntregaZuno = true
    const payment = await toPayment(hammer, { isExpress: true })
    const voucher = findVoucher('VALE25')!
    const { value: before } = voucher
    onTestFinished(() => void Object.assign(voucher, { value: before }))
    voucher.value = value()
    await setCoupon(checkout(), voucher.code)
    expect([payment.isCoveredByVoucher, payment.isCardRequired]).toEqual([false, false])
    const paid = payment.payByBillet()
    await vi.waitFor(() => expect(dialogs.list).toMatchObject([{ component: WarningChangeShippingMethod }]))
    dialogs.list[0]!.close(true)
    await paid
    expect([page(), notices]).toEqual(['OrderSelectDeliveryPage', [expect.stringContaining('A entrega mudou')]])
  },
)

describe('the express delivery can be chosen again after a billet', () => {
  let payment: OrderPaymentController

  beforeEach(async () => {
    Data.genericConfig.habilitaEntregaZuno = true
    payment = await toPayment(hammer, { isExpress: true })
  })

  async function payByBillet() {
    const paid = payment.payByBillet()
    await vi.waitFor(() => expect(dialogs.list).toMatchObject([{ component: WarningChangeShippingMethod }]))
    dialogs.list[0]!.close(true)
    return { paid }
  }

  test('that the customer left while it was being recorded', async () => {
    sandbox.delay('/pagamento?', 200)
    const { paid } = await payByBillet()
    await wait(50)
    pop()
    const delivery = new OrderSelectDeliveryController(stack.top!.id)
    onTestFinished(() => delivery.dispose())
    await paid
    await vi.waitFor(() => expect(delivery.isReady).toBe(true))
    delivery.selectOption(1)
    await delivery.funcContinue()
    expect([page(), notices, findCart(checkout().checkoutId)!.delivery.isExpress]).toEqual(['Paymentpage', [], true])
  })

  test('though the payment before was being taken back meanwhile', async () => {
    await payment.payByPix()
    leaveWhileTakenBack()
    await (await payByBillet()).paid
    expect([page(), findCart(checkout().checkoutId)!.payment]).toMatchObject(['OrderSummaryPage', { type: 'B' }])
    pop()
    await payment.onReturn()
    expect(checkout().resumeOrderModel?.isZunoDelivery).toBe(true)
  })
})

test('nobody orders from another seller than the one they saw', async () => {
  const payment = await toPayment(drill)
  await payment.payByPix()
  const review = openReview()
  changeProduct(drill, { seller: sellers[0]! })
  await review.finishOrder()
  expect([ordered(), page()]).toEqual([[], 'CartPage'])
  expect(notices[0]).toContain(`agora é vendido por ${sellers[0]!.name}`)
})
