import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import type { Screen } from '#/checkout/repository/resumeService'
import { CartGone, RefusedWithoutReason } from '#/checkout/repository/throwIfRefusedWithReason'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { read } from '#/core/models/read'
import { Refused } from '#/core/repository/http'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { readLinesAndRemoveSoldOut } from './readLinesAndRemoveSoldOut'
import { clearShippingAndPickup, emptyCart, replaceCart } from './reset'
import { syncSavedCart } from './syncSavedCart'

const retryDelay = 10_000

/**
 * Replaces the cart with a new, empty one if `error` says that the service has lost it. Throws any other error again. Also throws
 * if a request fails, or if the second one finds the cart after all. Does nothing while an order is pending, or if the checkout has
 * another cart than `goneCartId`. If `goneCartId` is null, creates a cart only if there is none.
 */
export async function replaceGoneCartOrRethrow(
  checkout: CheckoutController,
  goneCartId: number | null,
  error: unknown,
): Promise<undefined> {
  if (!(error instanceof CartGone)) throw error
  // While an order is pending, don't replace the cart: it may be gone because it was ordered.
  const mustReplace = () => checkout.checkoutId === goneCartId && !checkout.isOrderPending
  await runInQueue('new cart', async () => {
    if (!mustReplace()) return
    // While the service is down, a gateway answers 404 for every cart, so that all of them seem to be gone. Therefore create the
    // new cart first: during an outage, this throws, and the old cart stays with its products.
    const newCartId = await CheckoutRepository.createCart()
    if (goneCartId !== null) await throwUnlessCartIsGone(goneCartId)
    // Check this again, because the customer may have changed to another cart during the requests.
    if (mustReplace()) replaceCart(checkout, { ...emptyCart, checkoutId: newCartId })
  })
}

/** Asks the service for the cart again. Throws if the cart exists, or if the request fails. */
async function throwUnlessCartIsGone(checkoutId: number) {
  try {
    await CheckoutRepository.fetchCartDeliveries(checkoutId, 'recuperaCarrinho')
  } catch (error) {
    if (error instanceof CartGone) return
    throw error
  }
  // The service didn't find something else in the first request, for example the postal code. Or an outage has just ended.
  throw new RefusedWithoutReason()
}

/** Loads the service's cart, removes its sold-out products and returns the rest. Returns undefined if the cart is empty. */
export async function fetchCartAndRemoveSoldOut(
  checkoutId: number,
  screen: Screen = 'recuperaCarrinho', // tells the service where in the app the cart is needed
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
  // As long as the lines are unconfirmed, `refreshLinesUntilConfirmed` is already running. Don't start it twice.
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
    if (isStillInUse) applyServerCart(checkout, cart)
    checkout.notifyListeners()
  })
}

function applyServerCart(checkout: CheckoutController, serverCart: PhoneCart | undefined) {
  if (serverCart) return setLinesAndOwner(checkout, serverCart)
  // If the service's cart is empty or gone, keep the products while their order is being confirmed, because it may have failed.
  if (!checkout.isConfirmingOrder) replaceCart(checkout, emptyCart)
}

/** Takes over what the service knows of the current cart. The rest stays, for example whether the cart has a discount. */
export function setLinesAndOwner(checkout: CheckoutController, { lines, customer }: PhoneCart) {
  checkout.cart = { ...checkout.cart, lines, customer: customer ?? checkout.cart.customer } // the service may not name the owner
}

export function switchToCart(checkout: CheckoutController, cart: PhoneCart) {
  checkout.cart = cart
  // The service may have a payment for this cart, for example from an earlier run of the app.
  checkout.paymentAtService = 'possible'
  syncSavedCart(checkout)
  clearShippingAndPickup(checkout)
  checkout.notifyListeners()
}

/**
 * Adds a product to a cart. Returns false if the service refuses it. If the service doesn't say whether it has added the product,
 * loads the cart to find out.
 */
export async function addLine(cartId: number, line: CartProductModel) {
  const isAdded = await CheckoutRepository.addProductToCart(cartId, line).catch(returnFalseIfRefused)
  return isAdded ?? hasOneOf(cartId, [line])
}

function returnFalseIfRefused(error: unknown) {
  if (error instanceof Refused) return false
  throw error
}

/** Returns whether a cart has at least one of these products, in any quantity. */
export async function hasOneOf(cartId: number, lines: CartProductModel[]) {
  const cart = await fetchCartAndRemoveSoldOut(cartId)
  return !!cart?.lines.some(({ idProduct }) => lines.some(line => line.idProduct === idProduct))
}

export async function addMissingLines(checkout: CheckoutController, { lines }: PhoneCart) {
  for (const line of lines) {
    const isInCart = checkout.cartProducts.some(({ idProduct }) => idProduct === line.idProduct)
    if (isInCart) continue
    const isAdded = await addLine(checkout.checkoutId!, line)
    if (isAdded) checkout.cartProducts = [...checkout.cartProducts, line]
  }
  checkout.notifyListeners()
}
