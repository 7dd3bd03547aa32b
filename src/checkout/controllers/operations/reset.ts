import { deleteAffiliates } from '#/checkout/repository/affiliates'
import {
  earlierOrders,
  type PhoneCart,
  phoneCart,
  placedOrders,
  savedCartId,
  sentOrder as storedOrder,
} from '#/checkout/repository/phoneCart'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { CheckoutController } from '../CheckoutController'

export const emptyCart: PhoneCart = { checkoutId: null, customer: null, lines: [], hasDiscount: false }

export function resetCheckout(checkout: CheckoutController) {
  replaceCart(checkout, emptyCart)
  // Delete the partner at the service too. Otherwise the next start of the app would restore them.
  if (checkout.clientId) void deleteAffiliates(checkout.clientId).catch(() => undefined)
  InsiderEvents.clearCart()
}

export function replaceCart(checkout: CheckoutController, next: PhoneCart) {
  checkout.cart = next
  // The saved-cart service may have an earlier cart. With 0, the app won't restore that one any more.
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
  clearShippingAndPickup(checkout)

  checkout.voucherCode = null
  checkout.isVoucher = false
  checkout.hasVoucherOrCoupon = false

  checkout.payment = undefined
  checkout.isPaymentValid = false
  checkout.paymentAtService = 'none'
}

/** Clears what the customer has chosen and what was loaded for them. The products stay in the cart. */
export function resetForNextCustomer(checkout: CheckoutController) {
  clearTotalsAndChoices(checkout)
  checkout.deliveryChoice = undefined
  // Ignore pending answers, because they are for the customer who has signed out.
  checkout.supersedeResumeRequests()
  // The service may still have a payment of this customer for the cart.
  checkout.paymentAtService = checkout.checkoutId === null ? 'none' : 'possible'
  checkout.clientId = 0
  checkout.zipCode = ''
  checkout.warrantyOfferAnswered = false
  // A partner from this customer's earlier visit must not earn on the next customer's orders. The partner of a new link stays.
  if (checkout.isPartnerFromEarlierVisit) checkout.partnerLink = []
  checkout.notifyListeners()
}

export function deleteCustomerDataFromPhone(checkout: CheckoutController) {
  deleteConfirmedOrdersAndOrderedCart(checkout)
  removeCustomerFromCart(checkout)
}

function deleteConfirmedOrdersAndOrderedCart(checkout: CheckoutController) {
  const lastOrder = storedOrder.get()
  const wasCartOrdered = lastOrder && phoneCart.get()?.checkoutId === lastOrder.checkoutId
  if (wasCartOrdered) replaceCart(checkout, emptyCart)
  // `storeAndRestoreSentOrder` keeps an unconfirmed order until its customer signs in again.
  const isOrderConfirmed = !!lastOrder?.orderId
  if (isOrderConfirmed) checkout.sentOrder = null
  // These two contain the numbers of the customer's orders.
  placedOrders.set([])
  earlierOrders.set(null)
}

function removeCustomerFromCart(checkout: CheckoutController) {
  const cartOnPhone = phoneCart.get()
  // Right after a start, only the phone's storage has the cart. Changing the checkout's empty cart would overwrite it.
  const isCartOnlyInStorage = checkout.checkoutId === null && !!cartOnPhone
  if (isCartOnlyInStorage) phoneCart.set({ ...cartOnPhone, customer: null })
  else checkout.cart = { ...checkout.cart, customer: null }
}

/** Clears the freight and the pickup store that the pages show, but not the `deliveryChoice`. */
export function clearShippingAndPickup(checkout: CheckoutController) {
  checkout.shippingCalculated = false
  checkout.shippingSimulated = false
  checkout.establishmentPickup = null
}
