/*
 * Checks `setPaymentAndOpenReview` from the customer's side, with the sandbox in the role of the
 * service. A test opens the payment step with a new checkout, changes something on the service, in
 * the cart or on the clock, pays, and then looks at the stack of pages, the notices and the
 * dialogs. Cards get their amounts from the plans of the current checkout, so a test has to open
 * the page before it creates a card. Notices and dialogs are collected in shared lists that
 * `beforeEach` empties.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import {
  ana,
  createCardOfAna,
  createCheckoutWithDelivery,
  drill,
  hammer,
  loadScreen,
  openPages,
  signInAna,
} from '#/checkout/controllers/fixtures'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { pop, push, stack } from '#/routes/stack'
import { type Cart, findCart, putLine } from '#sandbox/checkout/carts'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { watchExpressCutOff } from '../expressCutOff'
import { findPlan, toCardWithPlan } from './plans'
import { setPaymentAndOpenReview } from './setPaymentAndOpenReview'
// Load these modules first, because on a busy machine that takes longer than a test waits.
import '#/checkout/components/bottomCheckout/WithdrawalModal'
import '#/core/components/TimeCutModal'

/** A product that costs the cash price if a card pays for it at once. */
const cashOnCard = 1026

let notices: string[]
const pages = () => stack.entries.map(({ name }) => name)
/**
 * The payment as the sandbox has stored it. The `!` relies on a checkout whose cart exists there,
 * so call it only after `open`.
 */
const paid = () => findCart(scope.checkoutController.checkoutId)!.payment
const failure = 'Falha ao gravar pagamento, tente novamente'
/**
 * Some dialogs open only after several asynchronous steps, so this polls until there is exactly
 * one. Two dialogs at once would fail the test as well.
 */
const sheet = () => vi.waitFor(() => expect(dialogs.list).toHaveLength(1)).then(() => dialogs.list[0]!)

beforeEach(() => {
  localStorage.clear()
  dialogs.list = []
  notices = []
  // Replaces the real snackbar, so that a test can compare the texts and their number. The first
  // argument is ignored.
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

async function open(...products: number[]) {
  signInAna()
  return openPages(await createCheckoutWithDelivery(...products), 'Paymentpage')
}

/** Returns a card with the service's plan for that many instalments. */
const card = (count = 3, fields: Partial<CreditCartModel> = {}) => toCardWithPlan(createCardOfAna(fields), findPlan(count)!)

describe('a saved payment opens the review above the payment step', () => {
  test('PIX, tapped twice, after a card was saved as the payment', async () => {
    const checkout = await open(drill)
    await setPaymentAndOpenReview('C', [card()])
    // The card payment has opened the review. This goes back to the payment step, from where PIX
    // has to replace the card that the service has already saved.
    pop()
    // Starts both payments before either is finished, like a double tap. The stack below must
    // contain the review only once.
    await Promise.all([setPaymentAndOpenReview('PX'), setPaymentAndOpenReview('PX')])
    expect(pages()).toEqual(['CartPage', 'OrderSelectDeliveryPage', 'Paymentpage', 'OrderSummaryPage'])
    expect(paid()).toMatchObject({ type: 'PX' })
    expect(checkout).toMatchObject({
      paymentCards: [],
      paymentTotalValue: checkout.totalValue,
      loading: false,
    })
  })

  test('a card: its security code is forgotten, and the card is saved for the customer even if their company pays', async () => {
    const checkout = await open(cashOnCard)
    const buyer = findCustomer(1002)!
    const company = 2001
    scope.userController.user = UserModel.fromJson(buyer.record)
    scope.userController.notifyListeners()
    await CheckoutRepository.updateOrder(checkout.checkoutId!, company)
    // The cart now belongs to the company, so the totals are loaded again for it. The card further
    // down takes its plan from these totals.
    await loadScreen(checkout, 'opcoes-pagamento', { clientId: company })
    const before = buyer.cards.length
    void push('SelectInstallmentsPage', { card: card() })
    // The difference between the price in instalments and the cash price. It must be above zero,
    // or the later check of `paymentInstallmentValue` would also pass if no discount were applied.
    const discount = checkout.totalValueDeadline - checkout.totalValue
    expect(discount).toBeGreaterThan(0)
    // One instalment, because this product then costs the cash price by card too. The total is
    // compared with the one that the sandbox has stored, not with a fixed number.
    await setPaymentAndOpenReview('C', [card(1, { saveAfterPayment: true })])
    expect(pages().slice(-2)).toEqual(['Paymentpage', 'OrderSummaryPage'])
    expect(checkout.paymentCards).toMatchObject([{ cvvCard: '' }])
    expect(checkout.paymentTotalValue).toBe(paid()!.total)
    // Compared approximately, because subtracting two amounts as floating-point numbers can leave
    // a tiny remainder.
    expect(checkout.paymentInstallmentValue).toBeCloseTo(discount)
    expect(buyer.cards).toHaveLength(before + 1)
  })

  test('a person without a CPF first enters their invoice data', async () => {
    await open(drill)
    const { addresses } = ana
    // The user built from the record replaces the one who signed in, so the addresses are carried
    // over to it.
    scope.userController.user = Object.assign(UserModel.fromJson({ ...findCustomer(1001)!.record, cpfCnpj: '' }), { addresses })
    await setPaymentAndOpenReview('B')
    expect(pages().at(-1)).toBe('NFPage')
  })
})

describe('if the payment isn’t saved, the customer stays on the page', () => {
  // Each row gives a name, the disturbance and the expected notice. In the second row the request
  // gets through and only its reply is lost, which must look the same to the customer as no
  // connection. In the last row the price at the end of the service's message must not appear in
  // the notice.
  test.each([
    ['no connection', () => sandbox.drop('/pagamento?'), failure],
    ['a lost reply', () => sandbox.lose('/pagamento?'), failure],
    ['totals that can’t be loaded', () => sandbox.drop('/carrinho/produto/checkout/v2'), failure],
    [
      'another price for the freight',
      () =>
        sandbox.answer('/pagamento?', 200, { results: { response: false, message: 'Inconsistência no valor do frete: 9,90' } }),
      'Inconsistência no valor do frete, por favor escolha outra forma de entrega',
    ],
  ])('%s: a notice says why, and the next try works', async (_, fail, text) => {
    const checkout = await open(drill)
    fail()
    await setPaymentAndOpenReview('PX')
    expect(notices).toEqual([text])
    expect(pages().at(-1)).toBe('Paymentpage')
    expect(checkout).toMatchObject({ loading: false })
    // Ends the disturbance. The same checkout then pays again, which would fail if the first try
    // had left it busy.
    sandbox.heal()
    await setPaymentAndOpenReview('PX')
    expect(pages().at(-1)).toBe('OrderSummaryPage')
  })

  test('the same card twice: a notice says so', async () => {
    await open(drill)
    // Both cards are built from the same data with the plan for one instalment, so they have the
    // same number.
    await setPaymentAndOpenReview('C', [card(1), card(1)])
    expect(notices).toEqual(['Você inseriu dois cartões iguais. Por favor, verifique os dados inseridos e tente novamente.'])
  })

  test('a store that has sold out: a dialog leads back to the delivery step, which loads its options again', async () => {
    const checkout = await open(drill)
    const [, store] = checkout.pickupEstablishments
    checkout.establishmentPickup = store ?? EstablishmentsPickupModel.fromJson({ id: 2 })
    await loadScreen(checkout, 'opcoes-pagamento', { establishmentId: 2, isPickup: true })
    // Left running on purpose: it can't finish before the dialog is answered, and the test answers
    // it below.
    void setPaymentAndOpenReview('PX')
    const { close, params } = await sheet()
    expect(params).toEqual({ quantity: 1 })
    close(true)
    await vi.waitFor(() => expect(pages().at(-1)).toBe('OrderSelectDeliveryPage'))
    // This flag shows that the delivery step has been told to load its options again, now that the
    // store can't supply the product.
    expect(scope.userController.revalidateDelivery).toBe(true)
    expect(notices).toEqual([])
  })
})

// Both rows change the sandbox's cart directly, so the checkout still holds the old products when
// the customer pays. Removing every line and adding a hammer must end alike: only the cart page is
// left, with one notice.
test.each<[string, (cart: Cart) => unknown]>([
  ['emptied', cart => cart.lines.splice(0)],
  ['filled', cart => putLine(cart, hammer, 1, null, null)],
])('if the cart was %s on the store’s site meanwhile, the customer goes back to it', async (_, change) => {
  const { checkoutId } = await open(drill)
  change(findCart(checkoutId)!)
  await setPaymentAndOpenReview('PX')
  expect(pages()).toEqual(['CartPage'])
  expect(notices).toEqual(['Seu carrinho mudou. Confira os produtos antes de finalizar a compra.'])
})

test('the review doesn’t open if the customer has left the page meanwhile', async () => {
  await open(drill)
  const recording = setPaymentAndOpenReview('PX')
  // Leaves the page before the payment is finished. The payment may still complete, but it must
  // not push a page over the one that the customer is on now.
  pop()
  await recording
  expect(pages()).toEqual(['CartPage', 'OrderSelectDeliveryPage'])
})

describe('the time for the express delivery runs out', () => {
  // The setting has to be on before the delivery screen is loaded, because the test needs totals
  // that offer the express delivery.
  const openWithExpress = async () => {
    Data.genericConfig.habilitaEntregaZuno = true
    const checkout = await open(hammer)
    await loadScreen(checkout, 'opcoes-entrega')
    return checkout
  }
  const minute = 60_000

  test('while the customer pays: a dialog opens instead of the review, but not for a billet', async () => {
    const checkout = await openWithExpress()
    await loadScreen(checkout, 'opcoes-pagamento', { saveOptionZuno: true })
    checkout.deliveryZunoStartedCutOffDate = new Date(Date.now() + minute)
    await setPaymentAndOpenReview('PX')
    expect(pages().at(-1)).toBe('OrderSummaryPage')
    pop()

    // The cut-off moves from one minute ahead to one minute ago, so the same payment by PIX that
    // has just opened the review now opens the dialog.
    checkout.deliveryZunoStartedCutOffDate = new Date(Date.now() - minute)
    await setPaymentAndOpenReview('PX')
    expect(pages().at(-1)).toBe('Paymentpage')
    ;(await sheet()).close(true)
    await vi.waitFor(() => expect(pages().at(-1)).toBe('OrderSelectDeliveryPage'))

    void push('Paymentpage')
    // No new cut-off is set before this payment. A billet goes with the ordinary delivery, so it
    // reaches the review all the same.
    await setPaymentAndOpenReview('B')
    expect(pages().at(-1)).toBe('OrderSummaryPage')
  })

  test('at the delivery step: a dialog opens once for each offer, and not on another page', async () => {
    const checkout = await openWithExpress()
    const reload = vi.fn()
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
    const stop = watchExpressCutOff(reload)
    // A new object with a new cut-off stands for a new offer. It lies one minute ahead on the
    // faked clock, so the two minutes below go past it while the payment step is still on top.
    checkout.resumeOrderModel = { ...checkout.resumeOrderModel!, expressCutOff: new Date(Date.now() + minute) }
    vi.advanceTimersByTime(2 * minute)
    expect(dialogs.list).toEqual([])
    pop()
    vi.advanceTimersByTime(minute)
    ;(await sheet()).close(true)
    // Another minute after the dialog was closed. The same offer must not open a second one, and
    // `reload` must have run just once.
    vi.advanceTimersByTime(minute)
    await vi.waitFor(() => expect(reload).toHaveBeenCalledTimes(1))
    expect(dialogs.list).toEqual([])
    // Stops the watch and then gives back the real clock, so that later tests run without either.
    stop()
    vi.useRealTimers()
  })
})
