import { deleteAffiliates } from '#/checkout/repository/affiliates'
import { earlierOrders, type PhoneCart, phoneCart, placedOrders, savedCartId, sentOrder } from '#/checkout/repository/phoneCart'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { CheckoutController } from '../CheckoutController'

export const emptyCart: PhoneCart = { checkoutId: null, customer: null, lines: [], hasDiscount: false }

/** Empties the checkout, and lets the services forget its cart and its partner. */
export function resetCheckout(checkout: CheckoutController) {
  replaceCart(checkout)
  if (checkout.clientId) void deleteAffiliates(checkout.clientId).catch(() => undefined)
  InsiderEvents.clearCart()
}

/** Gives up the cart, and continues with another or an empty one. The partner who has led the customer here stays. */
export function replaceCart(checkout: CheckoutController, next = emptyCart) {
  checkout.cart = next
  // 0 means that the cart of the saved-cart service is no longer needed. Otherwise the app would still restore it.
  const hasAskedForSavedCart = savedCartId.get() !== undefined
  if (!hasAskedForSavedCart) savedCartId.set(0)
  clearTotalsAndChoices(checkout)
  checkout.notifyListeners()
  // This module loads only now, so that the start of the app doesn't need its code.
  void import('./syncSavedCart').then(
    ({ syncSavedCart }) => syncSavedCart(checkout),
    () => undefined,
  )
}

/** Clears the totals, the delivery, the discount code and the payment of a cart. Its lines stay. */
export function clearTotalsAndChoices(checkout: CheckoutController) {
  checkout.resumeOrderModel = null
  checkout.totalsForDelivery = undefined
  clearDelivery(checkout)

  checkout.voucherCode = null
  checkout.isVoucher = false
  checkout.hasVoucherOrCoupon = false

  checkout.payment = undefined
  checkout.isPaymentValid = false
  checkout.paymentToRemove = 'none'
}

/** Clears what a customer has chosen before they signed out. The products stay in the cart. */
export function clearCustomerChoices(checkout: CheckoutController) {
  clearTotalsAndChoices(checkout)
  checkout.deliveryChoice = undefined
  // Ignore answers that are still on their way, because they are about that customer.
  checkout.supersedeResumeRequests()
  // The service may still have that customer's payment for the cart.
  checkout.paymentToRemove = checkout.checkoutId === null ? 'none' : 'possible'
  checkout.clientId = 0
  checkout.zipCode = ''
  checkout.warrantyOfferAnswered = false
  // Only a partner from an earlier visit belongs to the customer. The partner of a new link stays.
  const isPartnerOfCustomer = checkout.partnerLink === checkout.earlierPartnerLink
  if (isPartnerOfCustomer) checkout.partnerLink = []
  checkout.notifyListeners()
}

/** Deletes from the phone what belongs to a customer who has signed out. */
export function clearCustomerData(checkout: CheckoutController) {
  const order = sentOrder.get()
  const wasCartOrdered = order && phoneCart.get()?.checkoutId === order.checkoutId
  if (wasCartOrdered) replaceCart(checkout)
  // An order that is still being confirmed stays. `switchSentOrder` keeps it until its customer signs in again.
  const isOrderConfirmed = !!order?.orderId
  if (isOrderConfirmed) checkout.sentOrder = null
  placedOrders.set([])
  earlierOrders.set(null)

  const savedCart = phoneCart.get()
  // Right after a start, the checkout doesn't have the saved cart yet. Changing the checkout's cart would then overwrite the saved one.
  const isCartNotRestored = savedCart && checkout.checkoutId === null
  if (isCartNotRestored) phoneCart.set({ ...savedCart, customer: null })
  else checkout.cart = { ...checkout.cart, customer: null }
}

/** Clears the freight and the pickup store, so that the customer has to choose the delivery again. */
export function clearDelivery(checkout: CheckoutController) {
  checkout.shippingCalculated = false
  checkout.shippingSimulated = false
  checkout.establishmentPickup = null
}
