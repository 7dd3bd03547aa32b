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
  // While `savedCartId` is undefined, the app would still restore a cart that only the saved-cart service remembers.
  if (savedCartId.get() === undefined) savedCartId.set(0)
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
  // Answers that are still on their way are about that customer.
  checkout.supersedeResumeRequests()
  checkout.paymentToRemove = checkout.checkoutId === null ? 'none' : 'possible'
  checkout.clientId = 0
  checkout.zipCode = ''
  checkout.warrantyOfferAnswered = false
  if (checkout.partnerLink === checkout.earlierPartnerLink) checkout.partnerLink = []
  checkout.notifyListeners()
}

/**
 * Deletes the data of a customer who has signed out from the phone. An order that is still being confirmed stays: `ordersOfSignedOutCustomers` puts it
 * away.
 */
export function clearCustomerData(checkout: CheckoutController) {
  const order = sentOrder.get()
  const wasCartOrdered = order && phoneCart.get()?.checkoutId === order.checkoutId
  if (wasCartOrdered) replaceCart(checkout)
  if (order?.orderId) checkout.sentOrder = null
  placedOrders.set([])
  earlierOrders.set(null)
  const savedCart = phoneCart.get()
  // Right after a start, the saved cart isn't in the checkout yet. Setting the checkout's cart would then overwrite it.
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
