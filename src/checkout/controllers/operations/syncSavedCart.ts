import { scope } from '#/appConfig/scope'
import { phoneCart, savedCartId } from '#/checkout/repository/phoneCart'
import * as SavedCart from '#/checkout/repository/savedCartService'
import { runInQueue } from '#/core/functions/runInQueue'
import { getPushToken } from '#/platform/push'
import type { CheckoutController } from '../CheckoutController'

const retryDelay = 10_000

let retryTimer: ReturnType<typeof setTimeout> | undefined

/** Tells the saved-cart service which cart this phone uses. Returns at once, and tries again until the service accepts it. */
export function syncSavedCart(checkout: CheckoutController) {
  clearTimeout(retryTimer)
  runInQueue('saved cart', () => saveOrDeleteSavedCart(checkout)).catch(() => {
    clearTimeout(retryTimer)
    retryTimer = setTimeout(() => syncSavedCart(checkout), retryDelay)
  })
}

async function saveOrDeleteSavedCart(checkout: CheckoutController) {
  const cart = phoneCart.get()
  if (!cart) return
  const token = await getPushToken()
  if (cart.checkoutId === null) {
    if (savedCartId.get() !== null) await SavedCart.deleteCartToRecover(token)
    return savedCartId.set(null)
  }
  // The service may have a cart from before a new installation. The app takes it over first, because the next request overwrites it.
  if (savedCartId.get() === undefined) await checkout.recoverCart(scope.userController?.user)
  if (savedCartId.get() !== cart.checkoutId) {
    const isSaved = await SavedCart.saveCartToRecover(cart.checkoutId, token)
    if (!isSaved) throw new Error('The cart is not on record')
    savedCartId.set(cart.checkoutId)
  }
  await SavedCart.updateSavedCart(
    cart.lines.map(line => line.idProduct),
    token,
  )
}
