import { deleteAffiliates } from '#/checkout/repository/affiliates'
import { earlierOrders, type PhoneCart, phoneCart, placedOrders, savedCartId, sentOrder } from '#/checkout/repository/phoneCart'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { CheckoutController } from '../CheckoutController'

export const emptyCart: PhoneCart = { checkoutId: null, customer: null, lines: [], hasDiscount: false }

export function resetCheckout(checkout: CheckoutController) {
  replaceCart(checkout, emptyCart)
  // Otherwise the next start would restore the partner whose link the customer has opened.
  if (checkout.clientId) void deleteAffiliates(checkout.clientId).catch(() => undefined)
  InsiderEvents.clearCart()
}

export function replaceCart(checkout: CheckoutController, next: PhoneCart) {
  checkout.cart = next
  // 0 means that the cart of the saved-cart service isn't needed. Otherwise the app would still restore it.
  const hasAskedForSavedCart = savedCartId.get() !== undefined
  if (!hasAskedForSavedCart) savedCartId.set(0)
  clearTotalsAndChoices(checkout)
  checkout.notifyListeners()
  // Load this module only now, so that the app starts sooner.
  void import('./syncSavedCart').then(
    ({ syncSavedCart }) => syncSavedCart(checkout),
    () => undefined,
  )
}

function clearTotalsAndChoices(checkout: CheckoutController) {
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

/** The products stay in the cart. */
export function resetForNextCustomer(checkout: CheckoutController) {
  clearTotalsAndChoices(checkout)
  checkout.deliveryChoice = undefined
  // Ignore pending answers, because they are for the customer who has signed out.
  checkout.supersedeResumeRequests()
  // The service may still have a payment of this customer for the cart.
  checkout.paymentToRemove = checkout.checkoutId === null ? 'none' : 'possible'
  checkout.clientId = 0
  checkout.zipCode = ''
  checkout.warrantyOfferAnswered = false
  // A partner from this customer's earlier visit must not earn on the next customer's orders. The partner of a new link stays.
  if (checkout.isPartnerFromEarlierVisit) checkout.partnerLink = []
  checkout.notifyListeners()
}

/** Deletes from the phone what belongs to a customer who has signed out. */
export function deleteCustomerData(checkout: CheckoutController) {
  deleteOrdersAndOrderedCart(checkout)
  removeCustomerFromCart(checkout)
}

function deleteOrdersAndOrderedCart(checkout: CheckoutController) {
  const storedOrder = sentOrder.get()
  const wasCartOrdered = storedOrder && phoneCart.get()?.checkoutId === storedOrder.checkoutId
  if (wasCartOrdered) replaceCart(checkout, emptyCart)
  // An unconfirmed order stays. `switchSentOrder` keeps it until its customer signs in again.
  const isOrderConfirmed = !!storedOrder?.orderId
  if (isOrderConfirmed) checkout.sentOrder = null
  placedOrders.set([])
  earlierOrders.set(null)
}

function removeCustomerFromCart(checkout: CheckoutController) {
  const savedCart = phoneCart.get()
  // Right after a start, the checkout's cart is still empty. Changing it would overwrite the saved cart.
  const isCartNotRestored = savedCart && checkout.checkoutId === null
  if (isCartNotRestored) phoneCart.set({ ...savedCart, customer: null })
  else checkout.cart = { ...checkout.cart, customer: null }
}

/** Clears the freight and the pickup store that the pages show, but not the `deliveryChoice`. */
export function clearDelivery(checkout: CheckoutController) {
  checkout.shippingCalculated = false
  checkout.shippingSimulated = false
  checkout.establishmentPickup = null
}
