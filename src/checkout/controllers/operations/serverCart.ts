import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import type { Screen } from '#/checkout/repository/resumeService'
import { CartGone } from '#/checkout/repository/unlessRefused'
import { inTurn } from '#/core/functions/inTurn'
import { read } from '#/core/models/read'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { linesInDeliveries } from './linesInDeliveries'
import { forgetDelivery, leaveCart, noCart } from './reset'
import { keepRecord } from './savedCartRecord'

const pause = 10_000

/**
 * After a failed question about the cart: one that the service doesn't have any more gives way to a new one. A gateway says 404 too
 * while the service is away, but no cart can be begun then: this fails, and the customer keeps their products.
 */
export async function replaceGoneCart(checkout: CheckoutController, gone: number | null, error: unknown) {
  if (!(error instanceof CartGone)) throw error
  // replaced meanwhile, or gone because it was ordered
  const isSettled = () => checkout.checkoutId !== gone || checkout.isOrderUnclear
  await inTurn('new cart', async () => {
    if (isSettled()) return
    const checkoutId = await CheckoutRepository.createCart()
    // the service may be back only since then, and have the cart after all
    if (gone !== null && (await isThere(gone))) throw new Error('The cart is back')
    if (!isSettled()) leaveCart(checkout, { ...noCart, checkoutId })
  })
}

const isThere = (checkoutId: number) =>
  CheckoutRepository.getCartDeliveries(checkoutId, 'recuperaCarrinho').then(
    () => true,
    error => !(error instanceof CartGone),
  )

/** The cart as the service holds it; none when it says that there is nothing in it. */
export async function readCart(
  checkoutId: number,
  screen: Screen = 'recuperaCarrinho',
  clientId = 0,
): Promise<PhoneCart | undefined> {
  const deliveries = await CheckoutRepository.getCartDeliveries(checkoutId, screen, clientId)
  if (!deliveries.length) return
  const customer = read(deliveries[0]).integer('customerId', null)
  // this answer tells of no discount: "perhaps" has it taken off in any case
  return { checkoutId, customer, lines: await linesInDeliveries(checkoutId, deliveries), hasDiscount: 'perhaps' }
}

/** Asks what the cart holds until the service tells. Nobody waits for it. */
export function learnLines(checkout: CheckoutController) {
  if (!checkout.areLinesKnown) return
  checkout.areLinesKnown = false
  void learn(checkout)
}

async function learn(checkout: CheckoutController) {
  while (!checkout.areLinesKnown) {
    // after the change whose answer was lost, and not during an order: this question takes its delivery off the cart
    await checkout.inTurn(async () => undefined)
    const { checkoutId, turns } = checkout
    if (checkoutId === null) break
    try {
      const cart = await readCart(checkoutId).catch(error => replaceGoneCart(checkout, checkoutId, error))
      await checkout.inTurn(async () => {
        if (checkout.turns !== turns) return
        checkout.areLinesKnown = true
        if (cart) checkout.cart = { ...checkout.cart, lines: cart.lines, customer: cart.customer }
        else if (checkout.checkoutId === checkoutId && !checkout.isConfirmingOrder) leaveCart(checkout)
        checkout.notifyListeners()
      })
    } catch {
      await wait(pause)
    }
  }
  checkout.areLinesKnown = true
}

/** Goes on with a cart that the server holds. */
export function takeCart(checkout: CheckoutController, cart: PhoneCart) {
  checkout.cart = cart
  checkout.mayHavePayment = 'perhaps'
  keepRecord(checkout)
  forgetDelivery(checkout)
  checkout.notifyListeners()
}

/** The customer has begun another cart meanwhile: the products come together there. */
export async function addMissing(checkout: CheckoutController, { lines }: PhoneCart) {
  for (const line of lines) {
    if (checkout.cartProducts.some(each => each.idProduct === line.idProduct)) continue
    if (await CheckoutRepository.addProductToCart(checkout.checkoutId!, line))
      checkout.cartProducts = [...checkout.cartProducts, line]
  }
  checkout.notifyListeners()
}
