import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import type { PayloadServiceSocket } from '#/core/repository/PayloadServiceSocket'
import type { PageTable } from '#/routes/table'

export type FinishOrderPages = {
  /** After a reload only the order's number is left. */
  FinishOrderPage: { orderId: string; order?: FinishOrderModel; channel?: PayloadServiceSocket }
}

export const finishOrderPages: PageTable<FinishOrderPages> = {
  FinishOrderPage: {
    title: 'Pedido',
    address: '/pedido-enviado',
    load: () => import('./FinishOrderPage').then(m => m.FinishOrderPage),
    handed: ['order', 'channel'],
    link: false,
    endsWithCustomer: true,
  },
}
