import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import type { Screen } from '#/checkout/repository/resumeService'
import { CartGone } from '#/checkout/repository/throwIfRefused'
import { runInQueue } from '#/core/functions/runInQueue'
import { read } from '#/core/models/read'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { readAvailableLines } from './readAvailableLines'
import { clearDelivery, emptyCart, replaceCart } from './reset'
import { syncSavedCart } from './syncSavedCart'

const retryDelay = 10_000

/**
 * After a failed question about the cart: one that the service doesn't have any more gives way to a new one. A gateway says 404 too
 * while the service is away, but no cart can be begun then: this fails, and the customer keeps their products.
 */
export async function replaceGoneCart(checkout: CheckoutController, gone: number | null, error: unknown) {
  if (!(error instanceof CartGone)) throw error
  // replaced meanwhile, or gone because it was ordered
  const isSettled = () => checkout.checkoutId !== gone || checkout.isOrderPending
  await runInQueue('new cart', async () => {
    if (isSettled()) return
    const checkoutId = await CheckoutRepository.createCart()
    // the service may be back only since then, and have the cart after all
    if (gone !== null && (await doesCartExist(gone))) throw new Error('The cart is back')
    if (!isSettled()) replaceCart(checkout, { ...emptyCart, checkoutId })
  })
}

const doesCartExist = (checkoutId: number) =>
  CheckoutRepository.getCartDeliveries(checkoutId, 'recuperaCarrinho').then(
    () => true,
    error => !(error instanceof CartGone),
  )

/** The cart as the service holds it; none when it says that there is nothing in it. */
export async function fetchCart(
  checkoutId: number,
  screen: Screen = 'recuperaCarrinho',
  clientId = 0,
): Promise<PhoneCart | undefined> {
  const deliveries = await CheckoutRepository.getCartDeliveries(checkoutId, screen, clientId)
  if (!deliveries.length) return
  const customer = read(deliveries[0]).integer('customerId', null)
  // this answer tells of no discount: "perhaps" has it taken off in any case
  return { checkoutId, customer, lines: await readAvailableLines(checkoutId, deliveries), hasDiscount: 'perhaps' }
}

/** Asks what the cart holds until the service tells. Nobody waits for it. */
export function refreshLinesInBackground(checkout: CheckoutController) {
  if (!checkout.areLinesConfirmed) return
  checkout.areLinesConfirmed = false
  void refreshLines(checkout)
}

async function refreshLines(checkout: CheckoutController) {
  while (!checkout.areLinesConfirmed) {
    // after the change whose answer was lost, and not during an order: this question takes its delivery off the cart
    await checkout.withCartLock(async () => undefined)
    const { checkoutId, cartVersion } = checkout
    if (checkoutId === null) break
    try {
      const cart = await fetchCart(checkoutId).catch(error => replaceGoneCart(checkout, checkoutId, error))
      await checkout.withCartLock(async () => {
        if (checkout.cartVersion !== cartVersion) return
        checkout.areLinesConfirmed = true
        if (cart) checkout.cart = { ...checkout.cart, lines: cart.lines, customer: cart.customer }
        else if (checkout.checkoutId === checkoutId && !checkout.isConfirmingOrder) replaceCart(checkout)
        checkout.notifyListeners()
      })
    } catch {
      await wait(retryDelay)
    }
  }
  checkout.areLinesConfirmed = true
}

/** Goes on with a cart that the server holds. */
export function switchToCart(checkout: CheckoutController, cart: PhoneCart) {
  checkout.cart = cart
  checkout.hasPaymentToRemove = 'perhaps'
  syncSavedCart(checkout)
  clearDelivery(checkout)
  checkout.notifyListeners()
}

/** The customer has begun another cart meanwhile: the products come together there. */
export async function addMissingLines(checkout: CheckoutController, { lines }: PhoneCart) {
  for (const line of lines) {
    if (checkout.cartProducts.some(each => each.idProduct === line.idProduct)) continue
    if (await CheckoutRepository.addProductToCart(checkout.checkoutId!, line))
      checkout.cartProducts = [...checkout.cartProducts, line]
  }
  checkout.notifyListeners()
}
