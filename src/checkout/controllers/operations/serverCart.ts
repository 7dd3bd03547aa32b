import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import type { Screen } from '#/checkout/repository/resumeService'
import { CartGone } from '#/checkout/repository/throwIfRefused'
import { runInQueue } from '#/core/functions/runInQueue'
import { read } from '#/core/models/read'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { readLinesAndRemoveSoldOut } from './readLinesAndRemoveSoldOut'
import { clearDelivery, emptyCart, replaceCart } from './reset'
import { syncSavedCart } from './syncSavedCart'

const retryDelay = 10_000

/** Replaces the cart if `error` says that the service doesn't have it any more. Throws any other error again. */
export async function replaceCartIfGone(checkout: CheckoutController, goneCartId: number | null, error: unknown) {
  if (!(error instanceof CartGone)) throw error
  // Check this before and after the requests, because the customer may have another cart by then. While an order is pending, the
  // products stay, because the cart may be gone only because it was ordered.
  const mustReplace = () => checkout.checkoutId === goneCartId && !checkout.isOrderPending
  await runInQueue('new cart', async () => {
    if (!mustReplace()) return
    // Create the new cart first, to check that the service works. While it is down, a gateway answers 404 for every cart. This
    // request then fails too, and the products stay.
    const newCartId = await CheckoutRepository.createCart()
    // If the service was down until now, it may still have the cart. The products then stay too.
    if (goneCartId !== null) await throwIfCartIsBack(goneCartId)
    if (mustReplace()) replaceCart(checkout, { ...emptyCart, checkoutId: newCartId })
  })
}

async function throwIfCartIsBack(checkoutId: number) {
  const answerOrError = await CheckoutRepository.fetchCartDeliveries(checkoutId, 'recuperaCarrinho').catch(error => error)
  // Only `CartGone` proves that the cart is gone.
  if (!(answerOrError instanceof CartGone)) throw new Error('The cart is back')
}

/** Also removes sold-out products from the service's cart. Returns undefined if the cart is empty. */
export async function fetchCartWithoutSoldOut(
  checkoutId: number,
  screen: Screen = 'recuperaCarrinho',
  clientId = 0,
): Promise<PhoneCart | undefined> {
  const deliveries = await CheckoutRepository.fetchCartDeliveries(checkoutId, screen, clientId)
  const isCartEmpty = !deliveries.length
  if (isCartEmpty) return
  const customer = read(deliveries[0]).integer('customerId', null)
  const lines = await readLinesAndRemoveSoldOut(checkoutId, deliveries)
  // The answer doesn't tell whether the cart has a discount. With "perhaps", the app tries to remove it.
  return { checkoutId, customer, lines, hasDiscount: 'perhaps' }
}

/** Loads the cart's lines again, and repeats this until the service answers. */
export function refreshLinesInBackground(checkout: CheckoutController) {
  const isAlreadyRefreshing = !checkout.areLinesConfirmed
  if (isAlreadyRefreshing) return
  checkout.areLinesConfirmed = false
  void refreshLinesUntilConfirmed(checkout)
}

async function refreshLinesUntilConfirmed(checkout: CheckoutController) {
  while (!checkout.areLinesConfirmed) {
    // Wait first, because `refreshLines` would remove the delivery from an order's cart.
    await waitForChangesAndOrders(checkout)
    const { checkoutId } = checkout
    if (checkoutId === null) {
      // Without a cart, there are no lines to load.
      checkout.areLinesConfirmed = true
      return
    }
    try {
      await refreshLines(checkout, checkoutId)
    } catch {
      await wait(retryDelay)
    }
  }
}

const waitForChangesAndOrders = (checkout: CheckoutController) => checkout.withCartLock(async () => undefined)

async function refreshLines(checkout: CheckoutController, checkoutId: number) {
  const { cartVersion } = checkout
  const cart = await fetchCartWithoutSoldOut(checkoutId).catch(error => replaceCartIfGone(checkout, checkoutId, error))
  await checkout.withCartLock(async () => {
    const wasChangedMeanwhile = checkout.cartVersion !== cartVersion
    if (wasChangedMeanwhile) return
    checkout.areLinesConfirmed = true
    // If the cart was gone, `replaceCartIfGone` may have replaced it already.
    const isStillInUse = checkout.checkoutId === checkoutId
    if (cart) checkout.cart = { ...checkout.cart, lines: cart.lines, customer: cart.customer }
    // The cart is empty or gone. While an order is being confirmed, its products stay, because the customer may need them again.
    else if (isStillInUse && !checkout.isConfirmingOrder) replaceCart(checkout, emptyCart)
    checkout.notifyListeners()
  })
}

export function switchToCart(checkout: CheckoutController, cart: PhoneCart) {
  checkout.cart = cart
  // The service may have a payment for this cart, for example from an earlier run of the app.
  checkout.paymentToRemove = 'possible'
  syncSavedCart(checkout)
  clearDelivery(checkout)
  checkout.notifyListeners()
}

export async function addMissingLines(checkout: CheckoutController, { lines }: PhoneCart) {
  for (const line of lines) {
    const isInCart = checkout.cartProducts.some(({ idProduct }) => idProduct === line.idProduct)
    if (isInCart) continue
    const isAdded = await CheckoutRepository.addProductToCart(checkout.checkoutId!, line)
    if (isAdded) checkout.cartProducts = [...checkout.cartProducts, line]
  }
  checkout.notifyListeners()
}
