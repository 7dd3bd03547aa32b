import type { Nothing, PageTable } from '#/routes/table'

export type AutoServicePages = {
  NeedHelpPage: { clientId: string; orderId: string; orderDate: string; idDelivery?: string }
  SelfServiceSortPage: Nothing
  SelfServiceRatingChildPage: Nothing
  PackagingConditionPage: Nothing
  ReceiptPage: Nothing
  TrackingDeliveryPage: Nothing
  InformativePage: Nothing
  ProductsReturnPage: Nothing
  TechnicalAssistanceProductPage: Nothing
  ProductsDeliveryPage: Nothing
  SelectDeliveryPage: Nothing
  PaymentChargebackPage: { isExchange: boolean }
}

// After a reload the request begins anew, on the first of these pages.
export const autoServicePages: PageTable<AutoServicePages> = {
  NeedHelpPage: { title: 'Precisa de ajuda?', address: '/ajuda', link: false },
  SelfServiceSortPage: { title: 'Precisa de ajuda?', address: '/ajuda/opcoes', endsAtReload: true },
  SelfServiceRatingChildPage: { title: 'Precisa de ajuda?', address: '/ajuda/motivo', endsAtReload: true },
  PackagingConditionPage: { title: 'Precisa de ajuda?', address: '/ajuda/embalagem', endsAtReload: true },
  ReceiptPage: { title: 'Nota Fiscal', address: '/ajuda/nota-fiscal', endsAtReload: true },
  TrackingDeliveryPage: { title: 'Rastreio', address: '/ajuda/rastreio', endsAtReload: true },
  InformativePage: { title: 'Precisa de ajuda?', address: '/ajuda/informacoes', endsAtReload: true },
  ProductsReturnPage: { title: 'Selecione os produtos', address: '/ajuda/devolucao', endsAtReload: true },
  TechnicalAssistanceProductPage: { title: 'Selecione os produtos', address: '/ajuda/assistencia', endsAtReload: true },
  ProductsDeliveryPage: { title: 'Produtos da entrega', address: '/ajuda/produtos', endsAtReload: true },
  SelectDeliveryPage: { title: 'Selecione a entrega', address: '/ajuda/entregas', endsAtReload: true },
  PaymentChargebackPage: { title: 'Reembolso', address: '/ajuda/reembolso', endsAtReload: true },
}
