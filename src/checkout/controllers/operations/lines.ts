import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import { CartGone } from '#/checkout/repository/unlessRefused'
import type { CartProductModel, ListEntry } from '#/core/models/CartProductModel'
import { Refused } from '#/core/repository/http'
import { analytics } from '#/platform/analytics'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { wait } from '#/platform/wait'
import type { CheckoutController } from '../CheckoutController'
import { noteSeenPrice } from '../cart/seenPrices'
import { eventCart } from '../eventCart'
import { withoutDiscount } from './discounts'
import { inChange } from './heldPayment'
import { forgetDelivery, noCart } from './reset'
import { reloadCart } from './resume'
import { joinPhone, recoverCart } from './savedCart'
import { keepRecord } from './savedCartRecord'
import { leaveOrderedCart } from './sentOrder'
import { learnLines, readCart, replaceGoneCart } from './serverCart'

/** Milliseconds that the first product waits for the cart of an earlier run, which may not exist. */
const patience = 2000
/** And that a look at the cart may take after a change whose answer was lost. */
const lookPatience = 5000

type Wanted = Parameters<CheckoutController['addProductToCart']>[0]

export const addProductToCart = (checkout: CheckoutController, wanted: Wanted) =>
  addToCart(checkout, async checkoutId => {
    const product = typeof wanted === 'function' ? wanted(checkout.cartProducts) : wanted
    const isThere = holds(checkout, product)
    const save = isThere ? CheckoutRepository.updateProductToCart : CheckoutRepository.addProductToCart
    if (!isThere) logAddToCart([product])
    if (!(await isTaken(checkout, save(checkoutId, product)).catch(error => areInCart(checkout, [product], error)))) return false

    checkout.cartProducts = holds(checkout, product)
      ? checkout.cartProducts.map(line => (line.idProduct === product.idProduct ? { ...line, ...product } : line))
      : [...checkout.cartProducts, { ...product }]
    return true
  })

/** Whether the service made the change; one that refuses it may have words for the customer. */
async function isTaken(checkout: CheckoutController, change: Promise<boolean>) {
  checkout.refusal = ''
  try {
    return await change
  } catch (error) {
    if (!(error instanceof Refused)) throw error
    checkout.refusal = error.message
    return false
  }
}

const holds = ({ cartProducts }: CheckoutController, { idProduct }: CartProductModel) =>
  cartProducts.some(line => line.idProduct === idProduct)

/** Only the reply may be lost: the cart itself tells. */
async function areInCart(checkout: CheckoutController, products: CartProductModel[], error: unknown) {
  if (error instanceof CartGone) throw error
  const cart = await Promise.race([readCart(checkout.checkoutId!), wait(lookPatience)]).catch(() => undefined)
  if (cart) checkout.cart = cart
  else learnLines(checkout)
  return products.every(({ idProduct, quantity }) =>
    cart?.lines.some(line => line.idProduct === idProduct && line.quantity === quantity),
  )
}

export const addListProductsToCart = (checkout: CheckoutController, listCode: number | null, entries: ListEntry[]) =>
  addToCart(checkout, async checkoutId => {
    logAddToCart(entries.map(({ product }) => product))
    const products = entries.map(({ product }) => joined(checkout, product))
    const codes = entries.map(({ codItem }) => codItem)
    const quantities = entries.map(({ product }) => product.quantity)
    const isAdded = await CheckoutRepository.addAllProductsCart(checkoutId, codes, listCode, quantities).catch(error =>
      areInCart(checkout, products, error),
    )
    if (!isAdded) {
      // the service of the lists also says no where the cart is gone: this question throws then
      await CheckoutRepository.getResumeOrder({ checkoutId, screen: 'favoritos' })
      return false
    }

    for (const { product, cashPrice } of entries) noteSeenPrice(product.idProduct, cashPrice)
    const others = checkout.cartProducts.filter(line => !products.some(({ idProduct }) => idProduct === line.idProduct))
    checkout.cartProducts = [...others, ...products]
    // what was there already has more units now than the list says
    const cart = await readCart(checkoutId, 'favoritos').catch(() => undefined)
    if (cart) checkout.cart = cart
    else learnLines(checkout)
    return true
  })

/** What is there already keeps its warranty, its price and the greater quantity. */
function joined({ cartProducts }: CheckoutController, product: CartProductModel) {
  const there = cartProducts.find(line => line.idProduct === product.idProduct)
  return there ? { ...there, quantity: Math.max(there.quantity, product.quantity) } : product
}

/** Whether the cart has it now. Never fails. */
async function addToCart(checkout: CheckoutController, add: (checkoutId: number) => Promise<boolean>) {
  checkout.refusal = ''
  // a product that is being taken out, and is bought again, is added after that
  await checkout.settling
  if (checkout.checkoutId === null) await Promise.race([findLastCart(checkout), wait(patience)])
  try {
    return await inChange(checkout, async () => {
      const checkoutId = await openCart(checkout)
      const isAdded = await add(checkoutId).catch(async error => {
        await replaceGoneCart(checkout, checkoutId, error)
        return add(await openCart(checkout))
      })
      if (isAdded) await afterAdding(checkout)
      return isAdded
    })
  } catch (error) {
    if (error instanceof Refused) checkout.refusal = error.message
    return false
  } finally {
    checkout.notifyListeners()
  }
}

/** Saves an item's quantity and warranty, and loads the cart anew. */
export const incrementProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeCart(checkout, async checkoutId => {
    const { productId: idProduct, quantity, warrantyId: idWarranty, hashPpl: ppl } = item
    const line = { idProduct, quantity, idWarranty, ppl }
    const isSaved = await isTaken(checkout, CheckoutRepository.updateProductToCart(checkoutId, line))
    if (isSaved) {
      checkout.cartProducts = checkout.cartProducts.map(line =>
        line.idProduct === idProduct ? { ...line, quantity, idWarranty, ppl } : line,
      )
      await withoutDiscount(checkout).catch(() => undefined)
    }
    await reloadCart(checkout)
    eventCart(checkout, 'update_cart')
    return isSaved
  })

export const removeProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeCart(checkout, async checkoutId => {
    const isRemoved = await isTaken(checkout, CheckoutRepository.removeProductOfCart(checkoutId, item.productId))
    analytics.logEvent('remove_from_cart', { items: [analyticsItem(item.productId, item.title, '', 1)] })
    if (isRemoved) {
      checkout.cartProducts = checkout.cartProducts.filter(line => line.idProduct !== item.productId)
      await withoutDiscount(checkout).catch(() => undefined)
      await reloadCart(checkout)
      eventCart(checkout, 'removeFromCart', item)
    }
    if (!checkout.cartProducts.length) InsiderEvents.clearCart()
    return isRemoved
  })

/** The first product brings the cart into being, unless the phone still has one. */
async function openCart(checkout: CheckoutController) {
  await leaveOrderedCart(checkout)
  await joinPhone(checkout)
  if (checkout.checkoutId !== null) return checkout.checkoutId
  const checkoutId = await CheckoutRepository.createCart()
  // at once: the first product may be in it though its answer gets lost
  checkout.cart = { ...noCart, checkoutId }
  keepRecord(checkout)
  return checkoutId
}

async function findLastCart(checkout: CheckoutController) {
  const customer = await scope.userController?.whenKnown()
  await recoverCart(checkout, customer).catch(() => undefined)
}

async function afterAdding(checkout: CheckoutController) {
  keepRecord(checkout)
  forgetDelivery(checkout)
  await withoutDiscount(checkout).catch(() => undefined)
}

/** After any change the customer chooses the delivery anew. */
const changeCart = <R>(checkout: CheckoutController, change: (checkoutId: number) => Promise<R>) =>
  inChange(checkout, async () => {
    await leaveOrderedCart(checkout)
    if (checkout.checkoutId === null) throw new Error('There is no cart yet')
    try {
      return await change(checkout.checkoutId)
    } catch (error) {
      learnLines(checkout)
      throw error
    } finally {
      const { shippingSimulated } = checkout
      forgetDelivery(checkout)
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
