import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { type PhoneCart, phoneCart, savedCartId, sentOrder as storedOrder } from '#/checkout/repository/phoneCart'
import type { UserModel } from '#/core/models/UserModel'
import { durableStorage } from '#/platform/durableStorage'
import { getPushToken } from '#/platform/push'
import type { CheckoutController } from '../CheckoutController'
import { removeDiscountsAndShowNotice } from './discounts'
import { findAndShowOrderOutcome } from './pendingOrder'
import { mustMergeSavedCart, resetCheckout } from './reset'
import {
  addMissingLines,
  fetchCartAndRemoveSoldOut,
  refreshLinesInBackground,
  replaceGoneCartOrRethrow,
  switchToCart,
} from './serverCart'

/** Restores the phone's cart. Also merges the cart of the saved-cart service, if that isn't done yet. Throws if either fails. */
export async function restoreAndMergeCarts(checkout: CheckoutController, customer: UserModel | undefined) {
  await checkout.withCartLock(() => restorePhoneCart(checkout))
  if (!mustMergeSavedCart()) return
  // If several calls overlap, they share one merge.
  checkout.savedCartMerge ??= mergeSavedCart(checkout, customer).finally(() => {
    checkout.savedCartMerge = undefined
  })
  await checkout.savedCartMerge
}

/** Loads the phone's saved cart. Call this only inside `withCartLock`. Throws if it isn't known yet whether it was ordered. */
export async function restorePhoneCart(checkout: CheckoutController) {
  if (checkout.checkoutId !== null) return
  await durableStorage.restore()
  // First find out whether the phone's cart was ordered, because it must not come back after an order.
  await showOrderOutcomeOrThrowIfPending(checkout)
  const cart = phoneCart.get()
  if (!cart || cart.checkoutId === null) return
  // After an order, the app may have been closed before it emptied the cart.
  const wasOrdered = cart.checkoutId === checkout.sentOrder?.checkoutId
  if (wasOrdered) return resetCheckout(checkout)
  // Don't check whose cart it is: whoever uses this phone next continues with it.
  switchToCartAndRemoveDiscount(checkout, cart)
  refreshLinesInBackground(checkout)
}

function switchToCartAndRemoveDiscount(checkout: CheckoutController, cart: PhoneCart) {
  switchToCart(checkout, cart)
  // Remove the discount, because the customer agreed to it for an earlier total, which may have changed.
  void removeDiscountsAndShowNotice(checkout)
}

async function showOrderOutcomeOrThrowIfPending(checkout: CheckoutController) {
  await switchOrderIfCustomerChanged(checkout)
  const outcome = await findAndShowOrderOutcome(checkout)
  if (outcome === 'pending') throw new Error('The order is not confirmed yet')
}

/**
 * If the phone's latest order belongs to another customer, puts it away until they sign in again, and restores the current
 * customer's own. Usually the sign-out has already done this, but the phone may have closed the app too early.
 */
async function switchOrderIfCustomerChanged(checkout: CheckoutController) {
  // `checkout.sentOrder` leaves out the stored order if it seems to belong to another customer.
  const seemsToBelongToOther = !!storedOrder.get() && !checkout.sentOrder
  if (!seemsToBelongToOther) return
  const { code: currentCustomer, isSignedOut } = scope.userController
  // Until the app knows who is signed in, don't put the order away, because it may belong to the current customer.
  const isCustomerKnown = currentCustomer !== undefined || isSignedOut
  if (!isCustomerKnown) return
  const { switchToOrderOfCustomer } = await import('./switchToOrderOfCustomer')
  switchToOrderOfCustomer(checkout, currentCustomer)
}

/** Restores the cart from the saved-cart service. If the customer has started a new cart, adds the saved products to it. */
async function mergeSavedCart(checkout: CheckoutController, customer: UserModel | undefined) {
  const savedId = await CheckoutRepository.recoverSavedCart(await getPushToken())
  const savedCart = await fetchSavedCartToMerge(checkout, savedId, customer)
  await checkout.withCartLock(async () => {
    if (!mustMergeSavedCart()) return // the cart was emptied or replaced during the requests above
    if (savedCart) {
      const hasNewCart = checkout.checkoutId !== null
      if (hasNewCart) await addMissingLines(checkout, savedCart)
      else switchToCartAndRemoveDiscount(checkout, savedCart)
    }
    // This marks the merge as done. If adding the products throws, the id isn't saved, and the app merges again later.
    savedCartId.set(savedId)
  })
}

/** Returns undefined if the checkout already has the cart, if the cart was ordered, or if it belongs to another customer. */
async function fetchSavedCartToMerge(checkout: CheckoutController, cartId: number | null, customer: UserModel | undefined) {
  const isOtherCart = cartId !== null && cartId !== checkout.checkoutId
  if (!isOtherCart) return
  // If the saved cart is gone, `cart` is undefined. `null` means: create an empty cart only if the checkout has none.
  const cart = await fetchCartAndRemoveSoldOut(cartId).catch(error => replaceGoneCartOrRethrow(checkout, null, error))
  const wasOrdered = cartId === checkout.sentOrder?.checkoutId
  if (!cart || wasOrdered || belongsToOtherCustomer(cart, customer)) return
  return cart
}

function belongsToOtherCustomer({ customer: owner }: PhoneCart, customer: UserModel | undefined) {
  // A guest continues with any cart, and the buyers of a company share their carts.
  if (!customer?.isPerson) return false
  return owner !== null && owner !== customer.idClient
}
