import { earlierOrders, placedOrders } from '#/checkout/repository/phoneCart'
import type { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'

/** Late news of an earlier order, also of one placed elsewhere: its card must not pass for this one's. */
export function isOfAnotherOrder({ orderId }: PayloadStatusWebSocketModel, order: string) {
  const known = [...(placedOrders.get() ?? []), ...(earlierOrders.get()?.orderIds ?? [])]
  return orderId !== order && known.includes(Number(orderId))
}
