import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { type PhoneCart, recordedCart, type SentOrder, sentOrder } from '#/checkout/repository/phoneCart'
import { read } from '#/core/models/read'
import type { UserModel } from '#/core/models/UserModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { sayDiscountIsLost } from '../cart/tellLostDiscount'
import { removePointsAndCoupon } from './discounts'
import { linesInDeliveries } from './linesInDeliveries'
import { forgetDelivery, leaveCart, reset } from './reset'
import { keepRecord } from './savedCartRecord'
import { findOutcome, leaveUnclearOrder, noteTold } from './sentOrder'

const pause = 10_000

/**
 * Brings back the cart that was left on this phone. The phone knows it without any service; only one that knows
 * of none asks for the record, and fails while that can't be had.
 */
export async function recoverCart(checkout: CheckoutController, token: string, customer: UserModel | undefined) {
  await checkout.inTurn(() => joinPhone(checkout))
  if (!token || recordedCart.get() !== undefined) return
  checkout.joining ??= joinRecord(checkout, token, customer).finally(() => {
    checkout.joining = undefined
  })
  await checkout.joining
}

/** Goes on with the phone's cart, unless it was ordered. It belongs to whoever is there now: a sign-out leaves it. */
export async function joinPhone(checkout: CheckoutController) {
  if (checkout.checkoutId !== null) return
  await putAwayOrder(checkout)
  if ((await clearUpOrder(checkout)) === 'unknown') throw new Error('The order is not confirmed yet')
  const cart = checkout.lookAtPhone()
  if (!cart || cart.checkoutId === null) return
  if (cart.checkoutId === checkout.sentOrder?.checkoutId) return reset(checkout)
  takeCart(checkout, cart)
  // asking for nothing would still cost another tab its payment
  if (cart.hasDiscount) withoutDiscount(checkout).catch(() => undefined)
  // nothing has changed since it was paid for, and the question would write another delivery onto what a tab may be ordering
  if (!cart.payment) learnLines(checkout)
}

/** The app was closed as a customer went. Not that of somebody who is signed in in another tab. */
async function putAwayOrder(checkout: CheckoutController) {
  if (!sentOrder.get() || checkout.sentOrder) return
  const { code, isPhoneFree } = scope.userController
  if (code !== undefined || isPhoneFree) (await import('./leftOrders')).sortOrders(checkout, code)
}

async function joinRecord(checkout: CheckoutController, token: string, customer: UserModel | undefined) {
  const cartId = await CheckoutRepository.recoverSavedCart(token)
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

/** Its record came so late that the customer has begun another cart: the products come together there. */
async function addMissing(checkout: CheckoutController, { lines }: PhoneCart) {
  for (const line of lines) {
    if (checkout.cartProducts.some(each => each.idProduct === line.idProduct)) continue
    if (await CheckoutRepository.addProductToCart(checkout.checkoutId!, line))
      checkout.cartProducts = [...checkout.cartProducts, line]
  }
  checkout.notifyListeners()
}

/** The cart as the service holds it; none when it says that there is nothing. */
export async function readCart(checkoutId: number, screen = 'recuperaCarrinho', clientId = 0): Promise<PhoneCart | undefined> {
  const deliveries = await CheckoutRepository.getCartDeliveries(checkoutId, screen, clientId)
  if (!deliveries.length) return
  const customer = read(deliveries[0]).integer('customerId', null)
  // what isn't told here is taken off in any case
  return { checkoutId, customer, lines: await linesInDeliveries(checkoutId, deliveries), hasDiscount: 'perhaps' }
}

/** Asks what the cart holds until the service tells. Nobody waits for it. */
export function learnLines(checkout: CheckoutController) {
  if (!checkout.areLinesKnown) return
  checkout.areLinesKnown = false
  void learn(checkout)
}

async function learn(checkout: CheckoutController) {
  // the change that gave rise to it ends first
  await checkout.inTurn(async () => undefined)
  while (!checkout.areLinesKnown) {
    const { checkoutId, turns } = checkout
    if (checkoutId === null) break
    try {
      const cart = await readCart(checkoutId)
      await checkout.inTurn(async () => {
        if (checkout.turns !== turns) return
        checkout.areLinesKnown = true
        if (cart) checkout.cart = { ...checkout.cart, lines: cart.lines, customer: cart.customer }
        else if (!checkout.isConfirmingOrder) leaveCart(checkout)
        checkout.notifyListeners()
      })
    } catch {
      await wait(pause)
    }
  }
  checkout.areLinesKnown = true
}

/** Tells the customer what became of an order whose answer never came. The cart stays, or comes back, unless it was placed. */
export async function confirmPendingOrder(checkout: CheckoutController) {
  // an answer that is still on its way says more than the order list: it comes before this turn
  const outcome = await checkout.inTurn(() => clearUpOrder(checkout))
  if (outcome === 'absent') await recoverCart(checkout, Data.deviceToken, scope.userController?.user).catch(() => undefined)
  return outcome
}

/** Also one that was placed, as long as nobody has read so: a phone drops the page while its owner is in the bank's app. */
async function clearUpOrder(checkout: CheckoutController) {
  const order = checkout.sentOrder
  if (!order || order.isTold) return
  const outcome = order.orderId ? 'placed' : await findOutcome(checkout)
  if (outcome === 'placed') {
    OurSnackbar.snackBarOf(false, `Pedido ${checkout.sentOrder?.orderId} confirmado. Acompanhe em Meus Pedidos.`)
    noteTold(checkout)
    if (checkout.checkoutId === order.checkoutId) reset(checkout)
  }
  if (outcome === 'unclear') leaveUnclearOrder(checkout)
  if (outcome === 'absent') OurSnackbar.snackBarOf(true, 'Seu pedido não foi concluído. O carrinho está como você deixou.')
  if (outcome === 'unclear' || outcome === 'absent') await bringBack(checkout, order)
  return outcome === 'unclear' ? 'absent' : outcome
}

/** Its cart was given up when the customer went: the next one may have begun another. */
async function bringBack(checkout: CheckoutController, { checkoutId, customer, lines }: SentOrder) {
  const held = checkout.lookAtPhone()
  if (held?.checkoutId === checkoutId) return
  const cart: PhoneCart = { checkoutId, customer, lines, hasDiscount: 'perhaps' }
  if (!held || held.checkoutId === null) return takeCart(checkout, cart)
  if (checkout.checkoutId === null) takeCart(checkout, held)
  await addMissing(checkout, cart)
}

/** A company's buyers share their carts. */
const isOfAnother = (customer: UserModel | undefined, owner: number | null) =>
  !!customer?.isPerson && owner !== null && owner !== customer.idClient

/** Points and coupon of the last run would lower a total that nobody has seen. */
async function withoutDiscount(checkout: CheckoutController) {
  const { hasDiscount } = checkout.cart
  const isGone = await removePointsAndCoupon(checkout, true)
  if (isGone && hasDiscount === true) sayDiscountIsLost()
}

/** Goes on with a cart that the server holds. */
export function takeCart(checkout: CheckoutController, cart: PhoneCart) {
  checkout.cart = cart
  checkout.mayHavePayment = true
  keepRecord(checkout)
  forgetDelivery(checkout)
  checkout.notifyListeners()
}
