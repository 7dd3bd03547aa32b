import { scope } from '#/appConfig/scope'
import { phoneCart, savedCartId } from '#/checkout/repository/phoneCart'
import * as SavedCart from '#/checkout/repository/savedCartService'
import { runInQueue } from '#/core/functions/runInQueue'
import { getPushToken } from '#/platform/push'
import type { CheckoutController } from '../CheckoutController'
import { mustMergeSavedCart } from './reset'

const retryDelay = 10_000

let retryTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Tells the saved-cart service which cart this phone uses. Tries again until the service answers. If it refuses the cart, the next
 * change of the cart is the next try.
 */
export function syncSavedCart(checkout: CheckoutController) {
  clearTimeout(retryTimer)
  runInQueue('saved cart', () => saveOrDeleteCartAtService(checkout)).catch(() => {
    // An earlier call may have started the timer too. One retry is enough.
    clearTimeout(retryTimer)
    retryTimer = setTimeout(() => syncSavedCart(checkout), retryDelay)
  })
}

async function saveOrDeleteCartAtService(checkout: CheckoutController) {
  const cart = phoneCart.get()
  if (!cart) return
  const token = await getPushToken()
  if (cart.checkoutId === null) return deleteSavedCart(token) // the last cart was ordered or emptied
  // The service saves only one cart for each phone. So merge an earlier one before `saveCartForRecovery` overwrites it. If the
  // merge gives the phone another cart, `syncSavedCart` runs again for that cart.
  if (mustMergeSavedCart()) await checkout.recoverCart(scope.userController?.user)
  const isCartSaved = savedCartId.get() === cart.checkoutId || (await saveCartForRecovery(cart.checkoutId, token))
  if (!isCartSaved) return
  const productIds = cart.lines.map(line => line.idProduct)
  await SavedCart.updateSavedCart(productIds, token)
}

async function deleteSavedCart(token: string) {
  const mayHaveSavedCart = savedCartId.get() !== null
  if (mayHaveSavedCart) await SavedCart.deleteCartToRecover(token)
  savedCartId.set(null)
}

/** Returns false if the service refuses the cart. */
async function saveCartForRecovery(checkoutId: number, token: string) {
  const isSaved = await SavedCart.saveCartToRecover(checkoutId, token)
  if (isSaved) savedCartId.set(checkoutId)
  return isSaved
}
