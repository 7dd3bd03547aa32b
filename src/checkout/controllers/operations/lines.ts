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
import { removeDiscounts } from './discounts'
import { changeCart } from './removePayment'
import { clearDelivery, emptyCart } from './reset'
import { reloadCart } from './resume'
import { recoverCart, restorePhoneCart } from './savedCart'
import { replaceOrderedCart } from './sentOrder'
import { fetchCart, refreshLinesInBackground, replaceGoneCart } from './serverCart'
import { syncSavedCart } from './syncSavedCart'

/** Milliseconds that the first product waits for the cart of an earlier run, which may not exist. */
const maxRecoveryWait = 2000
/** And that a look at the cart may take after a change whose answer was lost. */
const maxCartCheckWait = 5000

type ProductToAdd = Parameters<CheckoutController['addProductToCart']>[0]

export const addProductToCart = (checkout: CheckoutController, wanted: ProductToAdd) =>
  addToCart(checkout, async checkoutId => {
    const product = typeof wanted === 'function' ? wanted(checkout.cartProducts) : wanted
    const isThere = hasProduct(checkout, product)
    const save = isThere ? CheckoutRepository.updateProductToCart : CheckoutRepository.addProductToCart
    if (!isThere) logAddToCart([product])
    if (
      !(await catchRefusal(checkout, save(checkoutId, product)).catch(error =>
        checkProductsWereAdded(checkout, [product], error),
      ))
    )
      return false

    checkout.cartProducts = hasProduct(checkout, product)
      ? checkout.cartProducts.map(line => (line.idProduct === product.idProduct ? { ...line, ...product } : line))
      : [...checkout.cartProducts, { ...product }]
    return true
  })

/** Whether the service made the change; one that refuses it may have words for the customer. */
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

/** Only the reply may be lost: the cart itself tells. */
async function checkProductsWereAdded(checkout: CheckoutController, products: CartProductModel[], error: unknown) {
  if (error instanceof CartGone) throw error
  const cart = await Promise.race([fetchCart(checkout.checkoutId!), wait(maxCartCheckWait)]).catch(() => undefined)
  if (cart) checkout.cart = cart
  else refreshLinesInBackground(checkout)
  return products.every(({ idProduct, quantity }) =>
    cart?.lines.some(line => line.idProduct === idProduct && line.quantity === quantity),
  )
}

export const addListProductsToCart = (checkout: CheckoutController, listCode: number | null, entries: ListEntry[]) =>
  addToCart(checkout, async checkoutId => {
    logAddToCart(entries.map(({ product }) => product))
    const products = entries.map(({ product }) => mergeWithCartLine(checkout, product))
    const codes = entries.map(({ codItem }) => codItem)
    const quantities = entries.map(({ product }) => product.quantity)
    const isAdded = await CheckoutRepository.addAllProductsCart(checkoutId, codes, listCode, quantities).catch(error =>
      checkProductsWereAdded(checkout, products, error),
    )
    if (!isAdded) {
      // the service of the lists also says no where the cart is gone: this question throws then
      await CheckoutRepository.getResumeOrder({ checkoutId, screen: 'favoritos' })
      return false
    }

    for (const { product, cashPrice } of entries) saveSeenPrice(product.idProduct, cashPrice)
    const others = checkout.cartProducts.filter(line => !products.some(({ idProduct }) => idProduct === line.idProduct))
    checkout.cartProducts = [...others, ...products]
    // what was there already has more units now than the list says
    const cart = await fetchCart(checkoutId, 'favoritos').catch(() => undefined)
    if (cart) checkout.cart = cart
    else refreshLinesInBackground(checkout)
    return true
  })

/** What is there already keeps its warranty, its price and the greater quantity. */
function mergeWithCartLine({ cartProducts }: CheckoutController, product: CartProductModel) {
  const there = cartProducts.find(line => line.idProduct === product.idProduct)
  return there ? { ...there, quantity: Math.max(there.quantity, product.quantity) } : product
}

/** Whether the cart has it now. Never fails. */
async function addToCart(checkout: CheckoutController, add: (checkoutId: number) => Promise<boolean>) {
  checkout.refusalMessage = ''
  // a product that is being taken out, and is bought again, is added after that
  await checkout.pendingLineChanges
  if (checkout.checkoutId === null) await Promise.race([recoverLastCart(checkout), wait(maxRecoveryWait)])
  try {
    return await changeCart(checkout, async () => {
      const checkoutId = await ensureCart(checkout)
      const isAdded = await add(checkoutId).catch(async error => {
        await replaceGoneCart(checkout, checkoutId, error)
        return add(await ensureCart(checkout))
      })
      if (isAdded) await updateAfterAdding(checkout)
      return isAdded
    })
  } catch (error) {
    if (error instanceof Refused) checkout.refusalMessage = error.message
    return false
  } finally {
    checkout.notifyListeners()
  }
}

/** Saves an item's quantity and warranty, and loads the cart anew. */
export const incrementProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeLines(checkout, async checkoutId => {
    const { productId: idProduct, quantity, warrantyId: idWarranty, hashPpl: ppl } = item
    const line = { idProduct, quantity, idWarranty, ppl }
    const isSaved = await catchRefusal(checkout, CheckoutRepository.updateProductToCart(checkoutId, line))
    if (isSaved) {
      checkout.cartProducts = checkout.cartProducts.map(line =>
        line.idProduct === idProduct ? { ...line, quantity, idWarranty, ppl } : line,
      )
      await removeDiscounts(checkout).catch(() => undefined)
    }
    await reloadCart(checkout)
    eventCart(checkout, 'update_cart')
    return isSaved
  })

export const removeProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeLines(checkout, async checkoutId => {
    const isRemoved = await catchRefusal(checkout, CheckoutRepository.removeProductOfCart(checkoutId, item.productId))
    analytics.logEvent('remove_from_cart', { items: [analyticsItem(item.productId, item.title, '', 1)] })
    if (isRemoved) {
      checkout.cartProducts = checkout.cartProducts.filter(line => line.idProduct !== item.productId)
      await removeDiscounts(checkout).catch(() => undefined)
      await reloadCart(checkout)
      eventCart(checkout, 'removeFromCart', item)
    }
    if (!checkout.cartProducts.length) InsiderEvents.clearCart()
    return isRemoved
  })

/** The first product brings the cart into being, unless the phone still has one. */
async function ensureCart(checkout: CheckoutController) {
  await replaceOrderedCart(checkout)
  await restorePhoneCart(checkout)
  if (checkout.checkoutId !== null) return checkout.checkoutId
  const checkoutId = await CheckoutRepository.createCart()
  // at once: the first product may be in it though its answer gets lost
  checkout.cart = { ...emptyCart, checkoutId }
  syncSavedCart(checkout)
  return checkoutId
}

async function recoverLastCart(checkout: CheckoutController) {
  const customer = await scope.userController?.waitForCustomer()
  await recoverCart(checkout, customer).catch(() => undefined)
}

async function updateAfterAdding(checkout: CheckoutController) {
  syncSavedCart(checkout)
  clearDelivery(checkout)
  await removeDiscounts(checkout).catch(() => undefined)
}

/** After any change the customer chooses the delivery anew. */
const changeLines = <R>(checkout: CheckoutController, change: (checkoutId: number) => Promise<R>) =>
  changeCart(checkout, async () => {
    await replaceOrderedCart(checkout)
    if (checkout.checkoutId === null) throw new Error('There is no cart yet')
    try {
      return await change(checkout.checkoutId)
    } catch (error) {
      refreshLinesInBackground(checkout)
      throw error
    } finally {
      const { shippingSimulated } = checkout
      clearDelivery(checkout)
      // the reload has tried it for the cart as it is now
      checkout.shippingSimulated = shippingSimulated
      checkout.notifyListeners()
    }
  })

const logAddToCart = (products: CartProductModel[]) =>
  analytics.logEvent('add_to_cart', {
    items: products.map(({ idProduct, title, category, quantity }) => analyticsItem(idProduct, title, category, quantity)),
  })

const analyticsItem = (id: number, title: string, category: string, quantity: number) => ({
  item_id: String(id),
  item_name: title,
  item_category: category,
  quantity,
  currency: 'BRL',
})
