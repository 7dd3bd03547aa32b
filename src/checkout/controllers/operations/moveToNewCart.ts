import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import { CartGone } from '#/checkout/repository/throwIfRefusedWithReason'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { NoAnswer, Refused } from '#/core/repository/http'
import type { CheckoutController } from '../CheckoutController'
import { changedStepMessages, showCartNotice, showDiscountRemoved } from '../cart/cartNotices'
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
  const missingLines: CartProductModel[] = []
  for (const oldLine of oldLines) {
    const added = newLines.get(oldLine.idProduct)
    const line = added ? await mergeLine(newCartId, added, oldLine, oldCart) : await copyLine(newCartId, oldLine)
    if (line) newLines.set(line.idProduct, line)
    else missingLines.push(oldLine)
  }
  if (missingLines.length) {
    const copiedLine = oldLines.find(line => newLines.get(line.idProduct) === line)
    const canLeaveOut = await canLeaveOutLines(missingLines, { newCartId, oldCartId: oldCart.checkoutId!, copiedLine })
    // The service may have begun to fail only after it had accepted the customer's new products. So send them once more.
    const isServiceWorking = canLeaveOut && (await sendToEmptyCart(await CheckoutRepository.createCart()))
    if (!isServiceWorking) return false
  }
  // A sign-out may have emptied the cart during the requests. Then the old products must not come back.
  if (checkout.checkoutId !== oldCart.checkoutId) return false
  const isDiscountLost = hasKnownDiscount(checkout)
  // Don't use `oldCart` here, because a sign-out may have written `customerWithLostDiscount` during the requests.
  const cart = { ...checkout.cart, lines: [...newLines.values()], hasDiscount: false }
  replaceCart(checkout, { ...cart, checkoutId: newCartId, customer: null })
  if (isDiscountLost) showDiscountRemoved()
  // The old cart may have been ordered on the store's site, and the customer may not want the same products again.
  if (oldLines.length) showCartNotice(changedStepMessages.cart)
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
  // `added` was built from the line on the phone. If they differ, the customer has just chosen another warranty or price.
  const phoneLine = oldCart.lines.find(({ idProduct }) => idProduct === added.idProduct) ?? { idWarranty: 0, ppl: null }
  const idWarranty = added.idWarranty === phoneLine.idWarranty ? oldLine.idWarranty : added.idWarranty
  const ppl = added.ppl === phoneLine.ppl ? oldLine.ppl : added.ppl
  const line = { ...added, idWarranty, ppl }
  const quantity = Math.max(added.quantity, oldLine.quantity) // the stock may be too small for it
  for (const version of [{ ...line, quantity }, line])
    if (await isSaved(() => CheckoutRepository.updateProductToCart(newCartId, version))) return version
  return added
}

/** Copies a product from the old cart to the new one. Returns undefined if the new cart doesn't take it. */
async function copyLine(newCartId: number, line: CartProductModel) {
  for (const version of [line, toSingleUnit(line)])
    if (await isSaved(() => CheckoutRepository.addProductToCart(newCartId, version))) return version
}

/**
 * Returns a single unit without warranty and exclusive price, because these may have ended since the product was put into the old
 * cart, and the stock may have got smaller.
 */
const toSingleUnit = (line: CartProductModel) => ({ ...line, quantity: 1, idWarranty: 0, ppl: null })

interface Carts {
  oldCartId: number
  newCartId: number
  /** A line of the old cart that the new one has accepted as it was. Undefined if there is none. */
  copiedLine: CartProductModel | undefined
}

/**
 * Call this if the new cart hasn't taken these products from the old one. Returns true if they can't come along, because the store
 * doesn't sell them any more, or because the old cart was full before it was lost. Returns false if the old cart must stay.
 */
async function canLeaveOutLines(lines: CartProductModel[], { oldCartId, newCartId, copiedLine }: Carts) {
  const emptyCartId = await CheckoutRepository.createCart()
  for (const line of lines) {
    const addTo = (cartId: number) => isSaved(() => CheckoutRepository.addProductToCart(cartId, toSingleUnit(line)))
    const isStillSold = await addTo(emptyCartId)
    if (!isStillSold) continue
    const hadServiceFailed = await addTo(newCartId) // because the new cart takes the product now
    if (hadServiceFailed || !copiedLine) return false
    // So the new cart is full. If the old one is only full too, it still accepts a line that it already has.
    const isOldCartUsable = await isSaved(() => CheckoutRepository.updateProductOrThrowIfUnclear(oldCartId, copiedLine))
    if (isOldCartUsable) return false
  }
  return true
}

/**
 * Returns false if the service refuses the change. For a product that it doesn't know any more, it may answer with an error each
 * time. So the third error in a row counts as a refusal too, otherwise such a product would keep the customer in the old cart.
 */
async function isSaved(save: () => Promise<boolean>, triesLeft = 3): Promise<boolean> {
  try {
    return await save()
  } catch (error) {
    if (error instanceof Refused) return false
    if (error instanceof NoAnswer) throw error
    return triesLeft > 1 && isSaved(save, triesLeft - 1)
  }
}
