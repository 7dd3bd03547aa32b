import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import type { Screen } from '#/checkout/repository/resumeService'
import { CartGone } from '#/checkout/repository/throwIfRefused'
import { runInQueue } from '#/core/functions/runInQueue'
import { read } from '#/core/models/read'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { readLinesAndRemoveSoldOut } from './readLinesAndRemoveSoldOut'
import { clearShippingAndPickup, emptyCart, replaceCart } from './reset'
import { syncSavedCart } from './syncSavedCart'

const retryDelay = 10_000

/**
 * Gives the checkout a new, empty cart if `error` says that the service doesn't have the old one any more. Throws any other error
 * again. If the checkout has changed to another cart than `goneCartId`, that one stays. If `goneCartId` is null, the checkout
 * gets a new cart only if it has none.
 */
export async function replaceGoneCartOrRethrow(checkout: CheckoutController, goneCartId: number | null, error: unknown) {
  if (!(error instanceof CartGone)) throw error
  // Check this before and after the requests, because the customer may have another cart by then. A cart may also be gone because
  // it was ordered, so don't replace it while an order is pending.
  const mustReplace = () => checkout.checkoutId === goneCartId && !checkout.isOrderPending
  await runInQueue('new cart', async () => {
    if (!mustReplace()) return
    // While the service is down, a gateway answers 404 for every cart. So create the new cart first: this then fails too, and the
    // old cart stays with its products.
    const newCartId = await CheckoutRepository.createCart()
    // Right after an outage, the service may have the old cart again. If so, throw, so that the old cart stays.
    if (goneCartId !== null) await throwUnlessCartGone(goneCartId)
    if (mustReplace()) replaceCart(checkout, { ...emptyCart, checkoutId: newCartId })
  })
}

async function throwUnlessCartGone(checkoutId: number) {
  try {
    await CheckoutRepository.fetchCartDeliveries(checkoutId, 'recuperaCarrinho')
  } catch (error) {
    // After any other error, the service may still have the cart.
    if (error instanceof CartGone) return
  }
  throw new Error('The cart may still exist')
}

/** Loads the service's cart, removes its sold-out products and returns the rest. Returns undefined if the cart is empty. */
export async function fetchCartAndRemoveSoldOut(
  checkoutId: number,
  screen: Screen = 'recuperaCarrinho',
  clientId = 0, // no customer
): Promise<PhoneCart | undefined> {
  const deliveries = await CheckoutRepository.fetchCartDeliveries(checkoutId, screen, clientId)
  const isCartEmpty = !deliveries.length
  if (isCartEmpty) return
  const customer = read(deliveries[0]).integer('customerId', null)
  const lines = await readLinesAndRemoveSoldOut(checkoutId, deliveries)
  // The answer doesn't tell whether the cart has a discount. With "perhaps", the app tries to remove one when the cart changes.
  return { checkoutId, customer, lines, hasDiscount: 'perhaps' }
}

/** Loads the cart's lines again, and repeats this until the service answers. */
export function refreshLinesInBackground(checkout: CheckoutController) {
  // The lines are unconfirmed only while `refreshLinesUntilConfirmed` is running.
  const isAlreadyRefreshing = !checkout.areLinesConfirmed
  if (isAlreadyRefreshing) return
  checkout.areLinesConfirmed = false
  void refreshLinesUntilConfirmed(checkout)
}

async function refreshLinesUntilConfirmed(checkout: CheckoutController) {
  // `refreshCart` sets `areLinesConfirmed`. The loop also ends if another request loads the lines earlier.
  while (!checkout.areLinesConfirmed) {
    // Wait first, because loading a cart makes the service remove its delivery. A cart that is being ordered needs the delivery.
    await waitForChangesAndOrders(checkout)
    const { checkoutId } = checkout
    if (checkoutId === null) {
      // Without a cart, there are no lines to load.
      checkout.areLinesConfirmed = true
      return
    }
    try {
      await refreshCart(checkout, checkoutId)
    } catch {
      await wait(retryDelay)
    }
  }
}

const waitForChangesAndOrders = (checkout: CheckoutController) => checkout.withCartLock(async () => undefined)

async function refreshCart(checkout: CheckoutController, checkoutId: number) {
  const { cartVersion } = checkout
  const cart = await fetchCartAndRemoveSoldOut(checkoutId).catch(error => replaceGoneCartOrRethrow(checkout, checkoutId, error))
  await checkout.withCartLock(async () => {
    const wasChangedMeanwhile = checkout.cartVersion !== cartVersion
    if (wasChangedMeanwhile) return
    checkout.areLinesConfirmed = true
    // During the request, a sign-out or `replaceGoneCartOrRethrow` may have replaced the cart with an empty one.
    const isStillInUse = checkout.checkoutId === checkoutId
    if (isStillInUse && cart) checkout.cart = { ...checkout.cart, lines: cart.lines, customer: cart.customer }
    // The service's cart is empty or gone. Keep the products while their order is being confirmed, because it may have failed.
    if (isStillInUse && !cart && !checkout.isConfirmingOrder) replaceCart(checkout, emptyCart)
    checkout.notifyListeners()
  })
}

export function switchToCart(checkout: CheckoutController, cart: PhoneCart) {
  checkout.cart = cart
  // The service may have a payment for this cart, for example from an earlier run of the app.
  checkout.paymentAtService = 'possible'
  syncSavedCart(checkout)
  clearShippingAndPickup(checkout)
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
