import type { PageTable } from '#/routes/table'
import type { OrderDeliveryAddress } from '#/user/models/orders/OrderDeliveryAddress'
import type { Tracking } from '#/user/models/orders/Tracking'

interface OpenedByCustomer {
  /** Who has opened the page: nobody else gets to see it. */
  customer: number
}

export type TrackingPages = {
  TrackingPage: OpenedByCustomer & {
    /** Whom the order belongs to: the customer, or one of their companies. */
    idClient: number
    orderNumber: string
    idEntrega?: string
    shippingCompany: string
    trackingId: string
    shippingCompanyLink?: string
    /** Opened by the help with an order, which has fetched the points already. */
    isAutoService?: boolean
    trackingList?: Tracking[]
  }
  QrcodeOrderPage: OpenedByCustomer & {
    qrCodeContent: string
    /** With the code, so that the page needs no network in the store. */
    store: { name: string; weekdayHours: string; saturdayHours: string; address?: OrderDeliveryAddress }
  }
  ValidationDeliveryPage: OpenedByCustomer & { clientCode: string; orderCode: string; orderDate: string }
  PixPage: OpenedByCustomer & { code?: string; expiry?: string; amount: string }
}

export const trackingPages: PageTable<TrackingPages> = {
  TrackingPage: {
    title: 'Rastreio do pedido',
    address: '/pedidos/rastreio',
    link: false,
    memoryOnly: ['trackingList'],
    load: () => import('./TrackingPage').then(m => m.TrackingPage),
  },
  QrcodeOrderPage: {
    title: 'QR CODE - Retira Loja',
    address: '/pedidos/qr-code',
    link: false,
    load: () => import('./QrcodeOrderPage').then(m => m.QrcodeOrderPage),
  },
  ValidationDeliveryPage: {
    title: 'Precisa de ajuda?',
    address: '/pedidos/entregas',
    link: false,
    load: () => import('./ValidationDeliveryPage').then(m => m.ValidationDeliveryPage),
  },
  PixPage: {
    title: 'Como pagar com pix',
    address: '/pedidos/pix',
    link: false,
    load: () => import('./PixPage').then(m => m.PixPage),
  },
}
