import type { CartProductModel } from '#/core/models/CartProductModel'
import { isRecord, read, readList, required } from '#/core/models/read'
import { durableStorage } from '#/platform/durableStorage'

/*
 * What this phone knows of its cart and its orders, also after a restart.
 * No silent service takes any of it away, nor does a newer version of the app: it reads what an earlier one has kept.
 */

export interface PhoneCart {
  /** None: the last one was ordered or given up. */
  checkoutId: number | null
  /** Whose the service says it is; nobody's before the delivery step. */
  customer: number | null
  lines: CartProductModel[]
  /** A coupon or points lower its total; "perhaps" where the service didn't say. */
  hasDiscount: boolean | 'perhaps'
}

export const PhoneCart = {
  /** The number is enough: the service is asked for the rest. */
  fromJson(json: unknown): PhoneCart {
    const note = required(isRecord(json) ? json : null)
    const { integer, flag } = read(note)
    return {
      checkoutId: 'checkoutId' in note ? integer('checkoutId', null) : savedCartId.get() || null,
      customer: integer('customer', null),
      lines: readLines(note),
      hasDiscount: flag('hasDiscount', 'perhaps'),
    }
  },
}

/** The last order that this phone sent: what is needed to find it again when its answer never came. */
export interface SentOrder {
  /** Whoever was signed in. */
  customer: number
  checkoutId: number
  /** Who bought: the customer, or their company. */
  clientId: number
  lines: CartProductModel[]
  /** The order's total; the service may count it in cash or in instalments. */
  totals: number[]
  sentAt: number
  /** Until then the order may still turn up, though no answer will come. */
  mayComeUntil: number
  /** The customer's orders before it; none when they couldn't be read. */
  earlierOrders?: number[]
  /** Empty until the order is known to be placed. */
  orderId: string
  /** By PIX or billet. */
  isToBePaid?: boolean
  /** The customer has read what became of it. */
  isTold?: boolean
}

/** Milliseconds that an order waits for its reply, and after which it has come, or won't. */
export const orderReplyTimeout = 60_000
export const maxOrderDuration = 165_000

export const SentOrder = {
  /** Whatever is missing, it stays: what was forgotten would be ordered twice. */
  fromJson(json: unknown, cart: number | null = null): SentOrder {
    const note = required(isRecord(json) ? json : null)
    const { integer, list, flag, text } = read(note)
    const [sentAt, orderId] = [integer('sentAt'), text('orderId')]
    return {
      customer: integer('customer', integer('clientId')),
      // no other cart is begun before it is answered
      checkoutId: integer('checkoutId', (!orderId && cart) || 0),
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

/** All of them, or none where one can't be read. */
function readLines(note: Record<string, unknown>) {
  const kept = Array.isArray(note.lines) ? note.lines : []
  const lines = readList(kept, parseLine)
  return lines.length === kept.length ? lines : []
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

const createStoredValue = <T>(
  key: string,
  fromJson: (json: unknown) => T = withoutParsing,
  whenFull?: Parameters<typeof durableStorage.set>[2],
) => ({
  /** Undefined when nothing was ever kept, or can't be. */
  get(): T | undefined {
    try {
      return fromJson(JSON.parse(durableStorage.get(key) ?? ''))
    } catch {
      return undefined
    }
  },
  set: (value: T) => durableStorage.set(key, JSON.stringify(value), whenFull),
})

/** An old one still has the cart's number: the service knows the rest. */
export const phoneCart = createStoredValue('cart', PhoneCart.fromJson, { orKeepsOld: true })
export const sentOrder = createStoredValue('sentOrder', json =>
  json === null ? null : SentOrder.fromJson(json, phoneCart.get()?.checkoutId),
)
/** Orders of customers who went before theirs was confirmed: a list of `SentOrder`, enciphered. */
export const leftOrders = createStoredValue<string>('leftOrders')
/** Numbers of the last orders that were placed here. */
export const placedOrders = createStoredValue<number[]>('placedOrders')
/** The customer's orders when the list could last be read before an order. */
export const earlierOrders = createStoredValue<{ clientId: number; orderIds: number[]; readAt: number } | null>('earlierOrders')
/** What products cost where the customer took them, by their codes: until the cart has told its own prices. */
export const seenPrices = createStoredValue<Record<number, number>>('seenPrices')
/** The cart that the saved-cart service has on record for this phone; undefined until that was read. */
export const savedCartId = createStoredValue<number | null>('recordedCart')
