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
  // Ask this again after the requests, because the customer may have another cart by then. If an order is pending, the cart may
  // be gone because it was ordered.
  const mustReplace = () => checkout.checkoutId === goneCartId && !checkout.isOrderPending
  await runInQueue('new cart', async () => {
    if (!mustReplace()) return
    // Create the new cart first, to check that the service works. While it is down, a gateway answers 404 for every cart. This
    // request then fails too, and the products stay.
    const newCartId = await CheckoutRepository.createCart()
    // If the service was down until now, it may still have the cart. The products then stay too.
    const isBack = goneCartId !== null && (await doesCartExist(goneCartId))
    if (isBack) throw new Error('The cart is back')
    if (mustReplace()) replaceCart(checkout, { ...emptyCart, checkoutId: newCartId })
  })
}

async function doesCartExist(checkoutId: number) {
  try {
    await CheckoutRepository.fetchCartDeliveries(checkoutId, 'recuperaCarrinho')
    return true
  } catch (error) {
    // Any other error doesn't prove that the cart is gone.
    return !(error instanceof CartGone)
  }
}

/** Returns undefined if the cart is empty. */
export async function fetchCart(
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
  const cart = await fetchCart(checkoutId).catch(error => replaceCartIfGone(checkout, checkoutId, error))
  await checkout.withCartLock(async () => {
    const wasChangedMeanwhile = checkout.cartVersion !== cartVersion
    if (wasChangedMeanwhile) return
    checkout.areLinesConfirmed = true
    // If the cart was gone, `replaceCartIfGone` may have replaced it already.
    const isStillInUse = checkout.checkoutId === checkoutId
    if (cart) checkout.cart = { ...checkout.cart, lines: cart.lines, customer: cart.customer }
    // While an order is being confirmed, the products stay, because the customer may need them again.
    else if (isStillInUse && !checkout.isConfirmingOrder) replaceCart(checkout)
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
