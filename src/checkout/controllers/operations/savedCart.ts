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
  if (savedCartId.get() !== undefined) return
  checkout.savedCartMerge ??= mergeSavedCart(checkout, customer).finally(() => {
    checkout.savedCartMerge = undefined
  })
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
  if ((await showOrderOutcomeAndUpdateCart(checkout)) === 'unknown') throw new Error('The order is not confirmed yet')
  const cart = phoneCart.get()
  if (!cart || cart.checkoutId === null) return
  if (cart.checkoutId === checkout.sentOrder?.checkoutId) return resetCheckout(checkout)
  switchToCart(checkout, cart)
  removeDiscountsAndShowNotice(checkout).catch(() => undefined)
  refreshLinesInBackground(checkout)
}

/** Puts away an order whose customer has signed out. It is still here if the app was closed at that moment. */
async function setAsideOrderOfOtherCustomer(checkout: CheckoutController) {
  const isOrderOfOther = !!sentOrder.get() && !checkout.sentOrder
  if (!isOrderOfOther) return
  const { code, isSignedOut } = scope.userController
  // As long as it isn't known who is signed in, the order may be theirs.
  const isCustomerKnown = code !== undefined || isSignedOut
  if (isCustomerKnown) (await import('./switchSentOrder')).switchSentOrder(checkout, code)
}

/** Continues with the cart that the saved-cart service remembers. If the customer has started another one, adds the products to that. */
async function mergeSavedCart(checkout: CheckoutController, customer: UserModel | undefined) {
  const cartId = await CheckoutRepository.recoverSavedCart(await getPushToken())
  const isOtherCart = cartId !== null && cartId !== checkout.checkoutId
  const cart = isOtherCart ? await fetchCart(cartId).catch(error => replaceCartIfGone(checkout, null, error)) : undefined
  const wasOrdered = cartId === checkout.sentOrder?.checkoutId
  const isUsable = cart && !belongsToOtherCustomer(customer, cart.customer) && !wasOrdered
  await checkout.withCartLock(async () => {
    // Meanwhile the customer has given up the cart.
    if (savedCartId.get() !== undefined) return
    if (isUsable && checkout.checkoutId !== null) await addMissingLines(checkout, cart)
    savedCartId.set(cartId)
    if (!isUsable || checkout.checkoutId !== null) return
    switchToCart(checkout, cart)
    removeDiscountsAndShowNotice(checkout).catch(() => undefined)
  })
}

/** Always false for a company, because its buyers share their carts. */
const belongsToOtherCustomer = (customer: UserModel | undefined, owner: number | null) =>
  !!customer?.isPerson && owner !== null && owner !== customer.idClient
