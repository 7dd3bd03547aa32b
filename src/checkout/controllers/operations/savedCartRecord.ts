import { Data } from '#/appConfig/Data'
import * as SavedCart from '#/checkout/repository/savedCart'
import type { CheckoutController } from '../CheckoutController'
import { oneByOne } from '../oneByOne'

// Nobody waits for the record, but a late deletion must not take away the next cart's.
const inTurn = oneByOne()

/** Remembers on the server which cart this phone uses. A phone without a token would share its record with others. */
export function saveCartToRecover(checkout: CheckoutController) {
  const { checkoutId } = checkout
  const token = Data.deviceToken
  if (!token || checkoutId === null) return
  void inTurn(async () => {
    if (checkout.savedCartId === checkoutId) return
    if (await SavedCart.saveCartToRecover(checkoutId, token)) checkout.savedCartId = checkoutId
  }).catch(() => undefined)
}

/** The same, and its products. */
export function updateCartToRecover(checkout: CheckoutController) {
  const { checkoutId, cartProducts } = checkout
  const token = Data.deviceToken
  if (!token || checkoutId === null) return
  saveCartToRecover(checkout)
  void inTurn(async () => {
    await SavedCart.updateSavedCart(
      cartProducts.map(line => line.idProduct),
      token,
    )
  }).catch(() => undefined)
}

export function deleteCartToRecover(checkout: CheckoutController) {
  const token = Data.deviceToken
  if (!token) return
  void inTurn(async () => {
    checkout.savedCartId = null
    await SavedCart.deleteCartToRecover(token)
  }).catch(() => undefined)
}
