import type { PageTable } from '#/routes/table'
import type { OrderDeliveryAddress } from '#/user/models/orders/OrderDeliveryAddress'
import type { Tracking } from '#/user/models/orders/Tracking'

interface OpenedByCustomer {
  /** The code of the customer who opened the page. The page closes if they sign out or somebody else signs in. */
  customer: number
}

export type TrackingPages = {
  TrackingPage: OpenedByCustomer & {
    /** The code of the order's owner: the customer, or one of their companies. */
    idClient: number
    orderNumber: string
    idEntrega?: string
    shippingCompany: string
    trackingId: string
    shippingCompanyLink?: string
    /** True if a help page has opened this one. The help page then also passes the `trackingList` that it has loaded. */
    isAutoService?: boolean
    trackingList?: Tracking[]
  }
  QrcodeOrderPage: OpenedByCustomer & {
    qrCodeContent: string
    /** Passed instead of loaded, because the customer may have no network in the store. */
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
    load: () => import('./TrackingPage'),
  },
  QrcodeOrderPage: {
    title: 'QR CODE - Retira Loja',
    address: '/pedidos/qr-code',
    link: false,
    load: () => import('./QrcodeOrderPage'),
  },
  ValidationDeliveryPage: {
    title: 'Precisa de ajuda?',
    address: '/pedidos/entregas',
    link: false,
    load: () => import('./ValidationDeliveryPage'),
  },
  PixPage: {
    title: 'Como pagar com pix',
    address: '/pedidos/pix',
    link: false,
    load: () => import('./PixPage'),
  },
}
