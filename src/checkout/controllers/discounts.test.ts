import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { UserModel } from '#/core/models/UserModel'
import { snackbarMessage } from '#/core/OurSnackbar'
import { findCart } from '#sandbox/checkout/carts'
import { findCustomer } from '#sandbox/client/customers'
import { refused } from '#sandbox/client/outcomes'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import { saveSeenPrice } from './cart/seenPrices'
import { ana, createCheckoutWithDelivery, drill, hammer, line, loadScreen, washer } from './fixtures'
import { removeCoupon, setCoupon, setPointsPayment } from './operations/discounts'
import { incrementProduct } from './operations/lines'
import { getResumeOrder } from './operations/resume'
import { isCoveredByVoucher } from './payment/setPaymentAndOpenReview'

let checkout: CheckoutController
let fullTotal: number

beforeEach(async () => {
  localStorage.clear()
  checkout = await createCheckoutWithDelivery(drill, hammer)
  fullTotal = checkout.totalValueDeadline
})

function apply(code: string) {
  return setCoupon(checkout, code)
}

test('a coupon lowers the total until it is taken off', async () => {
  expect(await apply('TORVALE10')).toBe('Voucher adicionado com sucesso.')
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: true })
  expect(checkout.appliedDiscountValue).toBeCloseTo(checkout.subTotalValueDeadline / 10, 1)
  expect(checkout.totalValueDeadline).toBeCloseTo(fullTotal - checkout.appliedDiscountValue)
  await removeCoupon(checkout)
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, voucherCode: '', totalValueDeadline: fullTotal })
})

test.each([
  ['expired', 'VENCIDO', 'Cupom expirado.'],
  ['unknown', 'NADA', 'Cupom inválido.'],
])('a code that is %s changes nothing', async (_, code, message) => {
  expect(await apply(code)).toBe(message)
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, totalValueDeadline: fullTotal })
})

test('a voucher pays the whole order only when it covers it', async () => {
  await apply('VALE25')
  expect([isCoveredByVoucher(checkout), checkout.appliedDiscountValue]).toEqual([false, 25])
  await apply('VALETUDO')
  expect([isCoveredByVoucher(checkout), checkout.totalValueDeadline]).toEqual([true, 0])
})

test('a voucher that is worth more than the rest doesn’t cover the order', async () => {
  sandbox.answer('/carrinho/produto/checkout', 200, {
    results: { resumoCheckOut: { valorCupomValePrazo: 60, valorTotalPrazo: 40, subTotalPrazo: 90, freteCliente: 10 } },
  })
  await loadScreen(checkout, 'orderResume', { zipCode: '' })
  expect([isCoveredByVoucher(checkout), checkout.appliedDiscountValue]).toEqual([false, 60])
})

test('points take the place of a coupon; a failed change leaves both as they are', async () => {
  await apply('TORVALE10')
  sandbox.answer('/pedido/pontos', 500)
  expect(await setPointsPayment(checkout, true)).toBe('Falha ao aplicar pontos')
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: true, usesPoints: false })
  sandbox.heal()
  expect(await setPointsPayment(checkout, true)).toBe('Desconto por Pontos aplicado com sucesso')
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, usesPoints: true })
  expect(checkout.appliedDiscountValue).toBeGreaterThan(0)
  await setPointsPayment(checkout, false)
  expect(checkout).toMatchObject({ usesPoints: false, appliedDiscountValue: 0, totalValueDeadline: fullTotal })
})

test('points also take the place of a code that took nothing off', async () => {
  checkout.hasVoucherOrCoupon = true
  await setPointsPayment(checkout, true)
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, usesPoints: true })
})

test('a coupon that the service won’t take off stays, and its reason is told', async () => {
  await apply('TORVALE10')
  sandbox.answer('/vale/checkout', 200, refused('Tente mais tarde.'))
  expect(await removeCoupon(checkout)).toBe('Tente mais tarde.')
  expect(checkout.hasVoucherOrCoupon).toBe(true)
})

describe('a voucher that is gone', () => {
  const [anotherBuyer, atSite] = [
    () => CheckoutRepository.updateOrder(checkout.checkoutId!, 2001),
    async () => void Object.assign(findCart(checkout.checkoutId)!, { couponCode: null }),
  ]

  test.each([
    ['with another buyer, at the delivery step', anotherBuyer, 'opcoes-entrega'],
    ['on the store’s site, at the delivery step', atSite, 'opcoes-entrega'],
    ['on the store’s site, at the payment', atSite, 'resumeOrder'],
  ] as const)('%s: told once, and the next one can be used', async (_, lose, screen) => {
    await apply('VALE25')
    await lose()
    snackbarMessage.value = undefined
    await loadScreen(checkout, screen)
    expect(snackbarMessage.value).toMatchObject({ text: expect.stringContaining('O desconto foi retirado') })
    snackbarMessage.value = undefined
    await loadScreen(checkout, 'opcoes-pagamento')
    expect([snackbarMessage.value, checkout.hasVoucherOrCoupon]).toEqual([undefined, false])
  })

  test('is told, and so are points', async () => {
    await setPointsPayment(checkout, true)
    findCart(checkout.checkoutId)!.usesPoints = false
    snackbarMessage.value = undefined
    await loadScreen(checkout, 'resumeOrder')
    expect(snackbarMessage.value).toMatchObject({ text: expect.stringContaining('O desconto foi retirado') })
  })

  test('since another product was bought is told too', async () => {
    await apply('VALE25')
    snackbarMessage.value = undefined
    saveSeenPrice(washer, 1)
    await checkout.addProductToCart(line(washer))
    expect(snackbarMessage.value).toMatchObject({ text: expect.stringContaining('O desconto foi retirado') })
    // a price that rose doesn't cover that
    await loadScreen(checkout, 'carrinho')
    expect(snackbarMessage.value).toMatchObject({ text: expect.stringMatching(/^O desconto foi retirado.*\nO preço mudou: /) })
  })

  test('can still be taken off by whoever doesn’t know', async () => {
    await apply('VALE25')
    await atSite()
    await removeCoupon(checkout)
    expect(checkout.hasVoucherOrCoupon).toBe(false)
  })
})

test('a changed cart shows no discount that no longer holds', async () => {
  await apply('TORVALE10')
  const item = checkout.resumeOrderModel!.items[0]!
  await incrementProduct(checkout, { ...item, quantity: 2 })
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, appliedDiscountValue: 0 })
  expect(checkout.totalValueDeadline).toBeGreaterThan(fullTotal)
  expect(findCart(checkout.checkoutId)!.couponCode).toBeNull()
})

test('after a restart the customer hears that the coupon is gone, once it is', async () => {
  const restart = async () => {
    snackbarMessage.value = undefined
    checkout = new CheckoutController()
    await checkout.recoverCart(ana)
  }
  await apply('TORVALE10')
  sandbox.answer('/vale/checkout', 500)
  const release = sandbox.hold('/pedido/pontos')
  await restart()
  await release()
  expect(checkout.cart.hasDiscount).toBe(true)
  expect(snackbarMessage.value).toBeUndefined()

  sandbox.heal()
  await restart()
  await vi.waitFor(() => expect(snackbarMessage.value?.text).toContain('O desconto foi retirado'))
  expect(findCart(checkout.checkoutId)!.couponCode).toBeNull()
  expect(checkout.cart.hasDiscount).toBe(false)
})

test.each([
  ['points', () => setPointsPayment(checkout, true)],
  ['a voucher', () => apply('VALE25')],
])('%s leave the cart with the customer who signs out', async (_, use) => {
  await use()
  expect(checkout.appliedDiscountValue).toBeGreaterThan(0)
  scope.checkoutController = checkout
  await scope.userController.signOut()
  await vi.waitFor(() => expect(checkout.cart.hasDiscount).toBe(false))
  expect(checkout.appliedDiscountValue).toBe(0)
  await getResumeOrder(checkout, {
    clientId: 0,
    screen: 'carrinho',
    calculatesShipping: true,
    zipCode: '01310-100',
  })
  expect(checkout.totalValueDeadline).toBeCloseTo(fullTotal)
})

test('a voucher that nobody took off when its customer went is not for the next one', async () => {
  await apply('VALE25')
  const asked = vi.spyOn(globalThis, 'fetch')
  sandbox.drop('/vale/checkout')
  await scope.userController.signOut()
  await vi.waitFor(() => expect(asked.mock.calls.join()).toContain('/vale/checkout'))
  await checkout.withCartLock(async () => undefined)
  sandbox.heal()
  expect(findCart(checkout.checkoutId)!.couponCode).toBe('VALE25')

  scope.userController.user = UserModel.fromJson(findCustomer(1003)!.record)
  scope.userController.notifyListeners()
  await vi.waitFor(() => expect(findCart(checkout.checkoutId)!.couponCode).toBeNull())
})
