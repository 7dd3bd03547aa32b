import { deleteAffiliates } from '#/checkout/repository/affiliates'
import { earlierOrders, type PhoneCart, phoneCart, placedOrders, recordedCart, sentOrder } from '#/checkout/repository/phoneCart'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { CheckoutController } from '../CheckoutController'

export const noCart: PhoneCart = { checkoutId: null, customer: null, lines: [], hasDiscount: false }

/** Leaves an empty checkout, here and in what the server remembers for this phone. */
export function reset(checkout: CheckoutController) {
  leaveCart(checkout)
  if (checkout.clientId) void deleteAffiliates(checkout.clientId).catch(() => undefined)
  InsiderEvents.clearCart()
}

/** The cart is given up, for another one if there is one, but not the partner who led the customer here. */
export function leaveCart(checkout: CheckoutController, next = noCart) {
  checkout.cart = next
  // also one that only the saved-cart service remembers
  if (recordedCart.get() === undefined) recordedCart.set(0)
  forgetCart(checkout)
  checkout.notifyListeners()
  // nobody waits for the record, nor does the start for its code
  void import('./savedCartRecord').then(
    each => each.keepRecord(checkout),
    () => undefined,
  )
}

/** What the screens know of a cart that is no longer this phone's. */
export function forgetCart(checkout: CheckoutController) {
  checkout.resumeOrderModel = null
  checkout.chosenOrder = undefined
  forgetDelivery(checkout)

  checkout.voucherCode = null
  checkout.isVoucher = false
  checkout.hasVoucherOrCoupon = false

  checkout.payment = undefined
  checkout.isPaymentCurrent = false
  checkout.mayHavePayment = false
}

/** What the screens know of a customer who has gone. The products stay. */
export function forgetChoices(checkout: CheckoutController) {
  forgetCart(checkout)
  checkout.choice = undefined
  // answers that are still on their way were asked for them
  checkout.newestResume()
  checkout.mayHavePayment = checkout.checkoutId !== null && 'perhaps'
  checkout.clientId = 0
  checkout.zipCode = ''
  checkout.warrantyOfferAnswered = false
  if (checkout.partnerLink === checkout.recalledPartner) checkout.partnerLink = []
  checkout.notifyListeners()
}

/** Takes off the phone what is theirs, but for an order that is still being confirmed: `leftOrders` puts that away. */
export function forgetCustomer(checkout: CheckoutController) {
  const order = sentOrder.get()
  if (order && phoneCart.get()?.checkoutId === order.checkoutId) leaveCart(checkout)
  if (order?.orderId) checkout.sentOrder = null
  placedOrders.set([])
  earlierOrders.set(null)
  const left = phoneCart.get()
  // right after a start the cart isn't taken up yet
  if (left && checkout.checkoutId === null) phoneCart.set({ ...left, customer: null })
  else checkout.cart = { ...checkout.cart, customer: null }
}

/** The customer chooses anew how the order gets to them. */
export function forgetDelivery(checkout: CheckoutController) {
  checkout.shippingCalculated = false
  checkout.shippingSimulated = false
  checkout.establishmentPickup = null
}
