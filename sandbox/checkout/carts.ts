import { type CatalogueProduct, findProduct } from '../catalogue'
import { getOffer } from '../product/offers'
import type { Delivery } from './deliveries'
import type { Payment } from './payments'

/** A product in a cart. If the shop changes a price, the old one stays here until `putLine` or `updatePrices` runs. */
export interface CartLine {
  product: CatalogueProduct
  quantity: number
  warrantyId: number | null
  /** The code of an exclusive price, if the product was added with one. */
  priceCode: string | null
  cashPrice: number
  price: number
}

export interface Cart {
  id: number
  /** The customer or company that buys. Null until the app assigns the cart to somebody. */
  customer: number | null
  lines: CartLine[]
  couponCode: string | null
  usesPoints: boolean
  payment: Payment | null
  /** The delivery that the app chose in its latest request for the totals. */
  delivery: { zipCode: string; value: number; storeId: number | null; isExpress: boolean; deliveries?: Delivery[] }
  /** A store that no longer has all products: the order can't be picked up there any more. */
  lostStoreId?: number
}

const carts = new Map<number, Cart>()
let lastId = 740_000

export const findCart = (id: unknown) => carts.get(Number(id))

export function createCart(customer: number | null = null) {
  const cart: Cart = {
    id: ++lastId,
    customer,
    lines: [],
    couponCode: null,
    usesPoints: false,
    payment: null,
    delivery: { zipCode: '', value: 0, storeId: null, isExpress: false },
  }
  carts.set(cart.id, cart)
  return cart
}

/** Returns how many units a customer may buy now. A lower limit can hold for units at an exclusive price. */
export function getPurchaseLimit({ product, priceCode }: Pick<CartLine, 'product' | 'priceCode'>) {
  if (product.availability !== 'sale') return 0
  const isExclusive = priceCode && getOffer(product, 1, priceCode).isExclusive
  return isExclusive ? product.exclusivePrice!.purchaseLimit : Math.min(product.stock, product.saleLimit)
}

/**
 * Adds a product to the cart. If it is there already, it gets the new quantity, warranty and prices. Returns false if the
 * shop can't sell it like this.
 */
export function putLine(cart: Cart, code: number, quantity: number, warrantyId: number | null, priceCode: string | null) {
  const product = findProduct(code)
  if (!product) return false
  const isQuantityValid = Number.isInteger(quantity) && quantity >= 1 && quantity <= getPurchaseLimit({ product, priceCode })
  const isWarrantyValid = !warrantyId || product.warranties.some(({ id }) => id === warrantyId)
  if (!isQuantityValid || !isWarrantyValid) return false

  const { cashPrice, price } = getOffer(product, quantity, priceCode ?? undefined)
  const line = { product, quantity, warrantyId, priceCode, cashPrice, price }
  const index = cart.lines.findIndex(each => each.product.code === code)
  if (index < 0) cart.lines.push(line)
  else cart.lines[index] = line
  cart.payment = null
  return true
}

export function removeLine(cart: Cart, code: number) {
  cart.lines = cart.lines.filter(({ product }) => product.code !== code)
  cart.payment = null
}

/** Replaces the prices in the cart by the shop's current ones. */
export function updatePrices(cart: Cart) {
  for (const line of cart.lines) {
    const { cashPrice, price } = getOffer(line.product, line.quantity, line.priceCode ?? undefined)
    Object.assign(line, { cashPrice, price })
  }
}
