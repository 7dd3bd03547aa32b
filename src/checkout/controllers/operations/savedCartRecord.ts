import { scope } from '#/appConfig/scope'
import { phoneCart, recordedCart } from '#/checkout/repository/phoneCart'
import * as SavedCart from '#/checkout/repository/savedCartService'
import { inTurn } from '#/core/functions/inTurn'
import { pushToken } from '#/platform/push'
import type { CheckoutController } from '../CheckoutController'

const pause = 10_000

let repetition: ReturnType<typeof setTimeout> | undefined

/** Tells the saved-cart service which cart this phone uses, until it has heard. Nobody waits for that. */
export function keepRecord(checkout: CheckoutController) {
  clearTimeout(repetition)
  inTurn('saved cart', () => record(checkout)).catch(() => {
    clearTimeout(repetition)
    repetition = setTimeout(() => keepRecord(checkout), pause)
  })
}

async function record(checkout: CheckoutController) {
  const cart = phoneCart.get()
  if (!cart) return
  const token = await pushToken()
  if (cart.checkoutId === null) {
    if (recordedCart.get() !== null) await SavedCart.deleteCartToRecover(token)
    return recordedCart.set(null)
  }
  // what an earlier installation has left there is read before it is overwritten
  if (recordedCart.get() === undefined) await checkout.recoverCart(scope.userController?.user)
  if (recordedCart.get() !== cart.checkoutId) {
    if (!(await SavedCart.saveCartToRecover(cart.checkoutId, token))) throw new Error('The cart is not on record')
    recordedCart.set(cart.checkoutId)
  }
  await SavedCart.updateSavedCart(
    cart.lines.map(line => line.idProduct),
    token,
  )
}
