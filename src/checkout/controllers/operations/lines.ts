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
import { fetchCartWithoutSoldOut, refreshLinesInBackground, replaceCartIfGone } from './serverCart'
import { syncSavedCart } from './syncSavedCart'

/** How long the first product waits for the last cart to be restored, in milliseconds. */
const maxRecoveryWait = 2000
/** How long the app waits for the service's cart, to check whether products were added, in milliseconds. */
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
function saveProduct(checkout: CheckoutController, checkoutId: number, product: CartProductModel) {
  const send = hasProduct(checkout, product) ? CheckoutRepository.updateProductToCart : CheckoutRepository.addProductToCart
  return confirmProductsAdded(checkout, [product], catchRefusal(checkout, send(checkoutId, product)))
}

function setCartLine(checkout: CheckoutController, product: CartProductModel) {
  if (hasProduct(checkout, product)) updateCartLine(checkout, product)
  else checkout.cartProducts = [...checkout.cartProducts, { ...product }]
}

function updateCartLine(checkout: CheckoutController, change: Pick<CartProductModel, 'idProduct'> & Partial<CartProductModel>) {
  checkout.cartProducts = checkout.cartProducts.map(line => (line.idProduct === change.idProduct ? { ...line, ...change } : line))
}

/** Returns whether the service has made the change. Its reason for a refusal becomes the `refusalMessage`. */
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

/** Returns whether the products were added. If the service's answer gets lost, looks for the products in its cart. */
async function confirmProductsAdded(checkout: CheckoutController, products: CartProductModel[], answer: Promise<boolean>) {
  const isAdded = await answer.catch(error => {
    // `addAndReplaceGoneCart` then adds the products to a new cart.
    if (error instanceof CartGone) throw error
    return undefined
  })
  const isAnswerLost = isAdded === undefined
  return isAnswerLost ? loadCartAndFindProducts(checkout, products) : isAdded
}

async function loadCartAndFindProducts(checkout: CheckoutController, products: CartProductModel[]) {
  const cart = await Promise.race([fetchCartWithoutSoldOut(checkout.checkoutId!), wait(maxCartCheckWait)]).catch(() => undefined)
  if (!cart) {
    refreshLinesInBackground(checkout)
    return false
  }
  checkout.cart = cart
  return products.every(({ idProduct, quantity }) =>
    cart.lines.some(line => line.idProduct === idProduct && line.quantity === quantity),
  )
}

export const addListProductsToCart = (checkout: CheckoutController, listCode: number | null, entries: ListEntry[]) =>
  ensureCartAndAdd(checkout, async checkoutId => {
    const products = entries.map(({ product }) => product)
    trackAddToCart(products)
    const newLines = products.map(product => mergeWithCartLine(checkout, product))
    const isAdded = await confirmProductsAdded(checkout, newLines, sendEntries(checkoutId, listCode, entries))
    if (!isAdded) {
      await throwIfCartGone(checkoutId)
      return false
    }
    for (const { product, cashPrice } of entries) saveSeenPrice(product.idProduct, cashPrice)
    await setLinesAndLoadQuantities(checkout, checkoutId, newLines)
    return true
  })

function sendEntries(checkoutId: number, listCode: number | null, entries: ListEntry[]) {
  const codes = entries.map(({ codItem }) => codItem)
  const quantities = entries.map(({ product }) => product.quantity)
  return CheckoutRepository.addAllProductsCart(checkoutId, codes, listCode, quantities)
}

/** If the cart is gone, the service refuses to add a list, but doesn't say why. This request then throws `CartGone`. */
const throwIfCartGone = (checkoutId: number) => CheckoutRepository.getResumeOrder({ checkoutId, screen: 'favoritos' })

/** If the cart already has the product, its line keeps the warranty, the price and the greater quantity. */
function mergeWithCartLine({ cartProducts }: CheckoutController, product: CartProductModel) {
  const cartLine = cartProducts.find(line => line.idProduct === product.idProduct)
  if (!cartLine) return product
  return { ...cartLine, quantity: Math.max(cartLine.quantity, product.quantity) }
}

async function setLinesAndLoadQuantities(checkout: CheckoutController, checkoutId: number, newLines: CartProductModel[]) {
  const otherLines = checkout.cartProducts.filter(line => !newLines.some(({ idProduct }) => idProduct === line.idProduct))
  checkout.cartProducts = [...otherLines, ...newLines]
  // If a product was already in the cart, only the service knows how many units it has now.
  const cart = await fetchCartWithoutSoldOut(checkoutId, 'favoritos').catch(() => undefined)
  if (cart) checkout.cart = cart
  else refreshLinesInBackground(checkout)
}

/** Runs `add` for the current cart, or for a new cart. Returns whether the products were added, and never throws. */
async function ensureCartAndAdd(checkout: CheckoutController, add: (checkoutId: number) => Promise<boolean>) {
  checkout.refusalMessage = ''
  // Wait for pending removals first, so that a product that is added again isn't removed.
  await checkout.pendingLineChanges
  if (checkout.checkoutId === null) await Promise.race([restoreLastCart(checkout), wait(maxRecoveryWait)])
  try {
    return await changeCartAndInvalidatePayment(checkout, async () => {
      const isAdded = await addAndReplaceGoneCart(checkout, add)
      if (isAdded) await updateCheckoutAfterAdding(checkout)
      return isAdded
    })
  } catch (error) {
    if (error instanceof Refused) checkout.refusalMessage = error.message
    return false
  } finally {
    checkout.notifyListeners()
  }
}

async function updateCheckoutAfterAdding(checkout: CheckoutController) {
  syncSavedCart(checkout)
  clearDelivery(checkout)
  await removeDiscountsAndShowNotice(checkout)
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

/** Saves a new quantity or warranty. Returns false if the service refuses it. */
export const incrementProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeLinesAndClearDelivery(checkout, async checkoutId => {
    const changedLine = { idProduct: item.productId, quantity: item.quantity, idWarranty: item.warrantyId, ppl: item.hashPpl }
    const isSaved = await catchRefusal(checkout, CheckoutRepository.updateProductToCart(checkoutId, changedLine))
    if (isSaved) {
      updateCartLine(checkout, changedLine)
      await removeDiscountsAndShowNotice(checkout)
    }
    await reloadCart(checkout)
    eventCart(checkout, 'update_cart')
    return isSaved
  })

export const removeProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeLinesAndClearDelivery(checkout, async checkoutId => {
    const isRemoved = await catchRefusal(checkout, CheckoutRepository.removeProductOfCart(checkoutId, item.productId))
    // Analytics also counts removals that the service refuses.
    trackRemoveFromCart(item)
    if (isRemoved) {
      checkout.cartProducts = checkout.cartProducts.filter(line => line.idProduct !== item.productId)
      await removeDiscountsAndShowNotice(checkout)
      await reloadCart(checkout)
      eventCart(checkout, 'removeFromCart', item)
    }
    if (!checkout.cartProducts.length) InsiderEvents.clearCart()
    return isRemoved
  })

/** Returns the number of the current cart, of the cart that is saved on the phone, or of a new cart. */
async function ensureCart(checkout: CheckoutController) {
  await replaceCartIfOrdered(checkout)
  await restorePhoneCart(checkout)
  if (checkout.checkoutId !== null) return checkout.checkoutId
  const checkoutId = await CheckoutRepository.createCart()
  // Save the new cart before adding to it. If the answer about the first product gets lost, the product may still be in the cart.
  checkout.cart = { ...emptyCart, checkoutId }
  syncSavedCart(checkout)
  return checkoutId
}

async function restoreLastCart(checkout: CheckoutController) {
  const customer = await scope.userController?.waitForCustomer()
  await restoreAndMergeCart(checkout, customer).catch(() => undefined)
}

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
      // `shippingSimulated` stays, because the simulated freight was calculated again after the change.
      checkout.shippingCalculated = false
      checkout.establishmentPickup = null
      checkout.notifyListeners()
    }
  })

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
