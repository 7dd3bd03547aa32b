import { deleteAffiliates } from '#/checkout/repository/affiliates'
import { type PhoneCart, recordedCart } from '#/checkout/repository/phoneCart'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { CheckoutController } from '../CheckoutController'
import { keepRecord } from './savedCartRecord'

export const noCart: PhoneCart = { checkoutId: null, customer: null, lines: [], hasDiscount: false }

/** Leaves an empty checkout, here and in what the server remembers for this phone. */
export function reset(checkout: CheckoutController) {
  leaveCart(checkout)
  if (checkout.clientId) void deleteAffiliates(checkout.clientId).catch(() => undefined)
  InsiderEvents.clearCart()
}

/** The cart is no longer there; who led the customer here still is. */
export function leaveCart(checkout: CheckoutController) {
  checkout.cart = noCart
  // a record that was never read is given up too
  if (recordedCart.get() === undefined) recordedCart.set(0)
  forgetCart(checkout)
  checkout.notifyListeners()
  keepRecord(checkout)
}

/** What the screens know of a cart that is no longer this phone's. */
export function forgetCart(checkout: CheckoutController) {
  checkout.resumeOrderModel = null
  checkout.totalValueDeadline = 0
  checkout.totalValueDeadlineOptional = 0
  checkout.subTotalValue = 0
  checkout.subTotalValueDeadline = 0
  checkout.totalGuaranteeValue = 0
  checkout.installments = []

  checkout.shippingValue = 0
  checkout.shippingCalculated = false
  checkout.deliveryOptionSelected = false
  checkout.alternativeOption = false
  checkout.pickupSelected = false
  checkout.pickupEstablishments = []
  checkout.establishmentPickup = null

  checkout.voucherCode = null
  checkout.isVoucher = false
  checkout.hasVoucherOrCoupon = false
  checkout.usesPoints = false

  checkout.paymentType = ''
  checkout.paymentDefined = false
  checkout.paymentCards = []
  checkout.paymentTotalValue = 0
  checkout.mayHavePayment = false
}
