import { storage } from '#/platform/storage'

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

const key = 'sentOrder'

export function readSentOrder(): SentOrder | null {
  try {
    return JSON.parse(storage.get(key) ?? 'null')
  } catch {
    return null
  }
}

export const keepSentOrder = (order: SentOrder | null) => storage.set(key, JSON.stringify(order))
