/*
 * Plays the customer's way through the payment page: discounts, vouchers that cover the whole
 * order, billets and saved cards. `open` signs the customer in, opens the pages with a checkout
 * and creates the controller; `apply` then enters a coupon or a voucher on its own page. The tests
 * compare things that can drift apart: `checkout` is what the app believes, `cart()` is what the
 * sandbox has stored, and `page()` and `notices` are what the customer sees.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import {
  ana,
  changeProduct,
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
import { OurSnackbar } from '#/core/OurSnackbar'
import { dialogs } from '#/routes/dialogs'
import { pop, popUntil, push, stack } from '#/routes/stack'
import { findCart } from '#sandbox/checkout/carts'
import { findCustomer } from '#sandbox/client/customers'
import { sandbox } from '#sandbox/index'
import type { CheckoutController } from '../CheckoutController'
import { CouponController } from './CouponController'
import { OrderPaymentController } from './OrderPaymentController'
import { OrderSelectInstallmentsController } from './OrderSelectInstallmentsController'
import { OrderSelectInstallmentsCvvController } from './OrderSelectInstallmentsCvvController'
// Load these modules first, because on a busy machine that takes longer than a test waits.
import '#/checkout/components/payment/BottomDialogDiscount'
import '#/checkout/components/payment/WarningChangeShippingMethod'

let checkout: CheckoutController
let payment: OrderPaymentController
let notices: [isError: boolean, text: string][]
const page = () => stack.top?.name
const cart = () => findCart(checkout.checkoutId)!
/**
 * Waits until exactly one dialog is open. Don't await the action that opens it before calling
 * this, since that action ends only after the dialog is closed.
 */
const sheet = () => vi.waitFor(() => expect(dialogs.list).toHaveLength(1)).then(() => dialogs.list[0]!)

beforeEach(() => {
  localStorage.clear()
  dialogs.list = []
  notices = []
  vi.spyOn(OurSnackbar, 'snackBarOf').mockImplementation((isError, text) => void notices.push([isError, text]))
})

async function open(...products: number[]) {
  signInAna()
  checkout = openPages(await createCheckoutWithDelivery(...products), 'Paymentpage')
  // The controller gets no arguments, so the customer and the checkout must be in place before it
  // is created.
  payment = new OrderPaymentController()
}

async function apply(code: string, fail = () => {}) {
  void push('CouponPage')
  const coupons = new CouponController(stack.top!.id)
  // `setCoupon` looks the code up in these vouchers, so they must be there. Otherwise `vale25`
  // would be sent as typed and count as a coupon. `fail` runs after this, so that the fault
  // doesn't hit the loading of the vouchers.
  await vi.waitFor(() => expect(coupons.value).not.toHaveLength(0))
  fail()
  await coupons.setCoupon(code)
  return coupons
}

describe('a change of a discount is sent once, and the totals show whether it was made', () => {
  test.each([
    ['coupon', 'TORVALE10', 'Cupom'],
    ['voucher', 'VALE25', 'Vale'],
    ['voucher in lower case', 'vale25', 'Vale'],
  ])('a %s whose answers get lost', async (_, code, name) => {
    await open(drill)
    const full = checkout.totalValue
    // Without a reply the controller loads the totals and goes by them: `hasVoucherOrCoupon`
    // decides between success and failure.
    await apply(code, () => sandbox.lose('/vale'))
    expect(notices).toEqual([[false, `${name} utilizado com sucesso`]])
    expect(page()).toBe('Paymentpage')
    // `vale25` is sent in the voucher's own spelling, `VALE25`, so the code in capitals is right
    // for all three rows.
    expect(checkout).toMatchObject({ hasVoucherOrCoupon: true, isVoucher: name === 'Vale', voucherCode: code.toUpperCase() })
    expect(checkout.totalValue).toBeLessThan(full)

    await payment.removeCoupon()
    expect(notices.at(-1)).toEqual([false, `${name} removido com sucesso`])
    expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, isVoucher: false, totalValue: full })
  })

  test('a coupon that the service applies and removes, though it answers with an error', async () => {
    await open(drill)
    const coupons = await apply('TORVALE10', () => {
      // The cart is changed by hand, to play a service that makes the change and then answers with
      // status 500.
      cart().couponCode = 'TORVALE10'
      sandbox.answer('POST https://checkout.sandbox/vale', 500)
    })
    expect(coupons.errorMessage).toBe('')
    expect(checkout).toMatchObject({ hasVoucherOrCoupon: true, voucherCode: 'TORVALE10' })
    cart().couponCode = null
    sandbox.answer('DELETE https://checkout.sandbox/vale', 500)
    await payment.removeCoupon()
    expect(notices.map(([, text]) => text)).toEqual(['Cupom utilizado com sucesso', 'Cupom removido com sucesso'])
    expect(checkout.hasVoucherOrCoupon).toBe(false)
  })

  test('points that are used and then no longer', async () => {
    await open(drill)
    sandbox.lose('/pedido/pontos')
    // The same call switches the points on and, if they are on, off again.
    await payment.setPoints()
    expect(checkout).toMatchObject({ usesPoints: true, loading: false })
    await payment.setPoints()
    expect(checkout.usesPoints).toBe(false)
    expect(notices).toEqual([
      [false, 'Pontos aplicados com sucesso'],
      [true, 'Pontos removidos com sucesso'],
    ])
  })

  test.each([
    ['without any connection', '', 'Sem conexão com internet'],
    ['while the service is silent', 'checkout.sandbox', 'Não foi possível mudar o desconto. Tente novamente'],
  ])('%s nothing changes, and the page shows a failure until the totals are loaded', async (_, address, text) => {
    await open(drill)
    sandbox.drop(address)
    await payment.setPoints()
    expect(notices).toEqual([[true, text]])
    expect(payment.failure).toBeDefined()
    sandbox.heal()
    await payment.load()
    expect(payment.failure).toBeUndefined()
    expect(cart().usesPoints).toBe(false)
  })
})

test.each([
  ['fewer than 100 are left', { quantityTotalPointsCustomer: 99 }],
  ['the service reports their value as that of a coupon', { valueCouponValueDeadline: 5 }],
])('points can be removed, so that the customer can use a coupon, even if %s', async (_, totals) => {
  await open(drill)
  await payment.setPoints()
  // Only the app's copy of the totals changes, not the cart. Neither value may keep the customer
  // from getting rid of the points.
  Object.assign(checkout.resumeOrderModel!, totals)
  const isRemoved = payment.confirmAndSwitchPoints()
  const question = await sheet()
  expect(question.params).toMatchObject({ isPoints: true, isRemove: true, errorMessage: undefined })
  question.close(true)
  await isRemoved
  expect([checkout.usesPoints, cart().usesPoints]).toEqual([false, false])
  await payment.addOrRemoveCoupon()
  expect(page()).toBe('CouponPage')
})

test('a typed coupon is sent without the blank that a phone adds behind it; a blank alone isn’t sent', async () => {
  await open(drill)
  const sendSpy = vi.spyOn(CheckoutRepository, 'setCoupon')
  void push('CouponPage')
  const coupons = new CouponController(stack.top!.id)
  // `apply` would bypass `applyTypedCoupon`, which trims the text. Nothing is left of the first
  // text, so it ends with a notice; of the second, `TORVALE10` is sent.
  for (const text of [' ', 'TORVALE10 ']) {
    coupons.setCouponText(text)
    await coupons.applyTypedCoupon()
  }
  expect(sendSpy.mock.calls.map(([{ code }]) => code)).toEqual(['TORVALE10'])
  expect(notices).toEqual([
    [true, 'Selecione um vale ou digite o cupom'],
    [false, 'Cupom utilizado com sucesso'],
  ])
})

test('a refused coupon shows why, and changes neither the page nor the total', async () => {
  await open(drill)
  const full = checkout.totalValue
  const coupons = await apply('VENCIDO')
  expect(page()).toBe('CouponPage')
  // The service's reply becomes the message. `closePage` runs only after a success, so the page
  // stays open for another code.
  expect(coupons).toMatchObject({ errorMessage: 'Cupom expirado.', isApplying: false })
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, totalValue: full })
})

test('with a voucher that covers everything, the customer continues without another payment', async () => {
  await open(drill)
  // This payment leaves its type and amounts in the checkout. The last expectation shows that `CP`
  // and zeros have replaced them.
  await payment.payByPix()
  pop()
  await apply('VALETUDO')
  expect(payment.isCoveredByVoucher).toBe(true)
  await payment.continueWithVoucher()
  expect(page()).toBe('OrderSummaryPage')
  expect(checkout).toMatchObject({ paymentType: 'CP', paymentTotalValue: 0, paymentInstallmentValue: 0 })
})

describe('an earlier payment is never charged in addition to a voucher that covers everything', () => {
  /** Saves a payment, and then applies the voucher. The service still has the payment. */
  async function payAndApply(fail: () => unknown) {
    await open(drill)
    fail()
    await payment.payByPix()
    sandbox.heal()
    // After a lost answer the summary page may not have opened. `popUntil` fits both cases, while
    // a single `pop` could close the payment page itself.
    popUntil('Paymentpage')
    // The payment is remembered here and put back after the voucher, so that the service still has
    // one to remove, whatever the voucher did to the cart.
    const { payment: earlierPayment } = cart()
    await apply('VALETUDO')
    cart().payment = earlierPayment
    notices = []
  }

  test.each([
    ['that was saved', () => {}],
    ['whose answer got lost', () => sandbox.lose('/pagamento?')],
  ])('if one %s can’t be removed, the customer stays, and the next tap tries again', async (_, fail) => {
    await payAndApply(fail)
    sandbox.drop('DELETE')
    await payment.continueWithVoucher()
    expect([page(), notices]).toEqual(['Paymentpage', [[true, 'Falha ao gravar pagamento, tente novamente']]])
    sandbox.heal()
    await payment.continueWithVoucher()
    expect([page(), cart().payment, checkout.paymentType]).toEqual(['OrderSummaryPage', null, 'CP'])
  })

  test.each([
    ['fails, as it may do if there is nothing to remove', 500, [1, 0]],
    ['says that there is nothing to remove', 404, [0]],
  ])('the customer can continue although the service always %s', async (_, status, noticeCounts) => {
    await payAndApply(() => {})
    sandbox.answer('DELETE', status, { message: 'Pagamento não encontrado' })
    // With status 500, the first tap shows one failure and the second goes on without a notice.
    // With 404 the first tap is enough, because the answer itself says that there is no payment.
    for (const count of noticeCounts) {
      notices = []
      await payment.continueWithVoucher()
      expect(notices).toHaveLength(count)
    }
    expect(page()).toBe('OrderSummaryPage')
  })

  test('the customer can continue at once if no payment was saved, even if the service fails', async () => {
    await open(drill)
    await apply('VALETUDO')
    // This is the same error as above, but here the app hasn't tried to save a payment, so one tap
    // is enough.
    sandbox.answer('DELETE', 500)
    await payment.continueWithVoucher()
    expect(page()).toBe('OrderSummaryPage')
  })
})

test('a voucher that disappears while the customer continues pays for nothing, and nothing else is saved meanwhile', async () => {
  await open(drill)
  await payment.payByPix()
  pop()
  await apply('VALETUDO')
  // The removal stays unfinished until `release` is called. That leaves time for the voucher to
  // vanish and for a tap on the billet in between.
  const release = sandbox.hold('DELETE')
  const continuing = payment.continueWithVoucher()
  cart().couponCode = null
  await payment.load()
  await payment.payByBillet()
  expect(cart().payment).toBeNull()
  await release()
  await continuing
  // The voucher is gone by the time the removal ends, so the type stays `PX` instead of becoming
  // `CP`, and the summary page doesn't open.
  expect([page(), checkout.paymentType]).toEqual(['Paymentpage', 'PX'])
  await payment.payByBillet()
  expect([page(), checkout.paymentType]).toEqual(['OrderSummaryPage', 'B'])
})

test('a billet for an express delivery is saved only if the customer agrees to the ordinary one', async () => {
  // The setting and the products must be changed before `open`, so that the checkout is made with
  // them.
  Data.genericConfig.habilitaEntregaZuno = true
  // A heavy product comes separately, or with the others in the alternative delivery. That has another price.
  changeProduct(drill, { expressDelivery: true, weight: 25 })
  await open(hammer, drill)
  await loadScreen(checkout, 'opcoes-pagamento', { saveOptionZuno: true })
  const { deliveryOptions } = checkout.resumeOrderModel!
  const normal = deliveryOptions.find(option => !option.optionZuno && !option.isAlternativeOption)!
  // The three options need different prices, so that the shipping value tells which of them is in
  // use.
  expect(new Set(deliveryOptions.map(({ optionValue }) => optionValue)).size).toBe(3)
  const express = checkout.shippingValue
  const refused = payment.payByBillet()
  const warning = await sheet()
  expect(warning.params).toEqual({ shipping: normal.optionValue, days: normal.deliveries[0]!.workingDays })
  warning.close()
  await refused
  expect(cart().payment).toBeNull()

  const agreed = payment.payByBillet()
  ;(await sheet()).close(true)
  await agreed
  expect(cart().payment).toMatchObject({ type: 'B' })
  expect(checkout.shippingValue).toBe(normal.optionValue)

  // The customer goes back and taps on PIX. The payment waits until the service has the express delivery again.
  pop()
  const release = sandbox.hold('opcoes-pagamento')
  void payment.load()
  const paid = payment.payByPix()
  expect(checkout.loading).toBe(true)
  await release()
  await paid
  expect(page()).toBe('OrderSummaryPage')
  expect(checkout).toMatchObject({ shippingValue: express, resumeOrderModel: { isZunoDelivery: true } })
  // The total must include the express price. A payment sent before the delivery options came back
  // would have the total with the ordinary delivery.
  expect(cart()).toMatchObject({ delivery: { isExpress: true }, payment: { type: 'PX', total: checkout.totalValue } })
})

describe('a saved card', () => {
  // Each page has the card that it works with, so call this again after another page has opened.
  const getCardOfTopPage = () => (stack.top!.memoryOnly as { card: CreditCartModel }).card
  const saved = () => createCardOfAna({ idCard: 7, cvvCard: '' })

  test('pays with the chosen plan and the typed security code, which the saved card never contains', async () => {
    await open(drill)
    const card = saved()
    payment.payBySavedCard(card)
    const plans = new OrderSelectInstallmentsController(getCardOfTopPage())
    await plans.setPayment()
    expect(page()).toBe('SelectInstallmentsPage')
    plans.selectPlan(3)
    await plans.setPayment()
    expect(page()).toBe('SelectInstallmentsCvvPage')

    const code = new OrderSelectInstallmentsCvvController(getCardOfTopPage())
    // The sandbox refuses the security code `000`. The page and the typed code stay, so the
    // customer can correct it.
    code.setCvv('000')
    await code.setPayment()
    expect(notices).toEqual([[true, 'Pagamento não autorizado pela operadora do cartão']])
    expect(code.cvv).toBe('000')
    code.setCvv('739')
    await code.setPayment()
    expect(page()).toBe('OrderSummaryPage')
    expect(cart().payment).toMatchObject({ type: 'CC', cards: [{ installments: 3, lastFour: '4585' }] })
    // The typed code must not be written into the saved card, which outlives this payment.
    expect(card.cvvCard).toBe('')
  })

  test('that another phone has removed disappears, because the page loads the cards again', async () => {
    await open(drill)
    const user = { ...ana, cards: [saved(), saved()] }
    scope.userController.user = user
    // The controller that `open` created belongs to the customer as they were before. A new one
    // has to load the cards for this user, whose two cards with the id 7 play an outdated list.
    payment = new OrderPaymentController()
    await vi.waitFor(() =>
      expect(user.cards.map(({ idCard }) => idCard)).toEqual(findCustomer(ana.idClient)!.cards.map(({ id }) => id)),
    )
  })

  test('loses its selected plan if the service no longer offers it', async () => {
    await open(drill)
    payment.payBySavedCard(saved())
    const plans = new OrderSelectInstallmentsController(getCardOfTopPage())
    plans.selectPlan(3)
    checkout.resumeOrderModel!.installments = checkout.installments.map(plan => ({ ...plan, valorTotal: plan.valorTotal + 1 }))
    // The plans are now new objects with other totals, and `toBe` demands the current one. So the
    // selection must be looked up again each time, not kept as an object. The plan with three
    // instalments is at index 2.
    expect(plans.selectedInstallment).toBe(checkout.installments[2])
    checkout.resumeOrderModel!.installments = checkout.installments.slice(0, 1)
    expect(plans.selectedInstallment).toBeUndefined()
  })
})
