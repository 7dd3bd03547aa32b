import type { PageTable } from '#/routes/table'

export type TrackingPages = {
  TrackingPage: {
    idClient: number
    orderNumber: string
    idEntrega?: string
    shippingCompany: string
    trackingId: string
    isAutoService?: boolean
    shippingCompanyLink?: string
  }
  QrcodeOrderPage: { qrCodeContent: string }
  ValidationDeliveryPage: { clientCode: string; orderCode: string; orderDate: string }
  PixPage: { code?: string; expiry?: string; amount: string }
}

export const trackingPages: PageTable<TrackingPages> = {
  TrackingPage: { title: 'Rastreio do pedido', address: '/pedidos/rastreio', link: false },
  QrcodeOrderPage: { title: 'QR CODE - Retira Loja', address: '/pedidos/qr-code', link: false },
  ValidationDeliveryPage: { title: 'Precisa de ajuda?', address: '/pedidos/entregas', link: false },
  PixPage: { title: 'Como pagar com pix', address: '/pedidos/pix', link: false },
}
