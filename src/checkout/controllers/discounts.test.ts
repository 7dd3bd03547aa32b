/*
 * Checks how coupons, vouchers and points change the checkout's totals, and when the customer is
 * told that a discount is gone. The tests call the discount operations on a real checkout, while
 * the sandbox answers in place of the service. Their effect is read in three places: the checkout,
 * the sandbox's own cart and the snackbar. The tests share the checkout and its undiscounted
 * total, which are set up again before each test. A test about a notice first empties the
 * snackbar, because applying a discount or an earlier step may have left a text there.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { UserModel } from '#/core/models/UserModel'
import { showError, snackbarMessage } from '#/core/OurSnackbar'
import { UserController } from '#/user/controllers/UserController'
import { findCart } from '#sandbox/checkout/carts'
import { findCustomer } from '#sandbox/client/customers'
import { refused } from '#sandbox/client/outcomes'
import { addEntry } from '#sandbox/favorites/entries'
import { sandbox } from '#sandbox/index'
import { CheckoutController } from './CheckoutController'
import { loadCart } from './cart/loadCart'
import { saveSeenPrice } from './cart/seenPrices'
import { ana, createCheckoutWithDelivery, drill, hammer, line, loadScreen, signOut, washer } from './fixtures'
import { removeCoupon, setCoupon, setPointsPayment } from './operations/discounts'
import { incrementProduct } from './operations/lines'
import { getResumeOrder } from './operations/resume'
import { isCoveredByVoucher } from './payment/setPaymentAndOpenReview'

/**
 * Tests that imitate a restart put a new controller here. Helpers therefore read the variable when
 * they run and must not keep a copy of it.
 */
let checkout: CheckoutController
/**
 * The total for payment in instalments, taken before any discount. Tests compare with it to see
 * that a removed discount leaves no trace.
 */
let fullTotal: number

// Storage is cleared before the checkout is created, so that nothing stored by an earlier test can
// reach the new one.
beforeEach(async () => {
  localStorage.clear()
  checkout = await createCheckoutWithDelivery(drill, hammer)
  fullTotal = checkout.totalValueDeadline
})

/**
 * Resolves to the text for the customer, for a rejected code as well as for an accepted one. That
 * is why the tests can compare the result directly.
 */
function apply(code: string) {
  return setCoupon(checkout, code)
}

test('a coupon lowers the total until it is removed', async () => {
  expect(await apply('TORVALE10')).toBe('Voucher adicionado com sucesso.')
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: true })
  // The coupon takes 10% of the subtotal, not of the total. With a precision of 1, differences
  // below 0.05 pass, so rounding to cents doesn't matter.
  expect(checkout.appliedDiscountValue).toBeCloseTo(checkout.subTotalValueDeadline / 10, 1)
  expect(checkout.totalValueDeadline).toBeCloseTo(fullTotal - checkout.appliedDiscountValue)
  await removeCoupon(checkout)
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, voucherCode: '', totalValueDeadline: fullTotal })
})

test.each([
  ['expired', 'VENCIDO', 'Cupom expirado.'],
  ['unknown', 'NADA', 'Cupom inválido.'],
])('a coupon that is %s changes nothing', async (_, code, message) => {
  expect(await apply(code)).toBe(message)
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, totalValueDeadline: fullTotal })
})

test('a voucher pays for the whole order only if it covers the total', async () => {
  await apply('VALE25')
  // VALE25 takes off 25, which is less than the order costs, so the customer still has to choose a
  // payment.
  expect([isCoveredByVoucher(checkout), checkout.appliedDiscountValue]).toEqual([false, 25])
  // The second code is applied without removing the first, so it has to take its place.
  await apply('VALETUDO')
  expect([isCoveredByVoucher(checkout), checkout.totalValueDeadline]).toEqual([true, 0])
})

test('a voucher doesn’t cover the order if a rest is left to pay, even if the rest is less than its value', async () => {
  // The subtotal of 90 and the freight of 10 make 100, and the voucher of 60 leaves 40 to pay. As
  // 40 is less than 60, comparing the rest with the voucher's value would wrongly count the order
  // as covered.
  sandbox.answer('/carrinho/produto/checkout', 200, {
    results: { resumoCheckOut: { valorCupomValePrazo: 60, valorTotalPrazo: 40, subTotalPrazo: 90, freteCliente: 10 } },
  })
  await loadScreen(checkout, 'orderResume', { zipCode: '' })
  expect([isCoveredByVoucher(checkout), checkout.appliedDiscountValue]).toEqual([false, 60])
})

test('points replace a coupon, but a failed change leaves the coupon', async () => {
  await apply('TORVALE10')
  // Only the points request fails here. The customer must then keep the discount they had, instead
  // of ending up with none.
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

test('points also replace a code that hasn’t lowered the total', async () => {
  // Sets the flag by hand without applying a code, so no amount is taken off the total. The flag
  // alone must be enough for the points to clear it.
  checkout.hasVoucherOrCoupon = true
  await setPointsPayment(checkout, true)
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, usesPoints: true })
})

test('if the service refuses to remove a coupon, it stays, and the customer gets the reason', async () => {
  await apply('TORVALE10')
  // The refusal comes with status 200, so it can't be recognised by the status. Its text must
  // reach the customer unchanged.
  sandbox.answer('/vale/checkout', 200, refused('Tente mais tarde.'))
  expect(await removeCoupon(checkout)).toBe('Tente mais tarde.')
  expect(checkout.hasVoucherOrCoupon).toBe(true)
})

describe('a discount that is gone', () => {
  // Both change the service's cart without going through the checkout, which still believes in its
  // discount until it loads the cart again. They are functions because `checkout` is assigned only
  // in `beforeEach`.
  const [setOtherBuyer, removeOnSite] = [
    () => CheckoutRepository.updateOrder(checkout.checkoutId!, 2001),
    async () => void Object.assign(findCart(checkout.checkoutId)!, { couponCode: null }),
  ]

  test.each([
    ['the cart has got another buyer, and the delivery step loads it', setOtherBuyer, 'opcoes-entrega'],
    ['it was removed on the store’s site, and the delivery step loads the cart', removeOnSite, 'opcoes-entrega'],
    ['it was removed on the store’s site, and the payment step loads the cart', removeOnSite, 'resumeOrder'],
  ] as const)('%s: the customer is told once, and can use another voucher', async (_, removeVoucher, screen) => {
    await apply('VALE25')
    await removeVoucher()
    snackbarMessage.value = undefined
    await loadScreen(checkout, screen)
    expect(snackbarMessage.value).toMatchObject({ text: expect.stringContaining('O desconto foi retirado') })
    // With the snackbar emptied again, the second load shows that the notice isn't repeated.
    snackbarMessage.value = undefined
    await loadScreen(checkout, 'opcoes-pagamento')
    expect([snackbarMessage.value, checkout.hasVoucherOrCoupon]).toEqual([undefined, false])
  })

  test('points: the customer is told too', async () => {
    await setPointsPayment(checkout, true)
    findCart(checkout.checkoutId)!.usesPoints = false
    snackbarMessage.value = undefined
    await loadScreen(checkout, 'resumeOrder')
    expect(snackbarMessage.value).toMatchObject({ text: expect.stringContaining('O desconto foi retirado') })
  })

  test('another product was added: the customer is told, and a notice about prices doesn’t replace that', async () => {
    await apply('VALE25')
    snackbarMessage.value = undefined
    // Makes the washer look as if the customer had last seen it at a price of 1. Its real price
    // then counts as an increase, and a price notice competes with the one about the discount.
    saveSeenPrice(washer, 1)
    await checkout.addProductToCart(line(washer))
    expect(snackbarMessage.value).toMatchObject({ text: expect.stringContaining('O desconto foi retirado') })
    // The notice about a higher price is added to the one about the discount.
    await loadScreen(checkout, 'carrinho')
    // The dot doesn't match a line break, so this requires the discount notice on the first line
    // and the price notice on the second.
    expect(snackbarMessage.value).toMatchObject({ text: expect.stringMatching(/^O desconto foi retirado.*\nO preço mudou: /) })
  })

  test.each([
    ['a coupon', () => apply('TORVALE10')],
    ['points', () => setPointsPayment(checkout, true)],
  ])('%s: the customer is told, even if the service confirms the removal without a text', async (_, useDiscount) => {
    await useDiscount()
    // Keeps the original function, because the mock below calls it. Calling `sandbox.fetch` there
    // would call the mock itself without end.
    const { fetch } = sandbox
    // The sandbox handles every request first, so the discount really is removed. Only the answer
    // about vouchers or points is then replaced by an empty one. The mock starts after the
    // discount was applied, so that step gets its normal answer.
    const fetchSpy = vi.spyOn(sandbox, 'fetch').mockImplementation(async request => {
      const answer = await fetch(request)
      return /\/vale\/|\/pontos\//.test(request.url) ? new Response(null, { status: 204 }) : answer
    })
    snackbarMessage.value = undefined
    await checkout.addProductToCart(line(washer))
    // Restored before the expectations, so that a failing one doesn't leave the mock in place for
    // later tests.
    fetchSpy.mockRestore()
    expect(snackbarMessage.value).toMatchObject({ text: expect.stringContaining('O desconto foi retirado') })
    expect(checkout.cart.hasDiscount).toBe(false)
  })

  test('products of a favourite list were added: the customer is told', async () => {
    await setPointsPayment(checkout, true)
    snackbarMessage.value = undefined
    const entry = { codItem: addEntry(washer, 1).id, product: line(washer), cashPrice: 0 }
    expect(await checkout.addListProductsToCart(12, [entry])).toBe(true)
    expect(snackbarMessage.value).toMatchObject({ text: expect.stringContaining('O desconto foi retirado') })
  })

  test('the app still shows the voucher: the customer can remove it there', async () => {
    await apply('VALE25')
    await removeOnSite()
    // The service has no voucher left to remove, but the app's flag is still set. Removing must
    // clear it anyway, or the customer could never get rid of it.
    await removeCoupon(checkout)
    expect(checkout.hasVoucherOrCoupon).toBe(false)
  })
})

test('a change of the cart removes the discount', async () => {
  await apply('TORVALE10')
  const item = checkout.resumeOrderModel!.items[0]!
  await incrementProduct(checkout, { ...item, quantity: 2 })
  expect(checkout).toMatchObject({ hasVoucherOrCoupon: false, appliedDiscountValue: 0 })
  expect(checkout.totalValueDeadline).toBeGreaterThan(fullTotal)
  // Looks at the service's cart too, because the app could show no discount while the coupon is
  // still there.
  expect(findCart(checkout.checkoutId)!.couponCode).toBeNull()
})

test('a restart removes the coupon, and the customer is told when that has worked', async () => {
  // A new controller remembers nothing of the old one, so it has to find the discount through
  // `recoverCart`.
  const restart = async () => {
    snackbarMessage.value = undefined
    checkout = new CheckoutController()
    await checkout.recoverCart(ana)
  }
  await apply('TORVALE10')
  sandbox.answer('/vale/checkout', 500)
  // The points request stays unanswered until `release`, after the restart. If `recoverCart`
  // waited for that answer, the test would hang.
  const release = sandbox.hold('/pedido/pontos')
  await restart()
  await release()
  // As the removal has failed, the discount must stay known and no notice may appear. The next
  // restart can then try again.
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
])('a sign-out removes the discount from the cart: %s', async (_, applyDiscount) => {
  await applyDiscount()
  expect(checkout.appliedDiscountValue).toBeGreaterThan(0)
  scope.checkoutController = checkout
  await scope.userController.signOut()
  // The removal may still be running when `signOut` resolves, so wait for its result.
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

describe('a customer who has a discount signs out', () => {
  const signOutText = 'Sua conta foi desconectada deste aparelho'
  const bruno = UserModel.fromJson(findCustomer(1003)!.record)
  const getNotice = () => snackbarMessage.value?.text
  const waitForRemoval = () => vi.waitFor(() => expect(checkout.cart.hasDiscount).toBe(false))

  // Shows the sign-out text straight after signing out, so that tests can see whether the later
  // removal replaces it.
  function signOutWithNotice() {
    signOut()
    showError(signOutText)
  }

  async function signInAndGetNotice(user: UserModel) {
    snackbarMessage.value = undefined
    scope.userController.user = user
    scope.userController.notifyListeners()
    // Code that is imported on demand must have arrived before the lock is requested below.
    // Otherwise the wait could end before the removal has even queued for the lock.
    await vi.dynamicImportSettled()
    await checkout.withCartLock(async () => undefined) // waits until the removal at the sign-in has finished
    return getNotice()
  }

  // Runs after the outer `beforeEach`, so the coupon goes onto the new checkout.
  beforeEach(() => apply('TORVALE10'))

  test('only they are told that it is gone, once, and only when they are back', async () => {
    signOutWithNotice()
    await waitForRemoval()
    expect(getNotice()).toBe(signOutText)
    // Another customer signs in first. They must not see the notice, and their sign-in must not
    // use it up for the customer it belongs to.
    expect(await signInAndGetNotice(bruno)).toBeUndefined()
    signOut()
    expect(await signInAndGetNotice(ana)).toContain('O desconto foi retirado')
    signOut()
    expect(await signInAndGetNotice(ana)).toBeUndefined()
  })

  test('they are told even if the phone ends the app before they are back', async () => {
    signOut()
    await waitForRemoval()
    // Replaces both controllers, as a new start of the app would. The pending notice can't survive
    // in their memory, only outside them.
    scope.userController = new UserController()
    checkout = new CheckoutController()
    await checkout.recoverCart(undefined)
    expect(await signInAndGetNotice(ana)).toContain('O desconto foi retirado')
  })

  test('while the app is removing it after a change of the cart: they are told when they are back', async () => {
    const release = sandbox.hold('/vale/checkout')
    const adding = checkout.addProductToCart(line(washer))
    // The service has already removed the coupon, but its answer is still held. The sign-out below
    // therefore falls between the removal and the moment the app learns of it.
    await vi.waitFor(() => expect(findCart(checkout.checkoutId)!.couponCode).toBeNull())
    signOutWithNotice()
    await release()
    await adding
    expect(getNotice()).toBe(signOutText)
    expect(await signInAndGetNotice(ana)).toContain('O desconto foi retirado')
  })

  test.each(['before', 'after'])(
    'the cart shows the full price, even if an old total arrives just %s the removal',
    async time => {
      sandbox.delay('/vale/checkout', 30) // meanwhile, the service still calculates with the coupon
      // For "after", the cart's answer is held until the removal is done, so it brings a total
      // that still contains the coupon. For "before", nothing is held, and the answer can overtake
      // the delayed removal.
      const release = time === 'after' ? sandbox.hold('screen=carrinho') : async () => undefined
      signOut()
      const isLoaded = loadCart()
      await waitForRemoval()
      await release()
      await isLoaded
      await vi.waitFor(() => expect(checkout.resumeOrderModel).toMatchObject({ valueCouponValueDeadline: 0 }))
    },
  )
})

test('if a voucher couldn’t be removed at the sign-out, the next sign-in removes it', async () => {
  await apply('VALE25')
  const fetchSpy = vi.spyOn(globalThis, 'fetch')
  sandbox.drop('/vale/checkout')
  await scope.userController.signOut()
  // Wait until the request has been sent. If the sandbox were healed earlier, the removal could
  // succeed, and nothing would be left for the sign-in to do.
  await vi.waitFor(() => expect(fetchSpy.mock.calls.join()).toContain('/vale/checkout'))
  await checkout.withCartLock(async () => undefined)
  sandbox.heal()
  expect(findCart(checkout.checkoutId)!.couponCode).toBe('VALE25')

  // This is a different customer from the one who used the voucher: the removal depends on the
  // cart, not on who signs in.
  scope.userController.user = UserModel.fromJson(findCustomer(1003)!.record)
  scope.userController.notifyListeners()
  await vi.waitFor(() => expect(findCart(checkout.checkoutId)!.couponCode).toBeNull())
})
