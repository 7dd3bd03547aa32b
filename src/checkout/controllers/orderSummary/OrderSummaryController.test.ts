/*
 * Runs the end of the checkout, from the tap that orders to the result page, against an in-process
 * sandbox shop and a real WebSocket server on a local port. Tests sign Ana in and open the
 * checkout pages through `open` or `openWithCard`, which leave the controller in the shared
 * `review`. They then alter the sandbox or the app's own state, usually call `finishOrder`, and
 * read the outcome from the page stack, the notices and the sandbox's orders. The order list
 * outlives a test, so new orders are counted against its length at the start.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, beforeAll, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import {
  ana,
  changeProduct,
  createCardOfAna,
  createCheckoutWithPayment,
  drill,
  hammer,
  line,
  loadScreen,
  openPages,
  signInAna,
  signOut,
} from '#/checkout/controllers/fixtures'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import { placedOrders } from '#/checkout/repository/phoneCart'
import { OurSnackbar } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { dialogs } from '#/routes/dialogs'
import { replaceAll, stack } from '#/routes/stack'
import { ignoreTapsBriefly } from '#/routes/strayTaps'
import { loadCustomerRecord } from '#/user/controllers/customerLoaders'
import { sendBankReply } from '#sandbox/checkout/bank'
import { approved } from '#sandbox/checkout/bankReplies'
import { findCart } from '#sandbox/checkout/carts'
import { orders } from '#sandbox/checkout/orders'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { acceptPaymentStatus, sendPaymentStatus } from '#sandbox/paymentStatus'
import type { PaymentMessages } from '../finishOrder/PaymentMessages'
import { setPayment } from '../operations/payment'
import { OrderSummaryController } from './OrderSummaryController'
import '#/core/components/TimeCutModal'

// With `spy: true` the real functions still run and their calls are merely recorded, so a test can
// ask whether taps were being ignored.
vi.mock('#/routes/strayTaps', { spy: true })

const marketplace = 1014

let review: OrderSummaryController
let before: number
let notices: string[]
/**
 * Tests also read `orders[0]` as the order just placed, which holds only while the sandbox puts
 * new orders at the front.
 */
const placed = () => orders.length - before
const pages = () => stack.entries.map(({ name }) => name)
/**
 * The cast isn't checked at run time. The fields mean something only while the result page is on
 * top, and an empty stack throws here.
 */
const shown = () => stack.top!.memoryOnly as { order: FinishOrderModel; paymentMessages?: PaymentMessages }
const server = createServer().on('upgrade', acceptPaymentStatus)

beforeAll(async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  // Port 0 lets the system pick a free port. It is known only once the server listens, so the
  // address below can't be built earlier.
  await new Promise<void>(resolve => server.listen(0, resolve))
  const { port } = server.address() as AddressInfo
  const address = `ws://localhost:${port}/services/wss/payment-status.sandbox/socket`
  vi.spyOn(Environment, 'urlBaseSocket', 'get').mockReturnValue(address)
})
afterAll(() => server.close())

beforeEach(() => {
  localStorage.clear()
  dialogs.list = []
  notices = []
  before = orders.length
  // One test sets `tempoRetornoSocketCartao` to 0, so the time is set again for each test.
  Object.assign(Data.genericConfig, { bitMktplacePix: true, bitMktplaceBoleto: true, tempoRetornoSocketCartao: 10 })
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
  // Vitest runs a function returned from `beforeEach` after the test. It closes the payment
  // channel, which would otherwise outlive its test; billets and refused orders have none, hence
  // the optional chaining.
  return async () => {
    review.dispose()
    await shown()?.paymentMessages?.channel.disconnect()
  }
})

async function open(...products: number[]) {
  signInAna()
  const checkout = openPages(await createCheckoutWithPayment(...products), 'Paymentpage', 'OrderSummaryPage')
  // The controller is tied to the page on top of the stack, so the pages must be open before it is
  // created.
  review = new OrderSummaryController(stack.top!.id, ana.idClient)
  return checkout
}

/** Changes the recipient of Ana's invoices as another phone would, until the test is over. */
function changeInvoiceElsewhere(nome: string) {
  // This changes the sandbox's record alone. The app keeps the old data until it loads the
  // customer again.
  const { record } = findCustomer(ana.idClient)!
  const rest = { cpf: '11144477735', ddd: '11', telefone: '987654321', produtorRural: false, inscricaoEstadual: '' }
  record.notaFiscal = { nome, ...rest }
  // Both sides have to forget the change: the sandbox drops the data, then the app reloads the
  // record, or the next test would start with this recipient.
  onTestFinished(async () => {
    delete record.notaFiscal
    await loadCustomerRecord()
  })
}

async function openWithCard(code = '739') {
  const checkout = await open(drill)
  // The card pays everything in one installment, so the installment and the card's total both
  // equal the order's total.
  const total = checkout.totalValueDeadline
  const card = createCardOfAna({ cvvCard: code, installmentQuantity: 1, installmentValue: total, total })
  expect(await setPayment(checkout, 'C', [card])).toMatchObject({ response: true })
  return checkout
}

describe('a placed order opens its result and empties the cart', () => {
  test('PIX, tapped twice: there is one order with its code, and messages of the bank arrive', async () => {
    const checkout = await open(drill)
    // Both calls start before either has finished, so the second must notice the first to avoid a
    // second order.
    await Promise.all([review.finishOrder(), review.finishOrder()])
    expect([placed(), pages(), checkout.totalQuantity]).toEqual([1, ['FinishOrderPage'], 0])
    expect(stack.top!.params).toEqual({ orderId: String(orders[0]!.id) })
    expect(shown().order.infoPix).toMatchObject({ qrCode: orders[0]!.pix!.code })
    // The messages come over the socket after the page has opened, so they have to be waited for.
    await vi.waitFor(() => expect(shown().paymentMessages!.messagesAboutOrder).not.toHaveLength(0))
  })

  test.each([
    ['products of another shop get their code later', marketplace, () => {}],
    ['the code can’t be loaded', drill, () => sandbox.drop('pix.sandbox')],
  ])('PIX without a code: %s', async (_, product, fail) => {
    await open(product)
    // The failure starts after `open`, so it can't disturb the cart or the payment, just what
    // happens from the tap on.
    fail()
    await review.finishOrder()
    expect(shown().order).toMatchObject({ returnOrder: 'sucesso', infoPix: null })
    expect(orders[0]!.pix).toBeUndefined()
  })

  test.each([
    ['033', { value: { titulo: { linDig: '03399', dtVencto: '12012027' } } }, '03399', '12/01/2027'],
    ['237', { linhaDigitavel: '23790', dtVencimento: '12.01.2027' }, '23790', '12/01/2027'],
    ['341', { linhaDigitavel: '34191' }, '', null],
  ])('billet of the bank %s, without messages about the payment', async (codBanco, results, digitalLine, dateExpiration) => {
    const checkout = await open(drill)
    await setPayment(checkout, 'B')
    sandbox.answer('billet.sandbox', 200, { codBanco, results })
    await review.finishOrder()
    // The banks name and format their fields differently: 12012027 and 12.01.2027 both become
    // 12/01/2027. The answer for 341 leads to an empty line and no date, and the result still
    // opens.
    expect(shown()).toMatchObject({ order: { bank: codBanco, digitalLine, dateExpiration }, paymentMessages: undefined })
  })
})

describe('an order by card waits for the first message of the bank', () => {
  test('and ignores messages about an earlier order', async () => {
    await openWithCard('333')
    placedOrders.set([77])
    // This cancellation belongs to order 77, placed earlier. If the review took any message as its
    // own, it would stop waiting before the bank had replied to the new order.
    sendPaymentStatus(ana.idClient, { codigo: '77', data: { payments: [{ paymentType: 'CC', status: 'CANCELADO' }] } })
    await review.finishOrder()
    // A second tap during the wait must neither order again nor end the wait.
    await review.finishOrder()
    expect([review.isWaitingForBank, pages().at(-1), placed()]).toEqual([true, 'OrderSummaryPage', 1])
    sendBankReply(orders[0]!, approved)
    await vi.waitFor(() => expect(pages()).toEqual(['FinishOrderPage']))
    // The length of 1 shows that the message about order 77 wasn't counted either.
    expect([review.isWaitingForBank, shown().paymentMessages!.messagesAboutOrder.length]).toEqual([false, 1])
  })

  test.each([
    ['the time is up', () => review.openResultAndResetCheckout()],
    ['a notification opens another page', () => [replaceAll('MySpacePage'), review.dispose()]],
  ])('until %s', async (_, end) => {
    const checkout = await openWithCard('333')
    await review.finishOrder()
    // Nothing is awaited here, so the result has to be open as soon as `end` returns. In the
    // second case, disposing of the review replaces even MySpacePage with the result. The cleanup
    // disposes of it again, so a second call must do no harm.
    end()
    expect([pages(), review.isWaitingForBank, checkout.totalQuantity]).toEqual([['FinishOrderPage'], false, 0])
  })
})

test('an order by card opens its result at once if the store has set the time for the bank’s message to 0', async () => {
  // With 0 there is no wait: the result is open when `finishOrder` resolves, though no bank reply
  // was sent.
  Data.genericConfig.tempoRetornoSocketCartao = 0
  await openWithCard('333')
  await review.finishOrder()
  expect([pages(), review.isWaitingForBank]).toEqual([['FinishOrderPage'], false])
})

describe('changes and refusals before an order', () => {
  test('if the time for the express delivery has run out, a dialog opens and nothing is ordered', async () => {
    Data.genericConfig.habilitaEntregaZuno = true
    const checkout = await open(hammer)
    await loadScreen(checkout, 'resumeOrder', { saveOptionZuno: true })
    // A deadline one second in the past has already run out when the customer taps.
    checkout.deliveryZunoStartedCutOffDate = new Date(Date.now() - 1000)
    await review.finishOrder()
    await vi.waitFor(() => expect(dialogs.list).toHaveLength(1))
    expect([placed(), review.isOrdering]).toEqual([0, false])
  })

  test.each([
    ['before the review opens', () => [changeInvoiceElsewhere('Rita Souza'), review.loadDetailsAndCheckPickup()]],
    [
      'while it is open',
      async () => {
        review.loadDetailsAndCheckPickup()
        // The review must know the old invoice data before they change, so that `finishOrder` has
        // something to compare the new data with.
        await loadCustomerRecord()
        changeInvoiceElsewhere('Davi Prado')
        await review.finishOrder()
      },
    ],
  ])('invoice data that another phone has changed %s are shown first, and the next tap orders', async (_, change) => {
    await open(drill)
    // Forgets earlier calls, so the check below counts only those caused by the changed data.
    vi.mocked(ignoreTapsBriefly).mockClear()
    await change()
    await vi.waitFor(() => expect(notices).toEqual([expect.stringMatching('nota fiscal')]))
    // A tap right now must not order, because the customer can't have read the new data yet.
    expect(ignoreTapsBriefly).toHaveBeenCalled()
    expect([placed(), pages().at(-1)]).toEqual([0, 'OrderSummaryPage'])
    expect(scope.userController.user!.nameNF).toBe(findCustomer(ana.idClient)!.record.notaFiscal!.nome)
    await review.finishOrder()
    expect(placed()).toBe(1)
  })

  test('invoice data that the customer has just changed themselves don’t stop the order', async () => {
    await open(drill)
    review.loadDetailsAndCheckPickup()
    await loadCustomerRecord()
    changeInvoiceElsewhere('Rita Souza')
    // Here the app itself loads the new data before the tap, as after the customer's own edit, so
    // `finishOrder` finds nothing unknown to show.
    await loadCustomerRecord()
    await review.reloadTotalsAndCheckOrder()
    await review.finishOrder()
    expect([placed(), notices]).toEqual([1, []])
  })

  test('products with another price or stock are shown instead of the review', async () => {
    const checkout = await open(drill, hammer)
    changeProduct(drill, { cashPrice: 200 })
    changeProduct(hammer, { stock: 0 })
    await review.finishOrder()
    expect(pages()).toEqual(['CartPage', 'OrderSelectDeliveryPage', 'Paymentpage', 'ProductsOrderPage'])
    expect(stack.top!.memoryOnly).toMatchObject({
      changes: { withNewPrice: [{}], withLessStock: [{}], withLessExclusiveStock: [], withExpiredPrice: [] },
    })
    // Even the hammer, now out of stock, stays in the cart until the customer decides.
    expect(checkout.totalQuantity).toBe(2)
  })

  test.each([
    ['an inactive customer', 'Cliente está inativo', ['HomePage'], 'Cliente está inativo'],
    ['changed products without any details', 'Alguns produtos irregulares.', undefined, 'Alguns produtos irregulares.'],
  ])('%s: a notice says so', async (_, message, newPages, notice) => {
    await open(drill)
    const pagesBefore = pages()
    sandbox.answer('/pedido/gravar', 200, { results: { response: false, message } })
    await review.finishOrder()
    expect([pages(), notices]).toEqual([newPages ?? pagesBefore, [notice]])
    // The customer is signed out only in the case that leads to the home page.
    expect(!!scope.userController.user).toBe(!newPages)
  })

  test('a refused order opens its result and keeps the cart', async () => {
    const checkout = await open(drill)
    // Only the sandbox loses the payment. The app still believes in it and sends the order, so the
    // refusal comes from the shop.
    findCart(checkout.checkoutId)!.payment = null
    await review.finishOrder()
    expect(pages()).toEqual(['FinishOrderPage'])
    expect(shown()).toMatchObject({ order: { returnOrder: 'erro', orderId: '' }, paymentMessages: undefined })
    expect(checkout.totalQuantity).toBe(1)
  })

  test.each([
    ['a network', () => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)],
    ['internet, though the phone has a Wi-Fi', () => sandbox.drop('')],
  ])('without %s nothing is sent, and the customer can try again at once', async (_, cut) => {
    const checkout = await open(drill)
    cut()
    await review.finishOrder()
    // `sentOrder` must stay null, since nothing reached the shop and the next tap has to order
    // afresh.
    expect([placed(), pages().at(-1), notices, checkout.sentOrder]).toEqual([
      0,
      'OrderSummaryPage',
      ['Sem conexão com internet'],
      null,
    ])
    vi.spyOn(navigator, 'onLine', 'get').mockRestore()
    sandbox.heal()
    await review.finishOrder()
    expect([placed(), pages()]).toEqual([1, ['FinishOrderPage']])
  })

  test.each<[string, string, (checkout: CheckoutController) => unknown]>([
    ['the cart', 'CartPage', checkout => (checkout.cartProducts = [line(drill, 3)])],
    ['the delivery', 'OrderSelectDeliveryPage', checkout => (findCart(checkout.checkoutId)!.customer = 2001)],
    ['the payment', 'Paymentpage', checkout => (checkout.isPaymentValid = false)],
  ])('if %s has changed elsewhere, a notice appears and the customer goes back to that step', async (_, step, change) => {
    // The changes come after `open`, so the app and the sandbox disagree: for example, the app's
    // cart gets 3 drills while the sandbox's still has 1.
    change(await open(drill))
    await review.finishOrder()
    expect([placed(), pages().at(-1), notices.length]).toEqual([0, step, 1])
  })
})

test('a customer who is signed out while the review loads their record sees no notice about their invoice data', async () => {
  await open(drill)
  // The answer is held back so that the sign-out falls between the request and its reply.
  const release = sandbox.hold('/cliente/v2/')
  review.loadDetailsAndCheckPickup()
  signOut()
  await release()
  expect(notices).toEqual([])
})

test('the result doesn’t open if the customer was signed out meanwhile', async () => {
  const checkout = await open(drill)
  const release = sandbox.hold('pix.sandbox')
  const ordering = review.finishOrder()
  // The order exists but its code is still held back, so the customer leaves between the order and
  // its result. The cart is emptied all the same.
  await vi.waitFor(() => expect(placed()).toBe(1))
  scope.userController.user = undefined
  void replaceAll('HomePage')
  await release()
  await ordering
  expect([pages(), checkout.totalQuantity]).toEqual([['HomePage'], 0])
})

test('the numbers of the prize draw depend on the price before discounts, and appear with the result', async () => {
  Data.genericConfig.habilitaSorteio = true
  const checkout = await open(drill)
  // The coupon fills the gap up to 499.999 whatever the drill costs: with 100 to pay it would be
  // 399.999. The draw must count that sum, not the amount paid.
  checkout.resumeOrderModel!.valueCouponValueDeadline = 499.999 - checkout.paymentTotalValue
  void review.loadDetailsAndCheckPickup()
  await vi.waitFor(() => expect(review.luckyNumber).toBe(2))
  await review.finishOrder()
  expect(shown().order.luckyNumber).toBe(2)
})
