/*
 * Runs `recordPayment` against the sandbox service and checks what the customer would notice: the
 * stack of pages, the notices, the open dialogs and the payment on the sandbox's cart. A test
 * first calls `open`, which puts a new checkout into `scope` and builds the stack up to the
 * payment step, then disturbs the service, the checkout or the clock, and then pays. `notices` and
 * `dialogs.list` are shared by the tests, so `beforeEach` empties them.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ana, atPayment, drill, hammer, look } from '#/checkout/controllers/fixtures'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { pop, push, replaceAll, stack } from '#/routes/stack'
import { UserController } from '#/user/controllers/UserController'
import { findCart } from '#sandbox/checkout/carts'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import { watchCutOff } from '../expressCutOff'
import { recordPayment } from './recordPayment'
// fetched ahead: a busy machine would need longer for them than a test waits
import '#/checkout/components/bottomCheckout/WithdrawalModal'
import '#/core/components/TimeCutModal'

let notices: string[]
const pages = () => stack.entries.map(({ name }) => name)
/**
 * Reads the cart that the sandbox keeps, so it shows what has reached the service and not what the
 * checkout believes.
 */
const paid = () => findCart(scope.checkoutController.checkoutId)!.payment
/**
 * `record` falls back to this text when neither the service's message nor a changed price gives a
 * reason.
 */
const failure = 'Falha ao gravar pagamento, tente novamente'
/**
 * Waits until exactly one dialog is open and returns it, so that the test can answer it with
 * `close`.
 */
const sheet = () => vi.waitFor(() => expect(dialogs.list).toHaveLength(1)).then(() => dialogs.list[0]!)

beforeEach(() => {
  localStorage.clear()
  dialogs.list = []
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

/**
 * The payment step has to be on the stack, because `recordPayment` pops down to it before it
 * pushes the next page.
 */
async function open(...products: number[]) {
  scope.userController = new UserController()
  scope.userController.user = ana
  scope.checkoutController = await atPayment(...products)
  void replaceAll('CartPage')
  void push('OrderSelectDeliveryPage')
  void push('Paymentpage')
  return scope.checkoutController
}

/**
 * `known` is spread last, so a test overrides just the fields that matter to it. The security code
 * is filled in, which lets a test see that it gets cleared.
 */
const card = (known: Parameters<typeof CreditCartModel.of>[0] = {}) =>
  CreditCartModel.of({
    cardNumber: '4929771233004585',
    monthCard: '05',
    yearCard: '2040',
    nameCard: 'ANA S LIMA',
    cardDocument: '52998224725',
    phoneCard: '11987654321',
    cvvCard: '739',
    installmentQuantity: 3,
    total: 264.1,
    ...known,
  })

describe('a payment that the service takes leads to the review, which lies on the payment step', () => {
  test('PIX, tapped twice, after cards that were chosen before', async () => {
    const checkout = await open(drill)
    checkout.paymentCards = [card(), card()]
    // Both calls start before either ends. The second finds `loading` taken and gets no outcome,
    // so it pushes nothing and the review is on the stack once.
    await Promise.all([recordPayment('PX'), recordPayment('PX')])
    expect(pages()).toEqual(['CartPage', 'OrderSelectDeliveryPage', 'Paymentpage', 'OrderSummaryPage'])
    expect(paid()).toMatchObject({ type: 'PX' })
    expect(checkout).toMatchObject({
      paymentDefined: true,
      paymentCards: [],
      paymentTotalValue: checkout.totalValue,
      loading: false,
    })
  })

  test('a card: its security code is forgotten, and it is saved for the customer though their company pays', async () => {
    const checkout = await open(drill)
    const buyer = findCustomer(1002)!
    scope.userController.user = UserModel.fromJson(buyer.record)
    checkout.clientId = 2001
    await CheckoutRepository.updateOrder(checkout.checkoutId!, checkout.clientId)
    const before = buyer.cards.length
    void push('SelectInstallmentsPage')
    // The expected amounts come from this card: with a single card the sum of the totals is its
    // 264.1, and the instalment value is the `discountParc` of the last card, 5. The instalments
    // page pushed above is gone afterwards, because the stack is popped down to the payment step.
    await recordPayment('C', [card({ discountParc: 5, saveAfterPayment: true })])
    expect(pages().slice(-2)).toEqual(['Paymentpage', 'OrderSummaryPage'])
    expect(checkout).toMatchObject({ paymentTotalValue: 264.1, paymentInstallmentValue: 5, paymentCards: [{ cvvCard: '' }] })
    expect(buyer.cards).toHaveLength(before + 1)
  })

  // The invoice page takes the place of the review, not of the payment: `recordPayment` chooses
  // between the two pages only after the payment stands.
  test('a person without CPF gives the invoice data first', async () => {
    await open(drill)
    scope.userController.user = UserModel.fromJson({ ...findCustomer(1001)!.record, cpfCnpj: '' })
    await recordPayment('B')
    expect(pages().at(-1)).toBe('NFPage')
  })
})

describe('a payment that the service doesn’t take leaves the customer where they are', () => {
  // Each row has a name, a way to disturb the service, and the expected notice. Totals that can't
  // be loaded count as a refusal even if the payment itself was accepted, since nobody can then
  // compare the prices. In the last row the service's message ends with a price, 9,90, which
  // `wordsOf` drops in favour of advice to choose another delivery.
  test.each([
    ['no connection', () => sandbox.drop('/pagamento?'), failure],
    ['a lost reply', () => sandbox.lose('/pagamento?'), failure],
    ['totals that nobody can tell', () => sandbox.drop('/carrinho/produto/checkout/v2'), failure],
    [
      'another price for the freight',
      () =>
        sandbox.answer('/pagamento?', 200, { results: { response: false, message: 'Inconsistência no valor do frete: 9,90' } }),
      'Inconsistência no valor do frete, por favor escolha outra forma de entrega',
    ],
  ])('%s; the next try goes through', async (_, fail, words) => {
    const checkout = await open(drill)
    fail()
    await recordPayment('PX')
    expect(notices).toEqual([words])
    expect(pages().at(-1)).toBe('Paymentpage')
    expect(checkout).toMatchObject({ paymentDefined: false, loading: false })
    // The second try uses the same checkout, so it also proves that the first one left nothing
    // behind that blocks a payment.
    sandbox.heal()
    await recordPayment('PX')
    expect(pages().at(-1)).toBe('OrderSummaryPage')
  })

  // `record` puts its own copies of the new cards into `paymentCards` before it sends them. After
  // a refused card payment it has to put the earlier list back, because the page goes on showing
  // that card.
  test('twice the same card: the one that was chosen before stays the only one', async () => {
    const checkout = await open(drill)
    const chosen = card()
    checkout.paymentCards = [chosen]
    const half = checkout.totalValueDeadline / 2
    await recordPayment('C', [card({ total: half, installmentQuantity: 1 }), card({ total: half, installmentQuantity: 1 })])
    expect(notices).toEqual(['Você inseriu dois cartões iguais. Por favor, verifique os dados inseridos e tente novamente.'])
    expect(checkout.paymentCards).toEqual([chosen])
  })

  test('a store that has run out: back to the delivery step, which loads anew', async () => {
    const checkout = await open(drill)
    const [, store] = checkout.pickupEstablishments
    checkout.establishmentPickup = store ?? EstablishmentsPickupModel.fromJson({ id: 2 })
    await look(checkout, 'opcoes-pagamento', { establishmentId: 2, isPickup: true })
    // Not awaited, because `recordPayment` waits for the answer to the dialog. An `await` here
    // would never get as far as `close`.
    void recordPayment('PX')
    const { close, params } = await sheet()
    expect(params).toEqual({ quantity: 1 })
    close(true)
    await vi.waitFor(() => expect(pages().at(-1)).toBe('OrderSelectDeliveryPage'))
    expect(scope.userController.revalidateDelivery).toBe(true)
    // The dialog replaces the notice: `recordPayment` returns after it, before it would show a
    // refusal.
    expect(notices).toEqual([])
  })
})

// `pop` runs while the payment is still under way. The page on top then has another id than at the
// start, so the outcome is dropped without a notice or a new page.
test('who has left the page meanwhile is not called back', async () => {
  await open(drill)
  const recording = recordPayment('PX')
  pop()
  await recording
  expect(pages()).toEqual(['CartPage', 'OrderSelectDeliveryPage'])
})

describe('the hour for the express delivery passes', () => {
  // The express delivery needs the app's setting, and the totals of the delivery screen have to be
  // loaded after it is switched on.
  const offered = async () => {
    Data.genericConfig.habilitaEntregaZuno = true
    const checkout = await open(hammer)
    await look(checkout, 'opcoes-entrega')
    return checkout
  }
  const minute = 60_000

  test('while the customer pays: its sheet and nothing more; a billet has made it an ordinary delivery', async () => {
    const checkout = await offered()
    await look(checkout, 'opcoes-pagamento', { saveOptionZuno: true })
    checkout.deliveryZunoStartedCutOffDate = new Date(Date.now() + minute)
    await recordPayment('PX')
    expect(pages().at(-1)).toBe('OrderSummaryPage')
    pop()

    // One minute in the past instead of one minute ahead. The hour is checked after the payment
    // has been recorded but before the stack changes, so the payment step stays on top, under the
    // dialog.
    checkout.deliveryZunoStartedCutOffDate = new Date(Date.now() - minute)
    await recordPayment('PX')
    expect(pages().at(-1)).toBe('Paymentpage')
    ;(await sheet()).close(true)
    await vi.waitFor(() => expect(pages().at(-1)).toBe('OrderSelectDeliveryPage'))

    void push('Paymentpage')
    await recordPayment('B')
    expect(pages().at(-1)).toBe('OrderSummaryPage')
  })

  test('at the delivery step: told once for each offer, and not on another page', async () => {
    const checkout = await offered()
    const reload = vi.fn()
    // Only the interval and the date are faked, so the test can move the watch forward by minutes
    // while `setTimeout` stays real.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
    const stop = watchCutOff(reload)
    checkout.resumeOrderModel = { ...checkout.resumeOrderModel!, expressCutOff: new Date(Date.now() + minute) }
    // The cut-off passes after the first of these two minutes, but the payment step is on top, so
    // no dialog may open. It opens once `pop` has uncovered the delivery step.
    vi.advanceTimersByTime(2 * minute)
    expect(dialogs.list).toEqual([])
    pop()
    vi.advanceTimersByTime(minute)
    ;(await sheet()).close(true)
    vi.advanceTimersByTime(minute)
    await vi.waitFor(() => expect(reload).toHaveBeenCalledTimes(1))
    expect(dialogs.list).toEqual([])
    // Ends the watch before the real clock returns, so that neither reaches another test.
    stop()
    vi.useRealTimers()
  })
})
