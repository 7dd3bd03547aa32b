/*
 * Registers the delivery rules, the pickup stores and the financing form. The last two receive
 * whole objects, which their addresses cannot express, so these parameters are listed under
 * memoryOnly and the pages are marked endsAtReload. The delivery rules take no parameters and need
 * neither setting.
 */
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { NoParams, PageTable } from '#/routes/table'

export type MorePages = {
  ZunoDeliveryPage: NoParams
  AvailableStoresPage: { establishmentsPickup: EstablishmentsPickupModel[] }
  BndesPage: { product: ProductDetailModel }
}

export const morePages: PageTable<MorePages> = {
  ZunoDeliveryPage: {
    title: 'Regras da Entrega Expressa',
    address: '/entrega-expressa',
    load: () => import('./ZunoDeliveryPage').then(m => m.ZunoDeliveryPage),
  },
  AvailableStoresPage: {
    title: 'Lojas Disponíveis para Retirada',
    address: '/produto/lojas',
    load: () => import('./AvailableStoresPage').then(m => m.AvailableStoresPage),
    memoryOnly: ['establishmentsPickup'],
    endsAtReload: true,
  },
  BndesPage: {
    title: 'Financiamento',
    address: '/produto/financiamento',
    load: () => import('./BndesPage').then(m => m.BndesPage),
    memoryOnly: ['product'],
    endsAtReload: true,
  },
}
