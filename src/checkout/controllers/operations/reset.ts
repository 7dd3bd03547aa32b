import { deleteAffiliates } from '#/checkout/repository/affiliates'
import {
  earlierOrders,
  heldDelivery,
  type PhoneCart,
  phoneCart,
  placedOrders,
  recordedCart,
  sentOrder,
} from '#/checkout/repository/phoneCart'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { CheckoutController } from '../CheckoutController'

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
  checkout.mayHavePayment = false
}

/** What this tab knows of a customer who has gone. The products stay. */
export function forgetChoices(checkout: CheckoutController) {
  checkout.followPhone()
  forgetCart(checkout)
  checkout.choice = undefined
  // what is still on its way was asked for them
  checkout.newestResume()
  checkout.mayHavePayment = checkout.checkoutId !== null
  checkout.clientId = 0
  checkout.zipCode = ''
  checkout.warrantyOfferAnswered = false
  if (checkout.partnerLink === checkout.recalledPartner) checkout.partnerLink = []
  checkout.notifyListeners()
}

/** What the phone knows of them: their payment, and what is settled of their orders. */
export function forgetCustomer(checkout: CheckoutController) {
  const order = sentOrder.get()
  if (order && phoneCart.get()?.checkoutId === order.checkoutId) leaveCart(checkout)
  if (order?.orderId) checkout.sentOrder = null
  placedOrders.set([])
  // it names a postal code
  heldDelivery.set('')
  earlierOrders.set(null)
  const theirs = { customer: null, payment: undefined }
  const left = phoneCart.get()
  // a tab that was opened a moment ago hasn't taken up the cart yet
  if (left && checkout.checkoutId === null) phoneCart.set({ ...left, ...theirs })
  else checkout.cart = { ...checkout.cart, ...theirs }
}

/** The customer chooses anew how the order gets to them. */
export function forgetDelivery(checkout: CheckoutController) {
  checkout.shippingCalculated = false
  checkout.shippingSimulated = false
  checkout.establishmentPickup = null
}
