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
  // Use the customer's own code for this, because `clientId` may be the code of their company.
  const customer = scope.userController?.code
  if (checkout.clientId && customer) void deleteAffiliates(customer).catch(() => undefined)
  InsiderEvents.clearCart()
}

/** True while the app still has to merge the cart that the saved-cart service may have. `savedCartId` is then undefined. */
export const mustMergeSavedCart = () => savedCartId.get() === undefined

export function replaceCart(checkout: CheckoutController, next: PhoneCart) {
  checkout.cart = next
  // 0 stops the merge with an earlier cart. Otherwise, the app would later add that cart's products to the `next` cart.
  if (mustMergeSavedCart()) savedCartId.set(0)
  clearTotalsDiscountAndPayment(checkout)
  checkout.notifyListeners()
  // Load this module only now, so that the app starts sooner.
  void import('./syncSavedCart').then(
    ({ syncSavedCart }) => syncSavedCart(checkout),
    () => undefined,
  )
}

function clearTotalsDiscountAndPayment(checkout: CheckoutController) {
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
  clearTotalsDiscountAndPayment(checkout)
  checkout.deliveryChoice = undefined
  checkout.shownDateChanges.clear()
  // Ignore pending answers, because they are for the customer who has signed out.
  checkout.supersedeResumeRequests()
  // The service may still have the signed-out customer's payment. With "possible", the cart or the delivery step removes it.
  checkout.paymentAtService = checkout.checkoutId === null ? 'none' : 'possible'
  checkout.clientId = 0
  checkout.zipCode = ''
  checkout.warrantyOfferAnswered = false
  // A partner from the signed-out customer's earlier visit must get no commission on the next customer's orders. A partner whose
  // link was opened during this visit stays.
  if (checkout.isPartnerFromEarlierVisit) checkout.partnerLink = []
  checkout.notifyListeners()
}

/** Deletes a customer's confirmed orders from the phone. A cart that isn't ordered yet stays, but without its customer. */
export function forgetConfirmedOrdersAndCartOwner(checkout: CheckoutController) {
  // Read the order from the storage, because `checkout.sentOrder` doesn't return it any more after the customer has signed out.
  const latestOrder = storedOrder.get()
  const wasCartSent = latestOrder && phoneCart.get()?.checkoutId === latestOrder.checkoutId
  // Empty a sent cart even if its order isn't confirmed yet. The order has a copy of the products, in case it fails.
  if (wasCartSent) replaceCart(checkout, emptyCart)
  else removeCustomerFromCart(checkout)

  // Don't clear an unconfirmed order: `switchToOrderOfCustomer` keeps it until its customer signs in again.
  const isOrderConfirmed = !!latestOrder?.orderId
  if (isOrderConfirmed) checkout.sentOrder = null
  // Clear these two, because they contain the order numbers of the customer who has signed out.
  placedOrders.set([])
  earlierOrders.set(null)
}

function removeCustomerFromCart(checkout: CheckoutController) {
  // Setting `checkout.cart` also changes the phone's storage. Right after a start, the cart is only there, so change it there.
  const isCartLoaded = checkout.checkoutId !== null
  if (isCartLoaded) checkout.cart = withoutCustomer(checkout.cart)
  // If the stored cart is unreadable, store an empty one, because the unreadable text may contain the customer's code.
  else phoneCart.set(withoutCustomer(phoneCart.get() ?? emptyCart))
}

/** With "perhaps", the app removes the customer's discount without a notice, because somebody else may read that. */
const withoutCustomer = (cart: PhoneCart): PhoneCart => ({
  ...cart,
  customer: null,
  hasDiscount: cart.hasDiscount && 'perhaps',
})

/** Clears the freight and the pickup store that the pages show, but not the `deliveryChoice`. */
export function clearShippingAndPickup(checkout: CheckoutController) {
  checkout.shippingCalculated = false
  checkout.shippingSimulated = false
  checkout.establishmentPickup = null
}
