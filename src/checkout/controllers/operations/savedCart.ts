import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { recordedCart, sentOrder } from '#/checkout/repository/phoneCart'
import type { UserModel } from '#/core/models/UserModel'
import { lastingStorage } from '#/platform/lastingStorage'
import { hasOtherTab } from '#/platform/otherTabs'
import { pushToken } from '#/platform/push'
import type { CheckoutController } from '../CheckoutController'
import { withoutDiscount } from './discounts'
import { clearUpOrder } from './pendingOrder'
import { reset } from './reset'
import { addMissing, learnLines, readCart, takeCart } from './serverCart'

/**
 * Brings back the cart that was left on this phone. The phone knows it without any service; only one that knows
 * of none asks for the record, and fails while that can't be had.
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
  const cart = checkout.lookAtPhone()
  if (!cart || cart.checkoutId === null) return
  if (cart.checkoutId === checkout.sentOrder?.checkoutId) return reset(checkout)
  takeCart(checkout, cart)
  // a new tab is no new start: another one may be showing the total with it
  if (cart.hasDiscount && !(await hasOtherTab())) withoutDiscount(checkout).catch(() => undefined)
  // nothing has changed since it was paid for, and the question would write another delivery onto what a tab may be ordering
  if (!cart.payment) learnLines(checkout)
}

/** The app was closed as a customer went. Not that of somebody who is signed in in another tab. */
async function putAwayOrder(checkout: CheckoutController) {
  if (!sentOrder.get() || checkout.sentOrder) return
  const { code, isPhoneFree } = scope.userController
  if (code !== undefined || isPhoneFree) (await import('./leftOrders')).sortOrders(checkout, code)
}

async function joinRecord(checkout: CheckoutController, customer: UserModel | undefined) {
  const cartId = await CheckoutRepository.recoverSavedCart(await pushToken())
  const cart = cartId === null || cartId === checkout.checkoutId ? undefined : await readCart(cartId)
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
