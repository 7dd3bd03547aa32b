import { type CatalogueProduct, findProduct } from '../catalogue'
import { getOffer } from '../product/offers'
import type { Delivery } from './deliveries'
import type { Payment } from './payments'

/** A product in a cart, at the prices that held when it was put there. */
export interface CartLine {
  product: CatalogueProduct
  quantity: number
  warrantyId: number | null
  /** Code of an exclusive price. */
  priceCode: string | null
  cashPrice: number
  price: number
}

export interface Cart {
  id: number
  /** Bound at the delivery step. */
  customer: number | null
  lines: CartLine[]
  couponCode: string | null
  usesPoints: boolean
  payment: Payment | null
  /** What the customer chose at the delivery step, as the last resume had it. */
  delivery: { zipCode: string; value: number; storeId: number | null; isExpress: boolean; deliveries?: Delivery[] }
  /** A store that ran out of a product while the customer was paying. */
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

/** Most units that one customer may buy now. */
export function getPurchaseLimit({ product, priceCode }: Pick<CartLine, 'product' | 'priceCode'>) {
  if (product.availability !== 'sale') return 0
  const isExclusive = priceCode && getOffer(product, 1, priceCode).isExclusive
  return isExclusive ? product.exclusivePrice!.purchaseLimit : Math.min(product.stock, product.saleLimit)
}

/** Whether the cart took the line; a product that is there already gets the new quantity. */
export function putLine(cart: Cart, code: number, quantity: number, warrantyId: number | null, priceCode: string | null) {
  const product = findProduct(code)
  if (!product || !Number.isInteger(quantity) || quantity < 1 || quantity > getPurchaseLimit({ product, priceCode })) return false
  if (warrantyId && !product.warranties.some(({ id }) => id === warrantyId)) return false
  const { cashPrice, price } = getOffer(product, quantity, priceCode ?? undefined)
  const line = { product, quantity, warrantyId, priceCode, cashPrice, price }
  const at = cart.lines.findIndex(each => each.product.code === code)
  if (at < 0) cart.lines.push(line)
  else cart.lines[at] = line
  cart.payment = null
  return true
}

export function removeLine(cart: Cart, code: number) {
  cart.lines = cart.lines.filter(({ product }) => product.code !== code)
  cart.payment = null
}

/** Brings the prices of the cart up to date. */
export function updatePrices(cart: Cart) {
  for (const line of cart.lines) {
    const { cashPrice, price } = getOffer(line.product, line.quantity, line.priceCode ?? undefined)
    Object.assign(line, { cashPrice, price })
  }
}
