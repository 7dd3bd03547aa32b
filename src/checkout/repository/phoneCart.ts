import type { CartProductModel } from '#/core/models/CartProductModel'
import { isRecord, read, readList, required } from '#/core/models/read'
import { durableStorage } from '#/platform/durableStorage'

/*
 * What the phone saves about its cart and its orders. The app needs it after a restart, and whenever the service doesn't answer.
 * An earlier version of the app may have written these notes, so each field may be missing.
 */

export interface PhoneCart {
  /** The number of the service's cart. Null if the last cart was ordered or given up. */
  checkoutId: number | null
  /** The customer to whom the service has assigned the cart. Null if it belongs to nobody yet. */
  customer: number | null
  lines: CartProductModel[]
  /** True if a coupon, a voucher or points lower the total. "perhaps" if the service hasn't said so. */
  hasDiscount: boolean | 'perhaps'
}

export const PhoneCart = {
  /** Only the cart's number is really needed, because the service knows the rest. If it is missing, `savedCartId` replaces it. */
  fromJson(json: unknown): PhoneCart {
    const note = required(isRecord(json) ? json : null)
    const { integer, flag } = read(note)
    const isCartIdSaved = 'checkoutId' in note
    return {
      // `savedCartId` may be 0, which stands for a cart that is no longer needed
      checkoutId: isCartIdSaved ? integer('checkoutId', null) : savedCartId.get() || null,
      customer: integer('customer', null),
      lines: readLines(note),
      hasDiscount: flag('hasDiscount', 'perhaps'),
    }
  },
}

/** The last order that this phone has sent. If the reply gets lost, the app looks for it among the customer's orders. */
export interface SentOrder {
  /** The customer who was signed in. */
  customer: number
  checkoutId: number
  /** The buyer: the customer, or their company. */
  clientId: number
  lines: CartProductModel[]
  /** The order's total in cash, in instalments and as paid. The service may list the order with any of them. */
  totals: number[]
  sentAt: number
  /** Until this time, the order may still appear among the customer's orders. If it is missing after that, it wasn't placed. */
  mayComeUntil: number
  /** The customer's orders from before this one. Undefined if they couldn't be loaded. */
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
/** If an order isn't among the customer's orders after this many milliseconds, it wasn't placed. */
export const maxOrderDuration = 165_000

export const SentOrder = {
  /**
   * Accepts a note with missing fields: if it were lost, the customer could order the same products twice. `phoneCartId` replaces a
   * missing cart number.
   */
  fromJson(json: unknown, phoneCartId: number | null = null): SentOrder {
    const note = required(isRecord(json) ? json : null)
    const { integer, list, flag, text } = read(note)
    const sentAt = integer('sentAt')
    const orderId = text('orderId')
    const isConfirmed = orderId !== ''
    return {
      customer: integer('customer', integer('clientId')),
      // an order that isn't confirmed yet was made from the cart that the phone still has
      checkoutId: integer('checkoutId', isConfirmed ? 0 : (phoneCartId ?? 0)),
      clientId: integer('clientId', integer('customer')),
      lines: readLines(note),
      totals: list('totals', Number),
      sentAt,
      mayComeUntil: integer('mayComeUntil', sentAt + 2 * orderReplyTimeout),
      earlierOrders: list('earlierOrders', Number, undefined),
      orderId,
      isToBePaid: flag('isToBePaid'),
      isTold: flag('isTold'),
    }
  },
}

/** Returns no lines if one of them is unreadable. The app then loads all of them from the service. */
function readLines(note: Record<string, unknown>) {
  const savedLines = Array.isArray(note.lines) ? note.lines : []
  const readableLines = readList(savedLines, parseLine)
  const isComplete = readableLines.length === savedLines.length
  return isComplete ? readableLines : []
}

function parseLine(json: unknown): CartProductModel {
  const { integer, text } = read(json)
  return {
    idProduct: required(integer('idProduct', null)),
    quantity: required(integer('quantity', null)),
    idWarranty: required(integer('idWarranty', null)),
    ppl: text('ppl', null),
    title: text('title'),
    category: text('category'),
  }
}

const withoutParsing = <T>(json: unknown) => json as T

type WriteOptions = Parameters<typeof durableStorage.set>[2]

/** Creates functions that read and write one value in the phone's storage. */
const createStoredValue = <T>(key: string, fromJson: (json: unknown) => T = withoutParsing, writeOptions?: WriteOptions) => ({
  /** Returns undefined if nothing was saved, or if it can't be read. */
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

/** If the phone's storage is full, the cart that was saved before stays. It has the cart's number, and the service knows the rest. */
export const phoneCart = createStoredValue('cart', PhoneCart.fromJson, { keepOldOnFailure: true })
export const sentOrder = createStoredValue('sentOrder', json =>
  json === null ? null : SentOrder.fromJson(json, phoneCart.get()?.checkoutId),
)
/** Orders that weren't confirmed before their customers signed out: an encrypted list of `SentOrder`. */
export const ordersOfSignedOutCustomers = createStoredValue<string>('leftOrders')
/** The numbers of the latest orders that were placed on this phone. */
export const placedOrders = createStoredValue<number[]>('placedOrders')
/** The orders that a customer had just before a new one. If the reply to the new order gets lost, it is the one that isn't here. */
export const earlierOrders = createStoredValue<{ clientId: number; orderIds: number[]; readAt: number } | null>('earlierOrders')
/** The price that the customer saw when they added a product, by product code. Deleted once the cart has shown its own price. */
export const seenPrices = createStoredValue<Record<number, number>>('seenPrices')
/**
 * The cart that the saved-cart service has for this phone. Null if it has none, 0 if it may have one that is no longer needed, and
 * undefined until the app has asked.
 */
export const savedCartId = createStoredValue<number | null>('recordedCart')
