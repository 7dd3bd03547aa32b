/*
 * Checks that the discount text names the coupon's code only if the app itself applied it. Each
 * case prepares a fresh checkout, applies the coupon in its own way, and then compares the whole
 * rendered text.
 */
import { cleanup, render } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import { scope } from '#/appConfig/scope'
import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import { createCheckoutWithDelivery, drill, loadScreen } from '#/checkout/controllers/fixtures'
import { setCoupon } from '#/checkout/controllers/operations/discounts'
import { findCart } from '#sandbox/checkout/carts'
import { CardCouponVally } from './CardCouponVally'

afterEach(cleanup)

async function applyOnSite(checkout: CheckoutController) {
  // Changes the sandbox's cart directly, so the checkout never learns the code. The cart must
  // exist already, hence the checkout is created first.
  findCart(checkout.checkoutId)!.couponCode = 'TORVALE10'
  // Without loading the totals again, the checkout wouldn't know of the discount, and the
  // component would draw nothing.
  await loadScreen(checkout, 'resumeOrder')
}

test.each<[string, (checkout: CheckoutController) => unknown, text: RegExp]>([
  ['in the app: its code is shown', checkout => setCoupon(checkout, 'TORVALE10'), /^CUPOM APLICADO: TORVALE10desconto de R\$/],
  ['on the store’s site: the app doesn’t know its code', applyOnSite, /^desconto de R\$/],
])('a coupon that was applied %s', async (_, apply, text) => {
  const checkout = await createCheckoutWithDelivery(drill)
  scope.checkoutController = checkout
  await apply(checkout)
  const { container } = render(<CardCouponVally />)
  expect(container.textContent).toMatch(text)
})
