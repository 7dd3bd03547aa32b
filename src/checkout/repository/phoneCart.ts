import type { CartProductModel } from '#/core/models/CartProductModel'
import { isRecord, read, readUsableEntries, required } from '#/core/models/read'
import { durableStorage } from '#/platform/durableStorage'

/*
 * The phone saves its cart and its orders for a restart, and in case the service doesn't answer. An earlier version of the app
 * may have saved them, so each field may be missing: `fromJson` then uses a default.
 */

export interface PhoneCart {
  /** The number of the service's cart. Null if there is no cart, for example after an order. */
  checkoutId: number | null
  /** The id of the customer to whom the service has assigned the cart. Null if it belongs to nobody yet, and after a sign-out. */
  customer: number | null
  lines: CartProductModel[]
  /** True if a coupon, a voucher or points lower the total. "perhaps" until the app knows whether there is a discount. */
  hasDiscount: boolean | 'perhaps'
  /** The encrypted id of a customer who lost their discount by signing out. They are told when they sign in again. */
  customerWithLostDiscount?: string
}

export const PhoneCart = {
  fromJson(json: unknown): PhoneCart {
    const savedCart = requireRecord(json)
    const { integer, flag, text } = read(savedCart)
    return {
      checkoutId: readCartId(savedCart),
      customer: integer('customer', null),
      lines: readLinesIfAllReadable(savedCart),
      hasDiscount: flag('hasDiscount', 'perhaps'), // without this field, there may still be a discount
      customerWithLostDiscount: text('customerWithLostDiscount') || undefined,
    }
  },
}

function readCartId(savedCart: Record<string, unknown>) {
  if ('checkoutId' in savedCart) return read(savedCart).integer('checkoutId', null)
  // If this field is missing, take the number that the saved-cart service has for this phone. It is probably the same cart.
  return savedCartId.get() || null // 0 stands for an old cart, which must not be restored
}

/** The latest order that this phone sent. If the reply gets lost, the app looks for the order in the customer's order list. */
export interface SentOrder {
  /** The id of the customer who was signed in when the order was sent. */
  customer: number
  checkoutId: number
  /** The id of the buyer: the customer, or their company. */
  clientId: number
  lines: CartProductModel[]
  /** The order's price for each way to pay. The order list may show any of them, so the app looks there for all of them. */
  totals: number[]
  sentAt: number
  /** Until this time, the order may still appear in the customer's order list. If it is missing after that, it wasn't placed. */
  mayComeUntil: number
  /** The numbers of the orders that the customer had before this one. Undefined if they couldn't be loaded. */
  earlierOrders?: number[]
  /** Empty until it is certain that the order was placed. */
  orderId: string
  /** False if a voucher has paid for the order. Otherwise true: a PIX may stay unpaid, and the bank may refuse a card. */
  isToBePaid: boolean
  /** True if the order was placed and the app needn't tell the customer about it again. */
  isTold?: boolean
}

export const orderReplyTimeout = 60_000
/** If an order isn't in the customer's order list this many milliseconds after it was sent, it wasn't placed. */
export const maxOrderDuration = 165_000

export const SentOrder = {
  /**
   * Replaces missing fields with defaults. If it rejected an incomplete order, the app would forget the order, and the customer
   * could order the same products twice.
   */
  fromJson(json: unknown, phoneCartId = 0): SentOrder {
    const savedOrder = requireRecord(json)
    const { integer, list, flag, text } = read(savedOrder)
    const clientId = integer('clientId', integer('customer')) // the buyer: the customer or their company
    const sentAt = integer('sentAt')
    const orderId = text('orderId')
    const isConfirmed = orderId !== ''
    // The phone keeps its cart until the order is confirmed. So an unconfirmed order was probably made from that cart.
    const likelyCartId = isConfirmed ? 0 : phoneCartId
    return {
      customer: integer('customer', clientId), // if only the buyer was saved, take them for the customer
      clientId,
      checkoutId: integer('checkoutId', likelyCartId),
      lines: readLinesIfAllReadable(savedOrder),
      totals: list('totals', Number),
      sentAt,
      mayComeUntil: integer('mayComeUntil', sentAt + 2 * orderReplyTimeout), // an estimate
      earlierOrders: list('earlierOrders', Number, null) ?? undefined,
      orderId,
      isToBePaid: flag('isToBePaid', true),
      isTold: flag('isTold'),
    }
  },
}

const requireRecord = (json: unknown) => required(isRecord(json) ? json : null)

/** Returns the saved products. Returns none if one of them is unreadable: the app then loads all of them from the service. */
function readLinesIfAllReadable({ lines }: Record<string, unknown>) {
  const savedLines = Array.isArray(lines) ? lines : []
  const readableLines = readUsableEntries(savedLines, parseCartLine)
  const areAllReadable = readableLines.length === savedLines.length
  return areAllReadable ? readableLines : []
}

function parseCartLine(json: unknown): CartProductModel {
  const { requiredInteger, text } = read(json)
  return {
    idProduct: requiredInteger('idProduct'),
    quantity: requiredInteger('quantity'),
    idWarranty: requiredInteger('idWarranty'),
    ppl: text('ppl', null), // the code of an exclusive price
    title: text('title'),
    category: text('category'),
  }
}

const asIs = <T>(json: unknown) => json as T

type WriteOptions = Parameters<typeof durableStorage.set>[2]

const createStorageAccessor = <T>(key: string, fromJson: (json: unknown) => T = asIs, writeOptions?: WriteOptions) => ({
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

/** If the storage is full, the old copy stays. It has the cart's number, with which the app can load the current products. */
export const phoneCart = createStorageAccessor('cart', PhoneCart.fromJson, { keepOldOnFailure: true })
export const sentOrder = createStorageAccessor('sentOrder', json =>
  json === null ? null : SentOrder.fromJson(json, phoneCart.get()?.checkoutId ?? 0),
)
/** Orders whose replies hadn't arrived when their customers signed out: an encrypted list of `SentOrder`. */
export const ordersOfSignedOutCustomers = createStorageAccessor<string>('leftOrders')
/** The numbers of the latest orders that were placed on this phone. */
export const placedOrders = createStorageAccessor<number[]>('placedOrders')
/**
 * The orders that the customer had before the newest one. If the reply to the newest order gets lost, the app finds that order in
 * the customer's order list, because it is the one that is missing here.
 */
export const earlierOrders = createStorageAccessor<{ clientId: number; orderIds: number[]; readAt: number } | null>(
  'earlierOrders',
)
/**
 * The prices, by product code, that the customer saw when they added products. The app compares them once with the prices in the
 * cart, tells the customer which products cost more there, and then deletes the compared prices.
 */
export const seenPrices = createStorageAccessor<Record<number, number>>('seenPrices')
/**
 * The number of this phone's cart at the saved-cart service.
 *
 * - undefined: the app hasn't asked the service yet.
 * - null: the service has no cart.
 * - 0: the service may have an old cart. The app must not restore it, because the phone's cart has been replaced or emptied.
 */
export const savedCartId = createStorageAccessor<number | null>('recordedCart')
