import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import * as CheckoutRepository from '#/checkout/repository/CheckoutRepository'
import type { CartProductModel } from '#/core/models/CartProductModel'
import { analytics } from '#/platform/analytics'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { CheckoutController } from '../CheckoutController'
import { eventCart } from '../eventCart'
import { removePointsAndCoupon } from './discounts'
import { linesInDeliveries } from './linesInDeliveries'
import { reloadCart } from './resume'
import { recoverCart } from './savedCart'
import { saveCartToRecover, updateCartToRecover } from './savedCartRecord'
import { leaveOrderedCart } from './sentOrder'

/** Puts the product into the cart. One that is there already gets the given quantity. */
export const addProductToCart = (checkout: CheckoutController, product: CartProductModel) =>
  checkout
    .inTurn(async () => {
      const checkoutId = await openCart(checkout)
      if (checkoutId === null) return false
      const isThere = holds(checkout, product)
      if (!isThere) logAddToCart([product])
      const isSaved = isThere
        ? await CheckoutRepository.updateProductToCart(checkoutId, product)
        : await CheckoutRepository.addProductToCart(checkoutId, product)
      if (!isSaved) return false

      // a look at the cart may have brought the line meanwhile
      checkout.cartProducts = holds(checkout, product)
        ? checkout.cartProducts.map(line => (line.idProduct === product.idProduct ? { ...line, ...product } : line))
        : [...checkout.cartProducts, { ...product }]
      await afterAdding(checkout)
      return true
    })
    .catch(() => false)
    .finally(() => checkout.notifyListeners())

const holds = ({ cartProducts }: CheckoutController, { idProduct }: CartProductModel) =>
  cartProducts.some(line => line.idProduct === idProduct)

export const addListProductsToCart = (checkout: CheckoutController, listCode: number | null, products: CartProductModel[]) =>
  checkout
    .inTurn(async () => {
      const checkoutId = await openCart(checkout)
      if (checkoutId === null) return false
      logAddToCart(products)
      const codes = products.map(product => product.idProduct)
      const quantities = products.map(product => product.quantity)
      if (!(await CheckoutRepository.addAllProductsCart(checkoutId, codes, listCode, quantities))) return false

      const held = await CheckoutRepository.getCartDeliveries(checkoutId, 'favoritos')
        .then(deliveries => linesInDeliveries(checkoutId, deliveries))
        .catch(() => [])
      const others = checkout.cartProducts.filter(line => !codes.includes(line.idProduct))
      checkout.cartProducts = held.length ? held : [...others, ...products]
      await afterAdding(checkout)
      return true
    })
    .catch(() => false)
    .finally(() => checkout.notifyListeners())

/** Saves an item's quantity and warranty, and loads the cart anew. */
export const incrementProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeCart(checkout, async checkoutId => {
    const { productId: idProduct, quantity, warrantyId: idWarranty, hashPpl: ppl } = item
    const isSaved = await CheckoutRepository.updateProductToCart(checkoutId, { idProduct, quantity, idWarranty, ppl })
    if (isSaved) {
      checkout.cartProducts = checkout.cartProducts.map(line =>
        line.idProduct === idProduct ? { ...line, quantity, idWarranty, ppl } : line,
      )
      await removePointsAndCoupon(checkout).catch(() => undefined)
    }
    await reloadCart(checkout)
    eventCart(checkout, 'update_cart')
    return isSaved
  })

export const removeProduct = (checkout: CheckoutController, item: ItensProductResumeOrderModel) =>
  changeCart(checkout, async checkoutId => {
    const isRemoved = await CheckoutRepository.removeProductOfCart(checkoutId, item.productId)
    analytics.logEvent('remove_from_cart', { items: [analyticsItem(item.productId, item.title, '', 1)] })
    if (isRemoved) {
      checkout.cartProducts = checkout.cartProducts.filter(line => line.idProduct !== item.productId)
      await removePointsAndCoupon(checkout).catch(() => undefined)
      await reloadCart(checkout)
      eventCart(checkout, 'removeFromCart', item)
    }
    if (!checkout.cartProducts.length) InsiderEvents.clearCart()
    return isRemoved
  })

/** The first product brings the cart into being. */
async function openCart(checkout: CheckoutController) {
  await leaveOrderedCart(checkout)
  if (checkout.checkoutId === null) await joinLastCart(checkout)
  if (checkout.checkoutId === null) {
    checkout.checkoutId = await CheckoutRepository.createCart()
    // at once: the first product may be in it though its answer gets lost
    saveCartToRecover(checkout)
  }
  return checkout.checkoutId
}

/** A quick tap after the start comes before the cart of the last run is back: the product belongs into that one. */
async function joinLastCart(checkout: CheckoutController) {
  if (checkout.isLastCartKnown) return
  const customer = await scope.userController?.whenKnown()
  await recoverCart(checkout, Data.deviceToken, customer).catch(error => {
    // a new cart would take the place of one that may still be wanted
    if (checkout.isConfirmingOrder) throw error
  })
}

async function afterAdding(checkout: CheckoutController) {
  updateCartToRecover(checkout)
  checkout.shippingCalculated = false
  checkout.shippingSimulated = false
  checkout.pickupSelected = false
  checkout.alternativeOption = false
  checkout.shippingValue = 0
  await removePointsAndCoupon(checkout).catch(() => undefined)
}

/** After any change the customer chooses the delivery anew. */
const changeCart = <R>(checkout: CheckoutController, change: (checkoutId: number) => Promise<R>) =>
  checkout.inTurn(async () => {
    await leaveOrderedCart(checkout)
    if (checkout.checkoutId === null) throw new Error('There is no cart yet')
    try {
      return await change(checkout.checkoutId)
    } finally {
      checkout.shippingCalculated = false
      checkout.deliveryOptionSelected = false
      checkout.pickupSelected = false
      checkout.alternativeOption = false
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
