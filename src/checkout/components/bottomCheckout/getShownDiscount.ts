import type { CheckoutController } from '#/checkout/controllers/CheckoutController'

interface ShownAmounts {
  products: number
  /** The freight of the chosen delivery, if the totals of the checkout are still those of another one. */
  shipping?: number
  total: number
}

/**
 * Returns what a coupon, a voucher or points take off the price, so that all amounts in the bar add up to the total. The service's
 * own value isn't enough: if a voucher covers the whole order, it takes off more with a more expensive delivery.
 */
export function getShownDiscount(checkout: CheckoutController, { products, shipping, total }: ShownAmounts) {
  const freight = Math.max(0, shipping ?? checkout.shippingValue) // negative if nobody delivers to the postal code
  const price = products + checkout.totalGuaranteeValue + freight
  return Math.max(0, price - Math.max(0, total)) // the bar shows a negative total as R$ 0,00
}
