import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { phoneCart, savedCartId, sentOrder } from '#/checkout/repository/phoneCart'
import type { UserModel } from '#/core/models/UserModel'
import { durableStorage } from '#/platform/durableStorage'
import { getPushToken } from '#/platform/push'
import type { CheckoutController } from '../CheckoutController'
import { removeDiscounts } from './discounts'
import { reportOrderOutcome } from './pendingOrder'
import { resetCheckout } from './reset'
import { addMissingLines, fetchCart, refreshLinesInBackground, replaceGoneCart, switchToCart } from './serverCart'

/**
 * Brings back the cart that was left on this phone: from the phone's own note, and after a new installation from the
 * saved-cart service. Then it fails while that one is silent.
 */
export async function recoverCart(checkout: CheckoutController, customer: UserModel | undefined) {
  await checkout.withCartLock(() => restorePhoneCart(checkout))
  if (savedCartId.get() !== undefined) return
  checkout.savedCartMerge ??= mergeSavedCart(checkout, customer).finally(() => {
    checkout.savedCartMerge = undefined
  })
  await checkout.savedCartMerge
}

/** Goes on with the phone's cart, unless it was ordered. It belongs to whoever is there now: a sign-out leaves it. */
export async function restorePhoneCart(checkout: CheckoutController) {
  if (checkout.checkoutId !== null) return
  await durableStorage.restore()
  await setAsideOrderOfOtherCustomer(checkout)
  if ((await reportOrderOutcome(checkout)) === 'unknown') throw new Error('The order is not confirmed yet')
  const cart = phoneCart.get()
  if (!cart || cart.checkoutId === null) return
  if (cart.checkoutId === checkout.sentOrder?.checkoutId) return resetCheckout(checkout)
  switchToCart(checkout, cart)
  removeDiscounts(checkout).catch(() => undefined)
  refreshLinesInBackground(checkout)
}

/** The app was closed as a customer went, before their order was put away. While it isn't clear who is signed in it may be theirs. */
async function setAsideOrderOfOtherCustomer(checkout: CheckoutController) {
  if (!sentOrder.get() || checkout.sentOrder) return
  const { code, isSignedOut } = scope.userController
  if (code !== undefined || isSignedOut) (await import('./leftOrders')).switchSentOrder(checkout, code)
}

async function mergeSavedCart(checkout: CheckoutController, customer: UserModel | undefined) {
  const cartId = await CheckoutRepository.recoverSavedCart(await getPushToken())
  const isOther = cartId !== null && cartId !== checkout.checkoutId
  const cart = isOther ? await fetchCart(cartId).catch(error => replaceGoneCart(checkout, null, error)) : undefined
  const isLeft = cart && !belongsToOtherCustomer(customer, cart.customer) && cartId !== checkout.sentOrder?.checkoutId
  await checkout.withCartLock(async () => {
    if (savedCartId.get() !== undefined) return
    if (isLeft && checkout.checkoutId !== null) await addMissingLines(checkout, cart)
    savedCartId.set(cartId)
    if (!isLeft || checkout.checkoutId !== null) return
    switchToCart(checkout, cart)
    removeDiscounts(checkout).catch(() => undefined)
  })
}

/** A company's buyers share their carts. */
const belongsToOtherCustomer = (customer: UserModel | undefined, owner: number | null) =>
  !!customer?.isPerson && owner !== null && owner !== customer.idClient
