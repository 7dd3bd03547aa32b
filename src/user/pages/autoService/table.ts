import type { PageTable } from '#/routes/table'
import type { AutoServiceController } from '#/user/controllers/autoService/AutoServiceController'
import type { AutoAtendimentoProduto } from '#/user/models/autoService/AutoAtendimentoProduto'
import type { OrderDeliveryModel } from '#/user/models/autoService/OrderDeliveryModel'
import type { ServiceAction } from '#/user/models/autoService/ServiceAction'
import type { ServiceRequest } from '#/user/models/autoService/ServiceRequest'

/** The parameters of most pages that lead to a support ticket. `request.followUps` contains the steps that follow the page. */
export interface ServiceStep {
  controller: AutoServiceController
  request: ServiceRequest
}

export type AutoServicePages = {
  NeedHelpPage: {
    /** The code of the customer who opened the page. The page closes if they sign out or somebody else signs in. */
    customer: number
    /** The code of the order's owner: the customer, or one of their companies. */
    clientId: string
    orderId: string
    orderDate: string
    idDelivery?: string
  }
  SelfServiceSortPage: ServiceStep
  SelfServiceRatingChildPage: ServiceStep
  PackagingConditionPage: ServiceStep
  ReceiptPage: ServiceStep & { hasInvoice: boolean; hasXml: boolean }
  TrackingDeliveryPage: ServiceStep
  InformativePage: ServiceStep
  ProductsReturnPage: ServiceStep
  TechnicalAssistanceProductPage: ServiceStep
  ProductsDeliveryPage: ServiceStep & { products: AutoAtendimentoProduto[] }
  SelectDeliveryPage: ServiceStep & { deliveries: OrderDeliveryModel[] }
  /** `exchangeFollowUps`: the steps if the customer wants a new product, not a refund. If undefined, they can't choose that. */
  PaymentChargebackPage: ServiceStep & { exchangeFollowUps?: ServiceAction[] }
}

const optionsPage = {
  title: 'Precisa de ajuda?',
  load: () => import('.'),
  memoryOnly: ['controller', 'request'],
  endsAtReload: true,
} satisfies Partial<PageTable<AutoServicePages>['SelfServiceSortPage']>

// After a reload, the customer starts again on `NeedHelpPage`, because all other pages need parameters that aren't saved.
export const autoServicePages: PageTable<AutoServicePages> = {
  NeedHelpPage: {
    title: 'Precisa de ajuda?',
    address: '/ajuda',
    link: false,
    load: () => import('.'),
  },
  SelfServiceSortPage: { ...optionsPage, address: '/ajuda/opcoes' },
  SelfServiceRatingChildPage: { ...optionsPage, address: '/ajuda/motivo' },
  PackagingConditionPage: { ...optionsPage, address: '/ajuda/embalagem' },
  ReceiptPage: {
    title: 'Nota Fiscal',
    address: '/ajuda/nota-fiscal',
    load: () => import('.'),
    memoryOnly: ['controller', 'request'],
    endsAtReload: true,
  },
  TrackingDeliveryPage: {
    title: 'Rastreio da entrega',
    address: '/ajuda/rastreio',
    load: () => import('.'),
    memoryOnly: ['controller', 'request'],
    endsAtReload: true,
  },
  InformativePage: {
    title: 'Informação Importante',
    address: '/ajuda/informacoes',
    load: () => import('./InformativePage'),
    memoryOnly: ['controller', 'request'],
    endsAtReload: true,
  },
  ProductsReturnPage: {
    title: 'Selecione os produtos',
    address: '/ajuda/devolucao',
    load: () => import('.'),
    memoryOnly: ['controller', 'request'],
    endsAtReload: true,
  },
  TechnicalAssistanceProductPage: {
    title: 'Selecione os produtos',
    address: '/ajuda/assistencia',
    load: () => import('.'),
    memoryOnly: ['controller', 'request'],
    endsAtReload: true,
  },
  ProductsDeliveryPage: {
    title: 'Produtos da entrega',
    address: '/ajuda/produtos',
    load: () => import('.'),
    memoryOnly: ['controller', 'request', 'products'],
    endsAtReload: true,
  },
  SelectDeliveryPage: {
    title: 'Selecione a entrega',
    address: '/ajuda/entregas',
    load: () => import('.'),
    memoryOnly: ['controller', 'request', 'deliveries'],
    endsAtReload: true,
  },
  PaymentChargebackPage: {
    title: 'Reembolso',
    address: '/ajuda/reembolso',
    load: () => import('.'),
    memoryOnly: ['controller', 'request', 'exchangeFollowUps'],
    endsAtReload: true,
  },
}
