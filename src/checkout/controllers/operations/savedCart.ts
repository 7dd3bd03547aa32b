import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { phoneCart, recordedCart, sentOrder } from '#/checkout/repository/phoneCart'
import type { UserModel } from '#/core/models/UserModel'
import { lastingStorage } from '#/platform/lastingStorage'
import { pushToken } from '#/platform/push'
import type { CheckoutController } from '../CheckoutController'
import { withoutDiscount } from './discounts'
import { clearUpOrder } from './pendingOrder'
import { reset } from './reset'
import { addMissing, learnLines, readCart, replaceGoneCart, takeCart } from './serverCart'

/**
 * Brings back the cart that was left on this phone: from the phone's own note, and after a new installation from the
 * saved-cart service. Then it fails while that one is silent.
 */
export async function recoverCart(checkout: CheckoutController, customer: UserModel | undefined) {
  await checkout.inTurn(() => joinPhone(checkout))
  if (recordedCart.get() !== undefined) return
  checkout.joining ??= joinRecord(checkout, customer).finally(() => {
    checkout.joining = undefined
  })
  await checkout.joining
}

/** Goes on with the phone's cart, unless it was ordered. It belongs to whoever is there now: a sign-out leaves it. */
export async function joinPhone(checkout: CheckoutController) {
  if (checkout.checkoutId !== null) return
  await lastingStorage.isBack()
  await putAwayOrder(checkout)
  if ((await clearUpOrder(checkout)) === 'unknown') throw new Error('The order is not confirmed yet')
  const cart = phoneCart.get()
  if (!cart || cart.checkoutId === null) return
  if (cart.checkoutId === checkout.sentOrder?.checkoutId) return reset(checkout)
  takeCart(checkout, cart)
  withoutDiscount(checkout).catch(() => undefined)
  learnLines(checkout)
}

/** The app was closed as a customer went, before their order was put away. While it isn't clear who is signed in it may be theirs. */
async function putAwayOrder(checkout: CheckoutController) {
  if (!sentOrder.get() || checkout.sentOrder) return
  const { code, isPhoneFree } = scope.userController
  if (code !== undefined || isPhoneFree) (await import('./leftOrders')).sortOrders(checkout, code)
}

async function joinRecord(checkout: CheckoutController, customer: UserModel | undefined) {
  const cartId = await CheckoutRepository.recoverSavedCart(await pushToken())
  const isOther = cartId !== null && cartId !== checkout.checkoutId
  const cart = isOther ? await readCart(cartId).catch(error => replaceGoneCart(checkout, null, error)) : undefined
  const isLeft = cart && !isOfAnother(customer, cart.customer) && cartId !== checkout.sentOrder?.checkoutId
  await checkout.inTurn(async () => {
    if (recordedCart.get() !== undefined) return
    if (isLeft && checkout.checkoutId !== null) await addMissing(checkout, cart)
    recordedCart.set(cartId)
    if (!isLeft || checkout.checkoutId !== null) return
    takeCart(checkout, cart)
    withoutDiscount(checkout).catch(() => undefined)
  })
}

/** A company's buyers share their carts. */
const isOfAnother = (customer: UserModel | undefined, owner: number | null) =>
  !!customer?.isPerson && owner !== null && owner !== customer.idClient
