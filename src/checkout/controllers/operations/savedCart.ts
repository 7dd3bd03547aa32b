import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { type PhoneCart, phoneCart, savedCartId, sentOrder as storedOrder } from '#/checkout/repository/phoneCart'
import type { UserModel } from '#/core/models/UserModel'
import { durableStorage } from '#/platform/durableStorage'
import { getPushToken } from '#/platform/push'
import type { CheckoutController } from '../CheckoutController'
import { removeDiscountsAndShowNotice } from './discounts'
import { showOrderOutcomeAndUpdateCart } from './pendingOrder'
import { resetCheckout } from './reset'
import {
  addMissingLines,
  fetchCartAndRemoveSoldOut,
  refreshLinesInBackground,
  replaceCartIfGone,
  switchToCart,
} from './serverCart'

/** Restores the phone's cart. If the phone has no `savedCartId`, also asks the saved-cart service. Throws if that fails. */
export async function restorePhoneCartAndMergeSavedCart(checkout: CheckoutController, customer: UserModel | undefined) {
  await checkout.withCartLock(() => restorePhoneCart(checkout))
  const hasAskedForSavedCart = savedCartId.get() !== undefined
  if (hasAskedForSavedCart) return
  // If several calls overlap, they share one merge.
  checkout.savedCartMerge ??= mergeSavedCart(checkout, customer).finally(() => {
    checkout.savedCartMerge = undefined
  })
  await checkout.savedCartMerge
}

/** Call this under the cart's lock. Throws if it isn't known yet whether the phone's cart was ordered. */
export async function restorePhoneCart(checkout: CheckoutController) {
  if (checkout.checkoutId !== null) return
  await durableStorage.restore()
  await reportLatestOrderAndUpdateCart(checkout)
  const cart = phoneCart.get()
  if (!cart || cart.checkoutId === null) return
  // After an order, the app may have been closed before it emptied the cart.
  const wasOrdered = cart.checkoutId === checkout.sentOrder?.checkoutId
  if (wasOrdered) return resetCheckout(checkout)
  // Don't check whose cart it is: whoever uses this phone next continues with it.
  switchToCart(checkout, cart)
  // The total that the customer has seen with the discount may be outdated.
  void removeDiscountsAndShowNotice(checkout)
  refreshLinesInBackground(checkout)
}

/** Tells the customer what became of their latest order. Throws if that isn't known yet. */
async function reportLatestOrderAndUpdateCart(checkout: CheckoutController) {
  await storeOrderOfOtherCustomer(checkout)
  const outcome = await showOrderOutcomeAndUpdateCart(checkout)
  if (outcome === 'pending') throw new Error('The order is not confirmed yet')
}

/** Stores another customer's order until they sign in again. Usually their sign-out does that, unless the app was closed then. */
async function storeOrderOfOtherCustomer(checkout: CheckoutController) {
  // `checkout.sentOrder` is null if the phone's latest order belongs to another customer.
  const isOrderOfOther = !!storedOrder.get() && !checkout.sentOrder
  if (!isOrderOfOther) return
  const { code, isSignedOut } = scope.userController
  // Do nothing until it is known who is signed in, because the order may be theirs.
  const isCustomerKnown = code !== undefined || isSignedOut
  if (!isCustomerKnown) return
  const { storeAndRestoreSentOrder } = await import('./storeAndRestoreSentOrder')
  storeAndRestoreSentOrder(checkout, code)
}

/** Restores the cart from the saved-cart service. If the customer has started a new cart, adds the saved products to it. */
async function mergeSavedCart(checkout: CheckoutController, customer: UserModel | undefined) {
  const savedId = await CheckoutRepository.recoverSavedCart(await getPushToken())
  const savedCart = await fetchCartIfUsable(checkout, savedId, customer)
  await checkout.withCartLock(async () => {
    // If the customer has given up the saved cart during the requests above, `replaceCart` has set an id.
    const wasCartGivenUp = savedCartId.get() !== undefined
    if (wasCartGivenUp) return
    const hasNewCart = checkout.checkoutId !== null
    if (savedCart && hasNewCart) await addMissingLines(checkout, savedCart)
    else if (savedCart) {
      switchToCart(checkout, savedCart)
      void removeDiscountsAndShowNotice(checkout)
    }
    // Set this only now: if adding the products fails, the id stays undefined, and the app tries again later.
    savedCartId.set(savedId)
  })
}

/** Returns undefined if the checkout already has the cart, if the cart was ordered, or if it belongs to another customer. */
async function fetchCartIfUsable(checkout: CheckoutController, cartId: number | null, customer: UserModel | undefined) {
  const isOtherCart = cartId !== null && cartId !== checkout.checkoutId
  if (!isOtherCart) return
  // If the saved cart is gone, `cart` is undefined. A checkout that has no cart yet then gets a new one.
  const cart = await fetchCartAndRemoveSoldOut(cartId).catch(error => replaceCartIfGone(checkout, null, error))
  const wasOrdered = cartId === checkout.sentOrder?.checkoutId
  if (!cart || wasOrdered || isOwnedByOtherPerson(cart, customer)) return
  return cart
}

function isOwnedByOtherPerson({ customer: owner }: PhoneCart, customer: UserModel | undefined) {
  // A guest continues with any cart, and the buyers of a company share their carts.
  if (!customer?.isPerson) return false
  return owner !== null && owner !== customer.idClient
}
