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
import { addMissingLines, fetchCartWithoutSoldOut, refreshLinesInBackground, replaceCartIfGone, switchToCart } from './serverCart'

/** Restores the cart from the phone. If the phone has no `savedCartId`, also asks the saved-cart service. Throws if that fails. */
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
  // Since the start, the customer hasn't seen the total with a discount.
  void removeDiscountsAndShowNotice(checkout)
  refreshLinesInBackground(checkout)
}

/** Needed if the phone closed the app before the sign-out had put the order away. */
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

/** Restores the cart from the saved-cart service. If the customer has started a new cart, adds the saved products to it. */
async function mergeSavedCart(checkout: CheckoutController, customer: UserModel | undefined) {
  const savedId = await CheckoutRepository.recoverSavedCart(await getPushToken())
  const savedCart = await fetchCartIfUsable(checkout, savedId, customer)
  await checkout.withCartLock(async () => {
    const wasCartGivenUp = savedCartId.get() !== undefined
    if (wasCartGivenUp) return
    const hasCart = () => checkout.checkoutId !== null
    if (savedCart && hasCart()) await addMissingLines(checkout, savedCart)
    // Set this after adding the products: if that fails, the next call tries again.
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
  // If the saved cart is gone, this returns undefined, and creates a new cart if the checkout has none.
  const cart = await fetchCartWithoutSoldOut(cartId).catch(error => replaceCartIfGone(checkout, null, error))
  const wasOrdered = cartId === checkout.sentOrder?.checkoutId
  if (!cart || wasOrdered || belongsToOtherCustomer(customer, cart.customer)) return
  return cart
}

function belongsToOtherCustomer(customer: UserModel | undefined, owner: number | null) {
  // A guest continues with any cart, and the buyers of a company share their carts.
  if (!customer?.isPerson) return false
  return owner !== null && owner !== customer.idClient
}
