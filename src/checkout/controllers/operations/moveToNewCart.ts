import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import { CartGone } from '#/checkout/repository/throwIfRefusedWithReason'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { Refused } from '#/core/repository/http'
import type { CheckoutController } from '../CheckoutController'
import { showCartNotice, showDiscountRemoved } from '../cart/cartNotices'
import { hasKnownDiscount } from './discountState'
import { replaceCart } from './reset'
import { fetchCartAndRemoveSoldOut } from './serverCart'

/** Products that the customer adds to the cart. */
export interface Addition {
  /** The lines that the cart should then have. */
  lines: CartProductModel[]
  /** Sends the products to the current cart. Returns whether the service accepts them. */
  sendToCart: () => Promise<boolean>
  /** Sends the products to a new, empty cart. Returns whether the service accepts them. */
  sendToEmptyCart: (emptyCartId: number) => Promise<boolean>
}

/**
 * Call this if the service refuses products for the current cart. It can't be told from the answer whether the products are the
 * reason, or a cart that was lost or ordered on the store's site. So this tries a new cart: if that takes the products, and also
 * everything from the old cart, it replaces the old one. Otherwise nothing changes, because the store doesn't sell the products, or
 * because the old cart is full. Returns whether the customer's cart now has the products. It never throws.
 */
export async function moveToNewCart(checkout: CheckoutController, addition: Addition, newCart: Promise<number>) {
  const refusalOfOldCart = checkout.refusalMessage
  try {
    // The queue is that of `replaceGoneCartOrRethrow`, so that only one of them replaces the cart at a time.
    return await runInQueue('new cart', async () => moveProducts(checkout, addition, await newCart))
  } catch (error) {
    // The new cart knows better why a product is refused: the old one may only say that it doesn't exist.
    checkout.refusalMessage = error instanceof Refused ? error.message : refusalOfOldCart
    return false
  }
}

async function moveProducts(checkout: CheckoutController, { lines, sendToEmptyCart }: Addition, newCartId: number) {
  const oldCart = checkout.cart
  // While an order is pending, the cart may refuse the products only because it is being ordered.
  if (checkout.isOrderPending) return false
  const areAccepted = await sendToEmptyCart(newCartId)
  if (!areAccepted) return false
  const oldLines = await fetchOldLines(oldCart)
  const newLines = new Map(lines.map(line => [line.idProduct, line]))
  for (const oldLine of oldLines) {
    const added = newLines.get(oldLine.idProduct)
    const line = added ? await mergeLine(newCartId, added, oldLine, oldCart) : await copyLine(newCartId, oldLine)
    if (line) newLines.set(line.idProduct, line)
  }
  // A sign-out may have emptied the cart during the requests. Then the old products must not come back.
  if (checkout.checkoutId !== oldCart.checkoutId) return false
  const isDiscountLost = hasKnownDiscount(checkout)
  replaceCart(checkout, { ...oldCart, checkoutId: newCartId, customer: null, lines: [...newLines.values()], hasDiscount: false })
  if (isDiscountLost) showDiscountRemoved()
  // The old cart may have been ordered on the store's site, and the customer may not want the same products again.
  if (oldLines.length) showCartNotice('Seu carrinho mudou. Confira os produtos antes de finalizar a compra.')
  return true
}

/** Returns the products of the old cart. If it can't be read, but may still exist, returns those that the phone knows. */
async function fetchOldLines({ checkoutId, lines }: PhoneCart) {
  try {
    const cart = await fetchCartAndRemoveSoldOut(checkoutId!)
    return cart?.lines ?? [] // without products, it was emptied elsewhere
  } catch (error) {
    return error instanceof CartGone ? [] : lines
  }
}

/** Gives a product that was added to the new cart the warranty, the price and the units that it had in the old one. */
async function mergeLine(newCartId: number, added: CartProductModel, oldLine: CartProductModel, oldCart: PhoneCart) {
  const quantity = Math.max(added.quantity, oldLine.quantity)
  const wasOnPhone = oldCart.lines.some(({ idProduct }) => idProduct === added.idProduct)
  const line = wasOnPhone
    ? { ...added, quantity } // `added` was built from the line on the phone. If its warranty differs, the customer has changed it.
    : { ...added, quantity, idWarranty: added.idWarranty || oldLine.idWarranty, ppl: added.ppl || oldLine.ppl }
  const isUpdated = await falseIfRefused(CheckoutRepository.updateProductToCart(newCartId, line))
  return isUpdated ? line : added
}

/**
 * Copies a product from the old cart to the new one. Returns undefined if the store doesn't sell it any more. Throws if the new
 * cart is full.
 */
async function copyLine(newCartId: number, line: CartProductModel) {
  // Since the product was put into the old cart, its stock may have got smaller, and its warranty or exclusive price may have ended.
  const singleUnit = { ...line, quantity: 1, idWarranty: 0, ppl: null }
  for (const version of [line, singleUnit])
    if (await falseIfRefused(CheckoutRepository.addProductToCart(newCartId, version))) return version
  const emptyCartId = await CheckoutRepository.createCart()
  const isStillSold = await falseIfRefused(CheckoutRepository.addProductToCart(emptyCartId, singleUnit))
  if (isStillSold) throw new Error('The new cart is full, so the old one probably is too')
}

const falseIfRefused = (request: Promise<boolean>) =>
  request.catch(error => {
    if (error instanceof Refused) return false
    throw error
  })
