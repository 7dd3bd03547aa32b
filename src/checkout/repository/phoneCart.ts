import type { CartProductModel } from '#/core/models/CartProductModel'
import { storage } from '#/platform/storage'

/*
 * What this phone knows of its cart and its orders: the same in every tab, and after a restart.
 * No silent service takes any of it away.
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

/** The last order that this phone sent: what is needed to find it again when its answer never came. */
export interface SentOrder {
  checkoutId: number
  clientId: number
  /** The order's total; the service may count it in cash or in instalments. */
  totals: number[]
  sentAt: number
  /** Until then the order may still turn up, though no answer will come. */
  mayComeUntil: number
  /** The customer's orders before it; none when they couldn't be read. */
  earlierOrders?: number[]
  /** Empty until the order is known to be placed. */
  orderId: string
}

const kept = <T>(key: string) => ({
  key,
  text: () => storage.get(key),
  /** Undefined when nothing was ever kept, or can't be. */
  get(): T | undefined {
    try {
      return JSON.parse(storage.get(key) ?? '')
    } catch {
      return undefined
    }
  },
  set: (value: T) => storage.set(key, JSON.stringify(value)),
})

export const phoneCart = kept<PhoneCart>('cart')
export const sentOrder = kept<SentOrder | null>('sentOrder')
/** Numbers of the last orders that were placed here. */
export const placedOrders = kept<number[]>('placedOrders')
/** The customer's orders when the list could last be read before an order. */
export const earlierOrders = kept<{ clientId: number; orderIds: number[]; readAt: number }>('earlierOrders')
/** The cart that the saved-cart service has on record for this phone; undefined until that was read. */
export const recordedCart = kept<number | null>('recordedCart')
