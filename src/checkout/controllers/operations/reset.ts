import { scope } from '#/appConfig/scope'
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
  // Delete the affiliate partner that the service has saved for the customer. Otherwise the next start of the app restores it.
  // It is saved under the customer's own code. `clientId` may be that of their company, and is 0 for a guest.
  const customer = scope.userController?.code
  if (checkout.clientId && customer) void deleteAffiliates(customer).catch(() => undefined)
  InsiderEvents.clearCart()
}

export function replaceCart(checkout: CheckoutController, next: PhoneCart) {
  checkout.cart = next
  // Until the app has asked the saved-cart service for an earlier cart, it may still add that cart's products to this one.
  const mayAddEarlierCart = savedCartId.get() === undefined
  if (mayAddEarlierCart) savedCartId.set(0) // 0 means that the app must not ask any more
  clearOrderDetails(checkout)
  checkout.notifyListeners()
  // Load this module only now, so that the app starts sooner.
  void import('./syncSavedCart').then(
    ({ syncSavedCart }) => syncSavedCart(checkout),
    () => undefined,
  )
}

function clearOrderDetails(checkout: CheckoutController) {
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
  clearOrderDetails(checkout)
  checkout.deliveryChoice = undefined
  // Ignore pending answers, because they are for the customer who has signed out.
  checkout.supersedeResumeRequests()
  // The service's cart may still have this customer's payment. "possible" makes the next request for the totals remove it.
  const hasCart = checkout.checkoutId !== null
  if (hasCart) checkout.paymentAtService = 'possible'
  checkout.clientId = 0
  checkout.zipCode = ''
  checkout.warrantyOfferAnswered = false
  // A partner from this customer's earlier visit must get no commission on the next customer's orders. A partner whose link was
  // opened during this visit stays.
  if (checkout.isPartnerFromEarlierVisit) checkout.partnerLink = []
  checkout.notifyListeners()
}

/** Deletes a customer's confirmed orders from the phone. A cart that isn't ordered yet stays, but without its customer. */
export function forgetOrdersAndCartOwner(checkout: CheckoutController) {
  forgetConfirmedOrdersAndOrderedCart(checkout)
  removeCustomerFromCart(checkout)
}

function forgetConfirmedOrdersAndOrderedCart(checkout: CheckoutController) {
  // Read the order from the storage, because `checkout.sentOrder` doesn't return it any more after the customer has signed out.
  const lastOrder = storedOrder.get()
  const wasCartSent = lastOrder && phoneCart.get()?.checkoutId === lastOrder.checkoutId
  // Empty the cart even if the order isn't confirmed yet. The order has a copy of the products, in case it fails.
  if (wasCartSent) replaceCart(checkout, emptyCart)
  // Don't clear an unconfirmed order: `switchToOrderOfCustomer` keeps it until its customer signs in again.
  const isOrderConfirmed = !!lastOrder?.orderId
  if (isOrderConfirmed) checkout.sentOrder = null
  // Clear these two, because they contain the order numbers of the customer who has signed out.
  placedOrders.set([])
  earlierOrders.set(null)
}

function removeCustomerFromCart(checkout: CheckoutController) {
  const cartOnPhone = phoneCart.get()
  // Right after a start, only the phone's storage has the cart. The checkout's empty `cart` must not replace it.
  const isCartOnlyInStorage = checkout.checkoutId === null && !!cartOnPhone
  if (isCartOnlyInStorage) phoneCart.set({ ...cartOnPhone, customer: null })
  else checkout.cart = { ...checkout.cart, customer: null } // this also saves the cart on the phone
}

/** Clears the freight and the pickup store that the pages show, but not the `deliveryChoice`. */
export function clearShippingAndPickup(checkout: CheckoutController) {
  checkout.shippingCalculated = false
  checkout.shippingSimulated = false
  checkout.establishmentPickup = null
}
