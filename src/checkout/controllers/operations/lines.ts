import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { CartGone } from '#/checkout/repository/throwIfRefused'
import type { CartProductModel, ListEntry } from '#/core/models/CartProductModel'
import { Refused } from '#/core/repository/http'
import { analytics } from '#/platform/analytics'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { saveSeenPrice } from '../cart/seenPrices'
import { eventCart } from '../eventCart'
import { removeDiscountsAndShowNotice } from './discounts'
import { changeCartAndInvalidatePayment } from './removePayment'
import { clearDelivery, emptyCart } from './reset'
import { reloadCart } from './resume'
import { restoreAndMergeCart, restorePhoneCart } from './savedCart'
import { replaceCartIfOrdered } from './sentOrder'
import { fetchCart, refreshLinesInBackground, replaceCartIfGone } from './serverCart'
import { syncSavedCart } from './syncSavedCart'

/** How long the first product waits until the cart from the last run of the app is restored, in milliseconds. */
const maxRecoveryWait = 2000
/** How long the app waits for the cart's products after a change whose answer was lost, in milliseconds. */
const maxCartCheckWait = 5000

type ProductToAdd = Parameters<CheckoutController['addProductToCart']>[0]

export const addOrUpdateProduct = (checkout: CheckoutController, productToAdd: ProductToAdd) =>
  ensureCartAndAdd(checkout, async checkoutId => {
    const product = typeof productToAdd === 'function' ? productToAdd(checkout.cartProducts) : productToAdd
    if (!hasProduct(checkout, product)) trackAddToCart([product])
    const isSaved = await saveProduct(checkout, checkoutId, product)
    if (isSaved) setCartLine(checkout, product)
    return isSaved
  })

/** Returns whether the service's cart now has the product in this quantity. */
async function saveProduct(checkout: CheckoutController, checkoutId: number, product: CartProductModel) {
  const send = hasProduct(checkout, product) ? CheckoutRepository.updateProductToCart : CheckoutRepository.addProductToCart
  try {
    return await catchRefusal(checkout, send(checkoutId, product))
  } catch (error) {
    // Perhaps the service has saved the product, and only its answer got lost.
    return reloadCartAndCheckProducts(checkout, [product], error)
  }
}

function setCartLine(checkout: CheckoutController, product: CartProductModel) {
  if (hasProduct(checkout, product)) updateCartLine(checkout, product)
  else checkout.cartProducts = [...checkout.cartProducts, { ...product }]
}

/** Changes the line of a product. The fields that `change` lacks stay. */
function updateCartLine(checkout: CheckoutController, change: Pick<CartProductModel, 'idProduct'> & Partial<CartProductModel>) {
  checkout.cartProducts = checkout.cartProducts.map(line => (line.idProduct === change.idProduct ? { ...line, ...change } : line))
}

/** Returns whether the service has made the change. If it gives a reason for a refusal, that becomes the `refusalMessage`. */
async function catchRefusal(checkout: CheckoutController, change: Promise<boolean>) {
  checkout.refusalMessage = ''
  try {
    return await change
  } catch (error) {
    if (!(error instanceof Refused)) throw error
    checkout.refusalMessage = error.message
    return false
  }
}

const hasProduct = ({ cartProducts }: CheckoutController, { idProduct }: CartProductModel) =>
  cartProducts.some(line => line.idProduct === idProduct)

/**
 * After a failed request, loads the cart: perhaps the service has added the products, and only its answer got lost. Returns whether
 * the cart has them.
 */
async function reloadCartAndCheckProducts(checkout: CheckoutController, products: CartProductModel[], error: unknown) {
  // Without a cart there is nothing to load. The caller then adds the products to a new one.
  if (error instanceof CartGone) throw error
  const cart = await Promise.race([fetchCart(checkout.checkoutId!), wait(maxCartCheckWait)]).catch(() => undefined)
  if (cart) checkout.cart = cart
  else refreshLinesInBackground(checkout)
  const isInCart = ({ idProduct, quantity }: CartProductModel) =>
    !!cart?.lines.some(line => line.idProduct === idProduct && line.quantity === quantity)
  return products.every(isInCart)
}

export const addListProductsToCart = (checkout: CheckoutController, listCode: number | null, entries: ListEntry[]) =>
  ensureCartAndAdd(checkout, async checkoutId => {
    trackAddToCart(entries.map(({ product }) => product))
    const products = entries.map(({ product }) => mergeWithCartLine(checkout, product))
    const isAdded = await sendEntries(checkoutId, listCode, entries).catch(error =>
      reloadCartAndCheckProducts(checkout, products, error),
    )
    if (!isAdded) {
      // The service also refuses if the cart doesn't exist any more. This request then throws, and `ensureCartAndAdd` creates a new cart.
      await CheckoutRepository.getResumeOrder({ checkoutId, screen: 'favoritos' })
      return false
    }
    for (const { product, cashPrice } of entries) saveSeenPrice(product.idProduct, cashPrice)
    await setLinesAndLoadQuantities(checkout, checkoutId, products)
    return true
  })

function sendEntries(checkoutId: number, listCode: number | null, entries: ListEntry[]) {
  const codes = entries.map(({ codItem }) => codItem)
  const quantities = entries.map(({ product }) => product.quantity)
  return CheckoutRepository.addAllProductsCart(checkoutId, codes, listCode, quantities)
}

/** Returns the line that the cart will have. A product that is already there keeps its warranty, its price and the greater quantity. */
function mergeWithCartLine({ cartProducts }: CheckoutController, product: CartProductModel) {
  const cartLine = cartProducts.find(line => line.idProduct === product.idProduct)
  if (!cartLine) return product
  return { ...cartLine, quantity: Math.max(cartLine.quantity, product.quantity) }
}

async function setLinesAndLoadQuantities(checkout: CheckoutController, checkoutId: number, products: CartProductModel[]) {
  const otherLines = checkout.cartProducts.filter(line => !products.some(({ idProduct }) => idProduct === line.idProduct))
  checkout.cartProducts = [...otherLines, ...products]
  // Products that were in the cart before may have more units now than the list says. Only the service knows how many.
  const cart = await fetchCart(checkoutId, 'favoritos').catch(() => undefined)
  if (cart) checkout.cart = cart
  else refreshLinesInBackground(checkout)
}

/**
 * Runs `add` for the cart, and creates one if there is none. If the service doesn't have the cart any more, runs it again for a new
 * one. Returns whether the products were added. It never throws.
 */
async function ensureCartAndAdd(checkout: CheckoutController, add: (checkoutId: number) => Promise<boolean>) {
  checkout.refusalMessage = ''
  // Wait for pending removals first, so that a product that is added again isn't removed.
  await checkout.pendingLineChanges
  if (checkout.checkoutId === null) await Promise.race([restoreLastCart(checkout), wait(maxRecoveryWait)])
  try {
    return await changeCartAndInvalidatePayment(checkout, async () => {
      const isAdded = await addAndReplaceGoneCart(checkout, add)
      if (isAdded) await syncCartAndResetChoices(checkout)
      return isAdded
    })
  } catch (error) {
    if (error instanceof Refused) checkout.refusalMessage = error.message
    return false
  } finally {
    checkout.notifyListeners()
  }
}

async function addAndReplaceGoneCart(checkout: CheckoutController, add: (checkoutId: number) => Promise<boolean>) {
  const checkoutId = await ensureCart(checkout)
  try {
    return await add(checkoutId)
  } catch (error) {
    // If the cart isn't gone, this throws the error again.
    await replaceCartIfGone(checkout, checkoutId, error)
    const newCheckoutId = await ensureCart(checkout)
    return add(newCheckoutId)
  }
}

/** Saves the new quantity and warranty of a product in the cart, and loads the totals. Returns false if the service refuses. */
export const incrementProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeLinesAndClearDelivery(checkout, async checkoutId => {
    const { productId: idProduct, quantity, warrantyId: idWarranty, hashPpl: ppl } = item
    const changedLine = { idProduct, quantity, idWarranty, ppl }
    const isSaved = await catchRefusal(checkout, CheckoutRepository.updateProductToCart(checkoutId, changedLine))
    if (isSaved) {
      updateCartLine(checkout, changedLine)
      await removeDiscountsAndShowNotice(checkout).catch(() => undefined)
    }
    await reloadCart(checkout)
    eventCart(checkout, 'update_cart')
    return isSaved
  })

export const removeProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeLinesAndClearDelivery(checkout, async checkoutId => {
    const isRemoved = await catchRefusal(checkout, CheckoutRepository.removeProductOfCart(checkoutId, item.productId))
    trackRemoveFromCart(item)
    if (isRemoved) {
      checkout.cartProducts = checkout.cartProducts.filter(line => line.idProduct !== item.productId)
      await removeDiscountsAndShowNotice(checkout).catch(() => undefined)
      await reloadCart(checkout)
      eventCart(checkout, 'removeFromCart', item)
    }
    if (!checkout.cartProducts.length) InsiderEvents.clearCart()
    return isRemoved
  })

/** Returns the number of the current cart, or of the one that is saved on the phone. If there is neither, creates a cart. */
async function ensureCart(checkout: CheckoutController) {
  await replaceCartIfOrdered(checkout)
  await restorePhoneCart(checkout)
  if (checkout.checkoutId !== null) return checkout.checkoutId
  const checkoutId = await CheckoutRepository.createCart()
  // Save the new cart before its first product is added: even if the answer about that gets lost, the product may be in it.
  checkout.cart = { ...emptyCart, checkoutId }
  syncSavedCart(checkout)
  return checkoutId
}

async function restoreLastCart(checkout: CheckoutController) {
  const customer = await scope.userController?.waitForCustomer()
  await restoreAndMergeCart(checkout, customer).catch(() => undefined)
}

async function syncCartAndResetChoices(checkout: CheckoutController) {
  syncSavedCart(checkout)
  clearDelivery(checkout)
  await removeDiscountsAndShowNotice(checkout).catch(() => undefined)
}

/** Runs a change of lines that are already in the cart. Afterwards the customer has to choose the delivery again. */
const changeLinesAndClearDelivery = <R>(checkout: CheckoutController, change: (checkoutId: number) => Promise<R>) =>
  changeCartAndInvalidatePayment(checkout, async () => {
    await replaceCartIfOrdered(checkout)
    if (checkout.checkoutId === null) throw new Error('There is no cart yet')
    try {
      return await change(checkout.checkoutId)
    } catch (error) {
      refreshLinesInBackground(checkout)
      throw error
    } finally {
      const { shippingSimulated } = checkout
      clearDelivery(checkout)
      // A simulated freight stays, because it was calculated again after the change.
      checkout.shippingSimulated = shippingSimulated
      checkout.notifyListeners()
    }
  })

const trackAddToCart = (products: CartProductModel[]) =>
  analytics.logEvent('add_to_cart', { items: products.map(toAnalyticsItem) })

/** This event always tells one unit and no category, whatever the customer has removed. */
const trackRemoveFromCart = ({ productId: idProduct, title }: ItensProductResumeOrderModel) =>
  analytics.logEvent('remove_from_cart', { items: [toAnalyticsItem({ idProduct, title, category: '', quantity: 1 })] })

const toAnalyticsItem = ({ idProduct, title, category, quantity }: Omit<CartProductModel, 'idWarranty' | 'ppl'>) => ({
  item_id: String(idProduct),
  item_name: title,
  item_category: category,
  quantity,
  currency: 'BRL',
})
