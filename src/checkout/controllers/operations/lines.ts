import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CartProductModel, ListEntry } from '#/core/models/CartProductModel'
import { NoAnswer, Refused } from '#/core/repository/http'
import { analytics } from '#/platform/analytics'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { wait } from '#/platform/wait'
import { isPartOf } from '#/user/repository/outcome'
import type { CheckoutController } from '../CheckoutController'
import { saveSeenPrice } from '../cart/seenPrices'
import { eventCart } from '../eventCart'
import { removeDiscountsAndShowNotice } from './discounts'
import { type Addition, moveToNewCart, repeatAfterError, retryDelay } from './moveToNewCart'
import { changeCartAndInvalidatePayment } from './removePayment'
import { clearShippingAndPickup, emptyCart } from './reset'
import { reloadTotalsAfterCartChange, toCartLine } from './resume'
import { restoreAndMergeCarts, restorePhoneCart } from './savedCart'
import { resetCheckoutIfOrdered } from './sentOrder'
import { fetchCartAndRemoveSoldOut, refreshLinesInBackground, setLinesAndOwner } from './serverCart'
import { syncSavedCart } from './syncSavedCart'

/**
 * After a start of the app, how long adding a product waits for the carts of the phone and the saved-cart service, in milliseconds.
 * If IndexedDB is slow, it takes up to 5 s, because `ensureCart` needs the phone's cart in any case.
 */
const maxRecoveryWait = 2000
/** How long the app waits for the service's cart, to check whether products were added, in milliseconds. */
const maxCartCheckWait = 5000

/** The name that the service expects for the screen, when the app loads the cart after adding a favourite list or a kit. */
const screenNameForService = 'favoritos'

type ProductOrBuilder = Parameters<CheckoutController['addProductToCart']>[0]

export const addOrUpdateProduct = (checkout: CheckoutController, productOrBuilder: ProductOrBuilder) =>
  prepareCartAndAdd(checkout, checkoutId => {
    // Call the builder only now, when all earlier changes are in the cart.
    const buildLine = () => (typeof productOrBuilder === 'function' ? productOrBuilder(checkout.cartProducts) : productOrBuilder)
    const product = buildLine()
    if (!hasProduct(checkout, product.idProduct)) trackAddToCart([product]) // also counts products that the service then refuses
    return saveLines(checkout, () => {
      const line = buildLine()
      const isInCart = hasProduct(checkout, line.idProduct)
      const save = isInCart ? CheckoutRepository.updateProductToCart : CheckoutRepository.addProductToCart
      return {
        lines: [line],
        sendToCart: () => save(checkoutId, line),
        sendToEmptyCart: emptyCartId => CheckoutRepository.addProductToCart(emptyCartId, line),
      }
    })
  })

function addOrUpdateCartLine(checkout: CheckoutController, product: CartProductModel) {
  if (hasProduct(checkout, product.idProduct)) updateCartLine(checkout, product)
  else checkout.cartProducts = [...checkout.cartProducts, { ...product }]
}

function updateCartLine(checkout: CheckoutController, change: CartProductModel) {
  checkout.cartProducts = checkout.cartProducts.map(line => (line.idProduct === change.idProduct ? { ...line, ...change } : line))
}

/** Returns what the service says about the change. Its reason for a refusal becomes the `refusalMessage`. */
async function catchRefusal<R>(checkout: CheckoutController, change: Promise<R>) {
  checkout.refusalMessage = ''
  try {
    return await change
  } catch (error) {
    if (!(error instanceof Refused)) throw error
    checkout.refusalMessage = error.message
    return false
  }
}

const hasProduct = ({ cartProducts }: CheckoutController, productId: number) =>
  cartProducts.some(({ idProduct }) => idProduct === productId)

/**
 * Saves products at the service, if necessary in a new cart. Returns whether the customer's cart now has them. Calls `buildAddition`
 * again before it repeats the request, because the cart was loaded meanwhile, and may have more units than the phone knew.
 */
async function saveLines(checkout: CheckoutController, buildAddition: () => Addition) {
  let newCart: Promise<number> | undefined
  // After the first error, load the cart. Then send the products up to two more times.
  for (const tries of [1, 2]) {
    if (tries > 1) await wait(retryDelay)
    const { cartProducts } = checkout
    const addition = buildAddition()
    const result = await getSendResult(checkout, repeatAfterError(addition.sendToCart, tries))
    if (result === 'accepted') {
      for (const line of addition.lines) addOrUpdateCartLine(checkout, line)
      return true
    }
    if (result === 'refused') break
    // Request the new cart before the old one is checked. If all services fail slowly, the customer then waits only for one of them.
    if (result === 'failed') newCart ??= createCart()
    // The service may have saved the lines all the same: only its answer got lost, or a gateway has sent the error.
    const loadedLines = await loadLines(checkout)
    if (loadedLines && areSaved(addition.lines, loadedLines, cartProducts, result)) return true
    if (result === 'no answer') return false
    // If the cart can't be read, it may be lost. Otherwise it is probably good, so send the products there again.
    if (!loadedLines) break
  }
  return moveToNewCart(checkout, buildAddition(), newCart ?? createCart())
}

function createCart() {
  const newCart = CheckoutRepository.createCart()
  newCart.catch(() => undefined) // `moveToNewCart` handles the error
  return newCart
}

/**
 * Returns how the service answers:
 *
 *     'refused'      it refuses
 *     'unclear'      it says neither yes nor no, but the status is that of a success
 *     'failed'       the status is an error. A gateway also sends a 404 like that of a cart that doesn't exist
 *     'no answer'    the request or the answer got lost
 */
async function getSendResult(checkout: CheckoutController, request: Promise<boolean | undefined>) {
  try {
    const isAccepted = await catchRefusal(checkout, request)
    if (isAccepted === undefined) return 'unclear'
    return isAccepted ? 'accepted' : 'refused'
  } catch (error) {
    return error instanceof NoAnswer ? 'no answer' : 'failed'
  }
}

/** Loads the cart's lines. Returns undefined if that fails or takes too long. */
async function loadLines(checkout: CheckoutController) {
  const request = fetchCartAndRemoveSoldOut(checkout.checkoutId!).then(cart => cart ?? emptyCart)
  const cart = await Promise.race([request, wait(maxCartCheckWait)]).catch(() => undefined)
  // Keep the phone's lines if the service's cart is empty, because it may be lost. `moveToNewCart` then needs them.
  if (cart?.lines.length) setLinesAndOwner(checkout, cart)
  else refreshLinesInBackground(checkout)
  return cart?.lines
}

type Lines = CartProductModel[]

/** Returns true if the service has saved the `lines`. `linesBefore` is what the phone knew of the cart before the request. */
function areSaved(lines: Lines, loadedLines: Lines, linesBefore: Lines, result: 'unclear' | 'failed' | 'no answer') {
  const countUnits = (cartLines: Lines, { idProduct }: CartProductModel) =>
    cartLines.find(line => line.idProduct === idProduct)?.quantity ?? 0
  const areComplete = lines.every(line => countUnits(loadedLines, line) === line.quantity)
  // With the status of a success, the service may have saved fewer units, or only a part of a list, because the rest is sold out.
  const hasMoreUnits = lines.some(line => countUnits(loadedLines, line) > countUnits(linesBefore, line))
  return areComplete || (result === 'unclear' && hasMoreUnits)
}

export const addListProductsToCart = (checkout: CheckoutController, listCode: number | null, entries: ListEntry[]) =>
  prepareCartAndAdd(checkout, async checkoutId => {
    const products = entries.map(({ product }) => product)
    trackAddToCart(products)
    const sendEntries = (cartId: number) => addListEntriesToCart(cartId, listCode, entries)
    const isAdded = await saveLines(checkout, () => ({
      lines: products.map(product => mergeWithCartLine(checkout, product)),
      sendToCart: () => sendEntries(checkoutId),
      sendToEmptyCart: sendEntries,
    }))
    if (!isAdded) return false
    for (const { product, cashPrice } of entries) saveSeenPrice(product.idProduct, cashPrice)
    await reloadLines(checkout)
    return true
  })

function addListEntriesToCart(checkoutId: number, listCode: number | null, entries: ListEntry[]) {
  const codes = entries.map(({ codItem }) => codItem)
  const quantities = entries.map(({ product }) => product.quantity)
  return CheckoutRepository.addAllProductsCart(checkoutId, codes, listCode, quantities)
}

/** If the cart already has the product, returns it with the warranty and the price from there. Otherwise returns it unchanged. */
function mergeWithCartLine({ cartProducts }: CheckoutController, product: CartProductModel) {
  const cartLine = cartProducts.find(line => line.idProduct === product.idProduct)
  if (!cartLine) return product
  // Do the same as the service: it keeps the larger of the two quantities, and doesn't add them up.
  return { ...cartLine, quantity: Math.max(cartLine.quantity, product.quantity) }
}

/** Loads the cart's lines, because only the service knows which quantities it has saved. The stock may have been too small. */
async function reloadLines(checkout: CheckoutController) {
  const cart = await fetchCartAndRemoveSoldOut(checkout.checkoutId!, screenNameForService).catch(() => undefined)
  if (cart) setLinesAndOwner(checkout, cart)
  else refreshLinesInBackground(checkout)
}

/**
 * Runs `add` with the id of the current cart. If there is none, first restores the last cart or creates one. Returns whether the
 * products were added. It never throws.
 */
async function prepareCartAndAdd(checkout: CheckoutController, add: (checkoutId: number) => Promise<boolean>) {
  checkout.refusalMessage = ''
  await waitUntilCartReady(checkout)
  try {
    return await changeCartAndInvalidatePayment(checkout, async () => {
      const isAdded = await add(await ensureCart(checkout))
      if (!isAdded) return false
      syncSavedCart(checkout)
      clearShippingAndPickup(checkout)
      await removeDiscountsAndShowNotice(checkout)
      return true
    })
  } catch (error) {
    // Only a refusal has a text for the customer. After any other error, the caller shows a default text.
    if (error instanceof Refused) checkout.refusalMessage = error.message
    return false
  } finally {
    checkout.notifyListeners()
  }
}

async function waitUntilCartReady(checkout: CheckoutController) {
  // Wait for pending removals first, so that a product that is added again isn't removed.
  await checkout.pendingLineChanges
  // After a start of the app, restore the last cart first, but don't let the customer wait for long.
  if (checkout.checkoutId === null) await Promise.race([tryRestoreAndMergeCarts(checkout), wait(maxRecoveryWait)])
}

/** Saves the quantity and the warranty of `changedItem`. Returns false if the service hasn't taken them. */
export const incrementProduct = (checkout: CheckoutController, changedItem: ItensProductResumeOrderModel) =>
  changeLinesAndClearDelivery(checkout, async checkoutId => {
    const changedLine = toCartLine(changedItem)
    const isAccepted = await catchRefusal(checkout, CheckoutRepository.updateProductToCart(checkoutId, changedLine))
    const isRefused = isAccepted === false
    if (!isRefused) {
      updateCartLine(checkout, changedLine)
      await removeDiscountsAndShowNotice(checkout)
    }
    // Even if the service refuses the change, the page and analytics need the current cart.
    await reloadTotals(checkout, { isChangeSaved: !!isAccepted })
    eventCart(checkout, 'update_cart')
    // If the service says neither yes nor no, the current cart tells whether it has made the change.
    const { idProduct, quantity, idWarranty } = changedLine
    return isAccepted ?? checkout.cartProducts.some(line => isPartOf({ idProduct, quantity, idWarranty }, line))
  })

export const removeProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeLinesAndClearDelivery(checkout, async checkoutId => {
    const isAccepted = await catchRefusal(checkout, CheckoutRepository.removeProductOfCart(checkoutId, item.productId))
    trackRemoveFromCart(item) // this event also counts removals that the service refuses
    const isRefused = isAccepted === false
    if (!isRefused) {
      checkout.cartProducts = checkout.cartProducts.filter(line => line.idProduct !== item.productId)
      await removeDiscountsAndShowNotice(checkout)
    }
    // The service may refuse because the product was removed elsewhere, or say neither yes nor no. Then the current cart tells.
    await reloadTotals(checkout, { isChangeSaved: !!isAccepted })
    const isRemoved = isAccepted || !hasProduct(checkout, item.productId)
    if (isRemoved) eventCart(checkout, 'removeFromCart', item)
    const isCartEmpty = !checkout.cartProducts.length
    if (isCartEmpty) InsiderEvents.clearCart()
    return isRemoved
  })

/**
 * Loads the totals after a change. Throws if that fails, but not if the change is saved. The cart's page then shows the old totals as
 * outdated, and loads them again.
 */
async function reloadTotals(checkout: CheckoutController, { isChangeSaved }: { isChangeSaved: boolean }) {
  try {
    await reloadTotalsAfterCartChange(checkout)
  } catch (error) {
    if (!isChangeSaved) throw error
  }
}

/** Returns the id of the current cart. If there is none, restores the cart that is saved on the phone, or else creates one. */
async function ensureCart(checkout: CheckoutController) {
  // Read the `checkoutId` only after these two calls, because both may change it.
  await resetCheckoutIfOrdered(checkout)
  await restorePhoneCart(checkout)
  if (checkout.checkoutId !== null) return checkout.checkoutId
  const checkoutId = await CheckoutRepository.createCart()
  // Save the new cart's id now. If the answer about its first product gets lost, the app needs the id to load the cart.
  checkout.cart = { ...emptyCart, checkoutId }
  syncSavedCart(checkout)
  return checkoutId
}

async function tryRestoreAndMergeCarts(checkout: CheckoutController) {
  const customer = await scope.userController?.waitForCustomer()
  await restoreAndMergeCarts(checkout, customer).catch(() => undefined)
}

function changeLinesAndClearDelivery<R>(checkout: CheckoutController, change: (checkoutId: number) => Promise<R>) {
  return changeCartAndInvalidatePayment(checkout, async () => {
    await resetCheckoutIfOrdered(checkout) // this removes an ordered cart
    if (checkout.checkoutId === null) throw new Error('There is no cart yet')
    try {
      return await change(checkout.checkoutId)
    } catch (error) {
      refreshLinesInBackground(checkout) // the service may have made the change all the same
      throw error
    } finally {
      clearDeliveryExceptSimulation(checkout)
      checkout.notifyListeners()
    }
  })
}

function clearDeliveryExceptSimulation(checkout: CheckoutController) {
  // Keep `shippingSimulated`, because it describes the totals that the cart's page shows.
  checkout.shippingCalculated = false
  checkout.establishmentPickup = null
}

const trackAddToCart = (products: CartProductModel[]) =>
  analytics.logEvent('add_to_cart', { items: products.map(toAnalyticsItem) })

const trackRemoveFromCart = ({ productId: idProduct, title }: ItensProductResumeOrderModel) =>
  analytics.logEvent('remove_from_cart', { items: [toAnalyticsItem({ idProduct, title, category: '', quantity: 1 })] })

const toAnalyticsItem = ({ idProduct, title, category, quantity }: Omit<CartProductModel, 'idWarranty' | 'ppl'>) => ({
  item_id: String(idProduct),
  item_name: title,
  item_category: category,
  quantity,
  currency: 'BRL',
})
