import { deleteAffiliates } from '#/checkout/repository/affiliates'
import { earlierOrders, type PhoneCart, phoneCart, placedOrders, savedCartId, sentOrder } from '#/checkout/repository/phoneCart'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { CheckoutController } from '../CheckoutController'

export const emptyCart: PhoneCart = { checkoutId: null, customer: null, lines: [], hasDiscount: false }

/** Leaves an empty checkout, here and in what the server remembers for this phone. */
export function resetCheckout(checkout: CheckoutController) {
  replaceCart(checkout)
  if (checkout.clientId) void deleteAffiliates(checkout.clientId).catch(() => undefined)
  InsiderEvents.clearCart()
}

/** The cart is given up, for another one if there is one, but not the partner who led the customer here. */
export function replaceCart(checkout: CheckoutController, next = emptyCart) {
  checkout.cart = next
  // also one that only the saved-cart service remembers
  if (savedCartId.get() === undefined) savedCartId.set(0)
  clearCartState(checkout)
  checkout.notifyListeners()
  // nobody waits for the record, nor does the start for its code
  void import('./syncSavedCart').then(
    each => each.syncSavedCart(checkout),
    () => undefined,
  )
}

/** What the screens know of a cart that is no longer this phone's. */
export function clearCartState(checkout: CheckoutController) {
  checkout.resumeOrderModel = null
  checkout.chosenOrder = undefined
  clearDelivery(checkout)

  checkout.voucherCode = null
  checkout.isVoucher = false
  checkout.hasVoucherOrCoupon = false

  checkout.payment = undefined
  checkout.isPaymentValid = false
  checkout.hasPaymentToRemove = false
}

/** What the screens know of a customer who has gone. The products stay. */
export function clearCustomerChoices(checkout: CheckoutController) {
  clearCartState(checkout)
  checkout.deliveryChoice = undefined
  // answers that are still on their way were asked for them
  checkout.supersedeResumeRequests()
  checkout.hasPaymentToRemove = checkout.checkoutId !== null && 'perhaps'
  checkout.clientId = 0
  checkout.zipCode = ''
  checkout.warrantyOfferAnswered = false
  if (checkout.partnerLink === checkout.earlierPartnerLink) checkout.partnerLink = []
  checkout.notifyListeners()
}

/** Takes off the phone what is theirs, but for an order that is still being confirmed: `leftOrders` puts that away. */
export function clearCustomerData(checkout: CheckoutController) {
  const order = sentOrder.get()
  if (order && phoneCart.get()?.checkoutId === order.checkoutId) replaceCart(checkout)
  if (order?.orderId) checkout.sentOrder = null
  placedOrders.set([])
  earlierOrders.set(null)
  const left = phoneCart.get()
  // right after a start the cart isn't taken up yet
  if (left && checkout.checkoutId === null) phoneCart.set({ ...left, customer: null })
  else checkout.cart = { ...checkout.cart, customer: null }
}

/** The customer chooses anew how the order gets to them. */
export function clearDelivery(checkout: CheckoutController) {
  checkout.shippingCalculated = false
  checkout.shippingSimulated = false
  checkout.establishmentPickup = null
}
