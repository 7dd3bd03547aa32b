/*
 * Registers the page that shows the result of an order, loaded by a dynamic import. `order` and
 * `paymentMessages` are kept in memory, so `orderId` is the one required parameter.
 */
import type { PaymentMessages } from '#/checkout/controllers/finishOrder/PaymentMessages'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import type { PageTable } from '#/routes/table'

export type FinishOrderPages = {
  /** After a reload, only `orderId` is left. */
  FinishOrderPage: { orderId: string; order?: FinishOrderModel; paymentMessages?: PaymentMessages }
}

export const finishOrderPages: PageTable<FinishOrderPages> = {
  FinishOrderPage: {
    title: 'Pedido',
    address: '/pedido-enviado',
    load: () => import('./FinishOrderPage'),
    memoryOnly: ['order', 'paymentMessages'],
    link: false,
    endsAtSignOut: true,
  },
}
