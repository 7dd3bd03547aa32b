import type { OrderNews } from '#/checkout/controllers/finishOrder/OrderNews'
import type { FinishOrderModel } from '#/checkout/models/FinishOrderModel'
import type { PageTable } from '#/routes/table'

export type FinishOrderPages = {
  /** After a reload only the order's number is left. */
  FinishOrderPage: { orderId: string; order?: FinishOrderModel; news?: OrderNews }
}

export const finishOrderPages: PageTable<FinishOrderPages> = {
  FinishOrderPage: {
    title: 'Pedido',
    address: '/pedido-enviado',
    load: () => import('./FinishOrderPage').then(m => m.FinishOrderPage),
    handed: ['order', 'news'],
    link: false,
    endsWithCustomer: true,
  },
}
