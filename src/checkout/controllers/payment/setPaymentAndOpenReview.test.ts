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
import { findPlan, withPlan } from './plans'
import { setPaymentAndOpenReview } from './setPaymentAndOpenReview'
// fetched ahead: a busy machine would need longer for them than a test waits
import '#/checkout/components/bottomCheckout/WithdrawalModal'
import '#/core/components/TimeCutModal'

/** Costs the cash price also in one payment by card. */
const cashOnCard = 1026

let notices: string[]
const pages = () => stack.entries.map(({ name }) => name)
const paid = () => findCart(scope.checkoutController.checkoutId)!.payment
const failure = 'Falha ao gravar pagamento, tente novamente'
const sheet = () => vi.waitFor(() => expect(dialogs.list).toHaveLength(1)).then(() => dialogs.list[0]!)

beforeEach(() => {
  localStorage.clear()
  dialogs.list = []
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((_, text) => void notices.push(text))
})

async function open(...products: number[]) {
  signInAna()
  return openPages(await createCheckoutWithDelivery(...products), 'Paymentpage')
}

/** Pays in as many instalments, as the service offers them. */
const card = (count = 3, known: Partial<CreditCartModel> = {}) => withPlan(createCardOfAna(known), findPlan(count)!)

describe('a payment that the service takes leads to the review, which lies on the payment step', () => {
  test('PIX, tapped twice, after a card that was recorded before', async () => {
    const checkout = await open(drill)
    await setPaymentAndOpenReview('C', [card()])
    pop()
    await Promise.all([setPaymentAndOpenReview('PX'), setPaymentAndOpenReview('PX')])
    expect(pages()).toEqual(['CartPage', 'OrderSelectDeliveryPage', 'Paymentpage', 'OrderSummaryPage'])
    expect(paid()).toMatchObject({ type: 'PX' })
    expect(checkout).toMatchObject({
      paymentCards: [],
      paymentTotalValue: checkout.totalValue,
      loading: false,
    })
  })

  test('a card: its security code is forgotten, and it is saved for the customer though their company pays', async () => {
    const checkout = await open(cashOnCard)
    const buyer = findCustomer(1002)!
    const company = 2001
    scope.userController.user = UserModel.fromJson(buyer.record)
    scope.userController.notifyListeners()
    await CheckoutRepository.updateOrder(checkout.checkoutId!, company)
    await loadScreen(checkout, 'opcoes-pagamento', { clientId: company })
    const before = buyer.cards.length
    void push('SelectInstallmentsPage', { card: card() })
    const discount = checkout.totalValueDeadline - checkout.totalValue
    expect(discount).toBeGreaterThan(0)
    await setPaymentAndOpenReview('C', [card(1, { saveAfterPayment: true })])
    expect(pages().slice(-2)).toEqual(['Paymentpage', 'OrderSummaryPage'])
    expect(checkout.paymentCards).toMatchObject([{ cvvCard: '' }])
    expect(checkout.paymentTotalValue).toBe(paid()!.total)
    expect(checkout.paymentInstallmentValue).toBeCloseTo(discount)
    expect(buyer.cards).toHaveLength(before + 1)
  })

  test('a person without CPF gives the invoice data first', async () => {
    await open(drill)
    const { addresses } = ana
    scope.userController.user = Object.assign(UserModel.fromJson({ ...findCustomer(1001)!.record, cpfCnpj: '' }), { addresses })
    await setPaymentAndOpenReview('B')
    expect(pages().at(-1)).toBe('NFPage')
  })
})

describe('a payment that the service doesn’t take leaves the customer where they are', () => {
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
    await setPaymentAndOpenReview('PX')
    expect(notices).toEqual([words])
    expect(pages().at(-1)).toBe('Paymentpage')
    expect(checkout).toMatchObject({ loading: false })
    sandbox.heal()
    await setPaymentAndOpenReview('PX')
    expect(pages().at(-1)).toBe('OrderSummaryPage')
  })

  test('twice the same card', async () => {
    await open(drill)
    await setPaymentAndOpenReview('C', [card(1), card(1)])
    expect(notices).toEqual(['Você inseriu dois cartões iguais. Por favor, verifique os dados inseridos e tente novamente.'])
  })

  test('a store that has run out: back to the delivery step, which loads anew', async () => {
    const checkout = await open(drill)
    const [, store] = checkout.pickupEstablishments
    checkout.establishmentPickup = store ?? EstablishmentsPickupModel.fromJson({ id: 2 })
    await loadScreen(checkout, 'opcoes-pagamento', { establishmentId: 2, isPickup: true })
    void setPaymentAndOpenReview('PX')
    const { close, params } = await sheet()
    expect(params).toEqual({ quantity: 1 })
    close(true)
    await vi.waitFor(() => expect(pages().at(-1)).toBe('OrderSelectDeliveryPage'))
    expect(scope.userController.revalidateDelivery).toBe(true)
    expect(notices).toEqual([])
  })
})

test.each<[string, (cart: Cart) => unknown]>([
  ['emptied', cart => cart.lines.splice(0)],
  ['filled', cart => putLine(cart, hammer, 1, null, null)],
])('a cart that the store’s site has %s meanwhile: back to its page, whatever it costs now', async (_, change) => {
  const { checkoutId } = await open(drill)
  change(findCart(checkoutId)!)
  await setPaymentAndOpenReview('PX')
  expect(pages()).toEqual(['CartPage'])
  expect(notices).toEqual(['Seu carrinho mudou. Confira os produtos antes de finalizar a compra.'])
})

test('who has left the page meanwhile is not called back', async () => {
  await open(drill)
  const recording = setPaymentAndOpenReview('PX')
  pop()
  await recording
  expect(pages()).toEqual(['CartPage', 'OrderSelectDeliveryPage'])
})

describe('the hour for the express delivery passes', () => {
  const offered = async () => {
    Data.genericConfig.habilitaEntregaZuno = true
    const checkout = await open(hammer)
    await loadScreen(checkout, 'opcoes-entrega')
    return checkout
  }
  const minute = 60_000

  test('while the customer pays: its sheet and nothing more; a billet has made it an ordinary delivery', async () => {
    const checkout = await offered()
    await loadScreen(checkout, 'opcoes-pagamento', { saveOptionZuno: true })
    checkout.deliveryZunoStartedCutOffDate = new Date(Date.now() + minute)
    await setPaymentAndOpenReview('PX')
    expect(pages().at(-1)).toBe('OrderSummaryPage')
    pop()

    checkout.deliveryZunoStartedCutOffDate = new Date(Date.now() - minute)
    await setPaymentAndOpenReview('PX')
    expect(pages().at(-1)).toBe('Paymentpage')
    ;(await sheet()).close(true)
    await vi.waitFor(() => expect(pages().at(-1)).toBe('OrderSelectDeliveryPage'))

    void push('Paymentpage')
    await setPaymentAndOpenReview('B')
    expect(pages().at(-1)).toBe('OrderSummaryPage')
  })

  test('at the delivery step: told once for each offer, and not on another page', async () => {
    const checkout = await offered()
    const reload = vi.fn()
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] })
    const stop = watchExpressCutOff(reload)
    checkout.resumeOrderModel = { ...checkout.resumeOrderModel!, expressCutOff: new Date(Date.now() + minute) }
    vi.advanceTimersByTime(2 * minute)
    expect(dialogs.list).toEqual([])
    pop()
    vi.advanceTimersByTime(minute)
    ;(await sheet()).close(true)
    vi.advanceTimersByTime(minute)
    await vi.waitFor(() => expect(reload).toHaveBeenCalledTimes(1))
    expect(dialogs.list).toEqual([])
    stop()
    vi.useRealTimers()
  })
})
