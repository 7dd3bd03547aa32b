import type { CartProductModel } from '#/core/models/CartProductModel'
import { isRecord, read, readList, required } from '#/core/models/read'
import { durableStorage } from '#/platform/durableStorage'

/*
 * The phone saves its cart and its orders for a restart, and in case the service doesn't answer. An earlier version of the app
 * may have saved them, so each field may be missing: `fromJson` then uses a default.
 */

export interface PhoneCart {
  /** The number of the service's cart. Null if the last cart was ordered or given up. */
  checkoutId: number | null
  /** The id of the customer to whom the service has assigned the cart. Null if the cart belongs to nobody yet. */
  customer: number | null
  lines: CartProductModel[]
  /** True if a coupon, a voucher or points lower the total. "perhaps" until the app knows whether there is a discount. */
  hasDiscount: boolean | 'perhaps'
}

export const PhoneCart = {
  fromJson(json: unknown): PhoneCart {
    const savedCart = requireRecord(json)
    const { integer, flag } = read(savedCart)
    return {
      checkoutId: 'checkoutId' in savedCart ? integer('checkoutId', null) : getCartIdOfService(),
      customer: integer('customer', null),
      lines: readLinesIfComplete(savedCart),
      hasDiscount: flag('hasDiscount', 'perhaps'),
    }
  },
}

/** Returns the number of this phone's cart at the saved-cart service. Null if there is none, or if the app no longer needs it. */
const getCartIdOfService = () => savedCartId.get() || null

/** The latest order that this phone has sent. If the reply gets lost, the app looks for the order in the customer's order list. */
export interface SentOrder {
  /** The id of the customer who was signed in when the order was sent. */
  customer: number
  checkoutId: number
  /** The id of the buyer: the customer, or their company. */
  clientId: number
  lines: CartProductModel[]
  /** The price by PIX or billet, the price in instalments, and what the customer pays. The order list may show any of them. */
  totals: number[]
  sentAt: number
  /** Until this time, the order may still appear in the customer's order list. If it is missing after that, it wasn't placed. */
  mayComeUntil: number
  /** The numbers of the orders that the customer had before this one. Undefined if they couldn't be loaded. */
  earlierOrders?: number[]
  /** Empty until it is certain that the order was placed. */
  orderId: string
  /** True if the customer pays after ordering, by PIX or billet. */
  isToBePaid?: boolean
  /** True if the customer has read what became of the order. */
  isTold?: boolean
}

/** How long the app waits for the reply to an order, in milliseconds. */
export const orderReplyTimeout = 60_000
/** If an order isn't in the customer's order list this many milliseconds after it was sent, it wasn't placed. */
export const maxOrderDuration = 165_000

export const SentOrder = {
  /** Accepts missing fields. If the app forgot that it has sent this order, the customer could order the same products twice. */
  fromJson(json: unknown, phoneCartId: number | null = null): SentOrder {
    const savedOrder = requireRecord(json)
    const { integer, list, flag, text } = read(savedOrder)
    const sentAt = integer('sentAt')
    const orderId = text('orderId')
    const isConfirmed = orderId !== ''
    // until an order is confirmed, the phone keeps its cart
    const likelyCartId = isConfirmed ? null : phoneCartId
    return {
      // these two are the same unless the customer has bought for a company
      customer: integer('customer', integer('clientId')),
      clientId: integer('clientId', integer('customer')),
      checkoutId: integer('checkoutId', likelyCartId ?? 0),
      lines: readLinesIfComplete(savedOrder),
      totals: list('totals', Number),
      sentAt,
      mayComeUntil: integer('mayComeUntil', sentAt + 2 * orderReplyTimeout), // an estimate
      earlierOrders: list('earlierOrders', Number, null) ?? undefined,
      orderId,
      isToBePaid: flag('isToBePaid'),
      isTold: flag('isTold'),
    }
  },
}

const requireRecord = (json: unknown) => required(isRecord(json) ? json : null)

/** Returns the saved products. Returns none if one of them is unreadable: the app then loads all of them from the service. */
function readLinesIfComplete({ lines }: Record<string, unknown>) {
  const savedLines = Array.isArray(lines) ? lines : []
  const readableLines = readList(savedLines, parseLine)
  const isComplete = readableLines.length === savedLines.length
  return isComplete ? readableLines : []
}

function parseLine(json: unknown): CartProductModel {
  const { requiredInteger, text } = read(json)
  return {
    idProduct: requiredInteger('idProduct'),
    quantity: requiredInteger('quantity'),
    idWarranty: requiredInteger('idWarranty'),
    ppl: text('ppl', null),
    title: text('title'),
    category: text('category'),
  }
}

const asIs = <T>(json: unknown) => json as T

type WriteOptions = Parameters<typeof durableStorage.set>[2]

const createStorageEntry = <T>(key: string, fromJson: (json: unknown) => T = asIs, writeOptions?: WriteOptions) => ({
  /** Returns undefined if the value is missing or unreadable. */
  get(): T | undefined {
    try {
      const text = durableStorage.get(key)
      return text ? fromJson(JSON.parse(text)) : undefined
    } catch {
      return undefined
    }
  },
  set: (value: T) => durableStorage.set(key, JSON.stringify(value), writeOptions),
})

/** If the storage is full, the old copy of the cart stays. The app can load the current products by the cart's number. */
export const phoneCart = createStorageEntry('cart', PhoneCart.fromJson, { keepOldOnFailure: true })
export const sentOrder = createStorageEntry('sentOrder', json =>
  json === null ? null : SentOrder.fromJson(json, phoneCart.get()?.checkoutId),
)
/** Orders that were still without an answer when their customers signed out: an encrypted list of `SentOrder`. */
export const ordersOfSignedOutCustomers = createStorageEntry<string>('leftOrders')
/** The numbers of the latest orders that were placed on this phone. */
export const placedOrders = createStorageEntry<number[]>('placedOrders')
/**
 * The orders that the customer had before the newest one. If the reply to the newest order gets lost, the app recognises it in
 * the customer's order list, because it isn't among these.
 */
export const earlierOrders = createStorageEntry<{ clientId: number; orderIds: number[]; readAt: number } | null>('earlierOrders')
/** The prices, by product code, at which the customer has added products. Each is deleted once the cart shows the product. */
export const seenPrices = createStorageEntry<Record<number, number>>('seenPrices')
/**
 * The number of this phone's cart at the saved-cart service.
 *
 * - undefined: the app hasn't asked the service yet.
 * - null: the service has no cart.
 * - 0: the service may have a cart, but the app no longer needs it.
 */
export const savedCartId = createStorageEntry<number | null>('recordedCart')
