import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { PhoneCart } from '#/checkout/repository/phoneCart'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { NoAnswer, Refused } from '#/core/repository/http'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { changedStepMessages, showCartNotice, showDiscountRemoved } from '../cart/cartNotices'
import { hasKnownDiscount } from './discountState'
import { replaceCart } from './reset'
import { addLine, fetchCartAndRemoveSoldOut, hasOneOf } from './serverCart'

/** How long the app waits before it repeats a request, in milliseconds. A gateway may refuse requests that come too fast. */
export const retryDelay = 500

/** Products that the customer adds to the cart. */
export interface Addition {
  /** The lines that the cart should then have. */
  lines: CartProductModel[]
  /** Sends the products to the current cart. Returns whether the service accepts them, or undefined if it doesn't say. */
  sendToCart: () => Promise<boolean | undefined>
  /** Sends the products to a new, empty cart. Returns the same. */
  sendToEmptyCart: (emptyCartId: number) => Promise<boolean | undefined>
}

/**
 * Call this if the service doesn't add products to the current cart. The answer doesn't tell whether the products are the reason, or
 * a full cart, or one that was lost or ordered on the store's site. So this tries a new cart. If that takes the products, it replaces
 * the old one, unless the old one is only full. Returns whether the customer's cart now has the products. It never throws.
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

async function moveProducts(checkout: CheckoutController, addition: Addition, newCartId: number) {
  const oldCart = checkout.cart
  // While an order is pending, the cart may refuse the products only because it is being ordered.
  if (checkout.isOrderPending) return false
  if (!(await addToEmptyCart(newCartId, addition))) return false
  const { oldLines, hasLines } = await fetchOldLines(oldCart)
  const newLines = new Map(addition.lines.map(line => [line.idProduct, line]))
  const unchangedLines: CartProductModel[] = []
  const changedLines: CartProductModel[] = []
  for (const oldLine of oldLines) {
    const added = newLines.get(oldLine.idProduct)
    const wantedLine = added ? mergeLines(added, oldLine, oldCart) : oldLine
    const line = added ? await updateLine(newCartId, wantedLine, added) : await copyLine(newCartId, wantedLine)
    if (line) newLines.set(line.idProduct, line)
    const isUnchanged = line === wantedLine
    if (isUnchanged) unchangedLines.push(oldLine)
    else changedLines.push(oldLine)
  }
  if (changedLines.length) {
    // If the old cart still works, it is only full. Then it stays, because the customer would lose products or units.
    const carts = { oldCartId: oldCart.checkoutId!, newCartId, hasLines }
    const isOldCartWorking = await canUpdateOneOf([...unchangedLines, ...changedLines], carts)
    if (isOldCartWorking) return false
    // The service may have begun to fail only after it had accepted the customer's new products. So send them once more.
    const isServiceWorking = await addToEmptyCart(await CheckoutRepository.createCart(), addition)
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

/** Returns the lines that the service has in the old cart or, if it shows none, those that the phone knows. */
async function fetchOldLines({ checkoutId, lines }: PhoneCart) {
  const cart = await fetchCartAndRemoveSoldOut(checkoutId!).catch(() => undefined)
  const hasLines = !!cart?.lines.length
  return { oldLines: hasLines ? cart.lines : lines, hasLines }
}

async function addToEmptyCart(emptyCartId: number, { lines, sendToEmptyCart }: Addition) {
  const isAccepted = await repeatAfterError(() => sendToEmptyCart(emptyCartId), 2)
  return isAccepted ?? hasOneOf(emptyCartId, lines)
}

/** Gives a product that was added to the new cart the warranty, the price and the units that it had in the old one. */
function mergeLines(added: CartProductModel, oldLine: CartProductModel, oldCart: PhoneCart) {
  // `added` was built from the line on the phone. If they differ, the customer has just chosen another warranty or price.
  const phoneLine = oldCart.lines.find(({ idProduct }) => idProduct === added.idProduct) ?? { idWarranty: 0, ppl: null }
  const idWarranty = added.idWarranty === phoneLine.idWarranty ? oldLine.idWarranty : added.idWarranty
  const ppl = added.ppl === phoneLine.ppl ? oldLine.ppl : added.ppl
  return { ...added, idWarranty, ppl, quantity: Math.max(added.quantity, oldLine.quantity) }
}

/** Changes a product of the new cart. Returns the line that the service accepts. */
async function updateLine(newCartId: number, wantedLine: CartProductModel, added: CartProductModel) {
  const versions = [wantedLine]
  const hasMoreUnits = wantedLine.quantity > added.quantity
  if (hasMoreUnits) versions.push({ ...wantedLine, quantity: added.quantity }) // the stock may be too small
  const update = async (version: CartProductModel) => (await CheckoutRepository.updateProductToCart(newCartId, version)) ?? true
  for (const version of versions) if (await isSaved(() => update(version))) return version
  return added
}

/** Copies a product from the old cart to the new one. Returns the line that the service accepts, or undefined if there is none. */
async function copyLine(newCartId: number, line: CartProductModel) {
  const versions = [line]
  // The warranty and the exclusive price may have ended since the product was put into the old cart, and the stock may be smaller.
  const plainLine = { ...line, idWarranty: 0, ppl: null }
  if (line.idWarranty || line.ppl) versions.push(plainLine)
  if (line.quantity > 1) versions.push({ ...plainLine, quantity: 1 })
  for (const version of versions) if (await isSaved(() => addLine(newCartId, version))) return version
}

interface Carts {
  oldCartId: number
  newCartId: number
  /** True if the service still shows the lines of the old cart. */
  hasLines: boolean
}

/**
 * Sends lines of the old cart again, unchanged. Returns true if the service accepts one, because then the cart was neither lost nor
 * ordered. Tries up to three lines, because the stock of some may have become too small.
 */
async function canUpdateOneOf(lines: CartProductModel[], { oldCartId, newCartId, hasLines }: Carts) {
  const unclearReplies: string[] = []
  const resend = async (line: CartProductModel) => {
    const { isAccepted, reply } = await CheckoutRepository.resendLine(oldCartId, line)
    if (isAccepted === undefined) unclearReplies.push(reply)
    return !!isAccepted
  }
  for (const line of lines.slice(0, 3)) {
    // After an error, repeat only the first request, so that the customer doesn't wait for long.
    const tries = line === lines[0] ? 3 : 1
    if (await isSaved(() => resend(line), tries)) return true
  }
  // A reply that says neither yes nor no may also come from a lost or an ordered cart. So it counts as a yes only if the service still
  // shows the lines, and gives the same reply for the new cart, which certainly works.
  if (!hasLines || !unclearReplies.length) return false
  return unclearReplies.includes(await repeatAfterError(() => fetchReplyForUnchangedLine(newCartId), 3))
}

/** Sends a line of the cart again, unchanged, and returns the reply. Throws if the service shows no lines. */
async function fetchReplyForUnchangedLine(cartId: number) {
  const cart = await fetchCartAndRemoveSoldOut(cartId)
  const line = cart?.lines[0]
  if (!line) throw new Error('The service shows no lines')
  return (await CheckoutRepository.resendLine(cartId, line)).reply
}

/**
 * Returns false if the service refuses the change. For a product that it doesn't know any more, it may answer with an error each
 * time. So the last error counts as a refusal too, otherwise such a product would keep the customer in the old cart.
 */
async function isSaved(save: () => Promise<boolean>, tries = 3) {
  try {
    return await repeatAfterError(save, tries)
  } catch (error) {
    if (error instanceof NoAnswer) throw error
    return false
  }
}

/**
 * Sends a request up to `triesLeft` times while the service answers with errors. Throws the last error, and also a refusal or a
 * missing answer.
 */
export async function repeatAfterError<R>(send: () => Promise<R>, triesLeft: number): Promise<R> {
  try {
    return await send()
  } catch (error) {
    const canRepeat = triesLeft > 1 && !(error instanceof Refused) && !(error instanceof NoAnswer)
    if (!canRepeat) throw error
    await wait(retryDelay)
    return repeatAfterError(send, triesLeft - 1)
  }
}
