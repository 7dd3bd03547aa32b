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

/**
 * Restores the cart that was last used on this phone. After a new installation, it comes from the saved-cart service, unless it belongs
 * to another customer. Throws if that service doesn't answer.
 */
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

/**
 * Continues with the cart that is saved on the phone, unless it was ordered. It belongs to whoever uses the app now, because it stays
 * after a sign-out. Throws if it isn't known yet whether it was ordered. Call this under the cart's lock.
 */
export async function restorePhoneCart(checkout: CheckoutController) {
  if (checkout.checkoutId !== null) return
  await durableStorage.restore()
  await setAsideOrderOfOtherCustomer(checkout)
  const orderOutcome = await showOrderOutcomeAndUpdateCart(checkout)
  if (orderOutcome === 'unknown') throw new Error('The order is not confirmed yet')
  const cart = phoneCart.get()
  if (!cart || cart.checkoutId === null) return
  const wasOrdered = cart.checkoutId === checkout.sentOrder?.checkoutId
  if (wasOrdered) return resetCheckout(checkout)
  switchToCart(checkout, cart)
  removeDiscountsAndShowNotice(checkout).catch(() => undefined)
  refreshLinesInBackground(checkout)
}

/** Puts away the last order if its customer has signed out. The sign-out does this too, unless the phone closes the app then. */
async function setAsideOrderOfOtherCustomer(checkout: CheckoutController) {
  const isOrderOfOther = !!sentOrder.get() && !checkout.sentOrder
  if (!isOrderOfOther) return
  const { code, isSignedOut } = scope.userController
  // As long as it isn't known who is signed in, the order may be theirs.
  const isCustomerKnown = code !== undefined || isSignedOut
  if (!isCustomerKnown) return
  const { switchSentOrder } = await import('./switchSentOrder')
  switchSentOrder(checkout, code)
}

/** Continues with the cart that the saved-cart service remembers. If the customer has started another one, adds the products to that. */
async function mergeSavedCart(checkout: CheckoutController, customer: UserModel | undefined) {
  const savedId = await CheckoutRepository.recoverSavedCart(await getPushToken())
  const savedCart = await fetchCartIfUsable(checkout, savedId, customer)
  await checkout.withCartLock(async () => {
    const wasCartGivenUp = savedCartId.get() !== undefined
    if (wasCartGivenUp) return
    if (savedCart && checkout.checkoutId !== null) await addMissingLines(checkout, savedCart)
    // If adding the products has failed, this isn't saved, so that the next call tries again.
    savedCartId.set(savedId)
    if (!savedCart || checkout.checkoutId !== null) return
    switchToCart(checkout, savedCart)
    removeDiscountsAndShowNotice(checkout).catch(() => undefined)
  })
}

/** Returns undefined if the checkout already has this cart, if it was ordered, or if it belongs to another customer. */
async function fetchCartIfUsable(checkout: CheckoutController, cartId: number | null, customer: UserModel | undefined) {
  const isOtherCart = cartId !== null && cartId !== checkout.checkoutId
  if (!isOtherCart) return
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
