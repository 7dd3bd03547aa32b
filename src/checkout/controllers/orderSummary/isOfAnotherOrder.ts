import { placedOrders } from '#/checkout/repository/phoneCart'
import type { PayloadStatusWebSocketModel } from '#/core/models/PayloadStatusWebSocketModel'

/** Late news of an earlier order: its refused card must not pass for this one's. */
export const isOfAnotherOrder = ({ orderId }: PayloadStatusWebSocketModel, order: string) =>
  orderId !== order && !!placedOrders.get()?.includes(Number(orderId))
