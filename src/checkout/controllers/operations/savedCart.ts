import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { phoneCart, savedCartId, sentOrder } from '#/checkout/repository/phoneCart'
import type { UserModel } from '#/core/models/UserModel'
import { durableStorage } from '#/platform/durableStorage'
import { getPushToken } from '#/platform/push'
import type { CheckoutController } from '../CheckoutController'
import { removeDiscountsAndShowNotice } from './discounts'
import { showOrderOutcomeAndUpdateCart } from './pendingOrder'
import { resetCheckout } from './reset'
import { addMissingLines, fetchCart, refreshLinesInBackground, replaceCartIfGone, switchToCart } from './serverCart'

/** Restores the cart from the phone or, after a new installation, from the saved-cart service. Throws if that fails. */
export async function restoreAndMergeCart(checkout: CheckoutController, customer: UserModel | undefined) {
  await checkout.withCartLock(() => restorePhoneCart(checkout))
  const hasAskedForSavedCart = savedCartId.get() !== undefined
  if (hasAskedForSavedCart) return
  if (!checkout.savedCartMerge) {
    checkout.savedCartMerge = mergeSavedCart(checkout, customer).finally(() => {
      checkout.savedCartMerge = undefined
    })
  }
  await checkout.savedCartMerge
}

/** Call this under the cart's lock. Throws if it isn't known yet whether the phone's cart was ordered. */
export async function restorePhoneCart(checkout: CheckoutController) {
  if (checkout.checkoutId !== null) return
  await durableStorage.restore()
  await setAsideOrderOfOtherCustomer(checkout)
  const orderOutcome = await showOrderOutcomeAndUpdateCart(checkout)
  if (orderOutcome === 'unknown') throw new Error('The order is not confirmed yet')
  const cart = phoneCart.get()
  if (!cart || cart.checkoutId === null) return
  // After an order, the app may have been closed before it emptied the cart.
  const wasOrdered = cart.checkoutId === checkout.sentOrder?.checkoutId
  if (wasOrdered) return resetCheckout(checkout)
  // Don't check whose cart it is, because the next customer takes over the cart of this phone.
  switchToCart(checkout, cart)
  void removeDiscountsAndShowNotice(checkout)
  refreshLinesInBackground(checkout)
}

/** Usually the sign-out has done this, unless the phone closed the app at that moment. */
async function setAsideOrderOfOtherCustomer(checkout: CheckoutController) {
  // `checkout.sentOrder` is null if the order belongs to another customer.
  const isOrderOfOther = !!sentOrder.get() && !checkout.sentOrder
  if (!isOrderOfOther) return
  const { code, isSignedOut } = scope.userController
  // Until it is known who is signed in, the order may be theirs.
  const isCustomerKnown = code !== undefined || isSignedOut
  if (!isCustomerKnown) return
  const { switchSentOrder } = await import('./switchSentOrder')
  switchSentOrder(checkout, code)
}

/** Restores the cart from the saved-cart service. If the customer has started another cart, adds the products to this cart. */
async function mergeSavedCart(checkout: CheckoutController, customer: UserModel | undefined) {
  const savedId = await CheckoutRepository.recoverSavedCart(await getPushToken())
  const savedCart = await fetchCartIfUsable(checkout, savedId, customer)
  await checkout.withCartLock(async () => {
    const wasCartGivenUp = savedCartId.get() !== undefined
    if (wasCartGivenUp) return
    const hasCart = () => checkout.checkoutId !== null
    if (savedCart && hasCart()) await addMissingLines(checkout, savedCart)
    // Save this last. If adding the products fails, the next call then tries again.
    savedCartId.set(savedId)
    if (savedCart && !hasCart()) {
      switchToCart(checkout, savedCart)
      void removeDiscountsAndShowNotice(checkout)
    }
  })
}

/** Returns undefined if the checkout already has the cart, if the cart was ordered, or if it belongs to another customer. */
async function fetchCartIfUsable(checkout: CheckoutController, cartId: number | null, customer: UserModel | undefined) {
  const isOtherCart = cartId !== null && cartId !== checkout.checkoutId
  if (!isOtherCart) return
  // If this cart is gone, `cart` is undefined. If the checkout has no cart either, `replaceCartIfGone` gives it a new one.
  const cart = await fetchCart(cartId).catch(error => replaceCartIfGone(checkout, null, error))
  const wasOrdered = cartId === checkout.sentOrder?.checkoutId
  if (!cart || wasOrdered || belongsToOtherCustomer(customer, cart.customer)) return
  return cart
}

function belongsToOtherCustomer(customer: UserModel | undefined, owner: number | null) {
  // A guest continues with any cart, and the buyers of a company share their carts.
  if (!customer?.isPerson) return false
  return owner !== null && owner !== customer.idClient
}
