/*
 * Describes the two delivery pages to the router: the parameters, title and address of each, and a
 * loader that goes through one shared module. Only the store page takes a parameter, its list of
 * stores.
 */
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { NoParams, PageTable } from '#/routes/table'

export type DeliveryPages = {
  OrderSelectDeliveryPage: NoParams
  SelectWithdrawStorPage: { establishments: EstablishmentsPickupModel[] }
}

export const deliveryPages: PageTable<DeliveryPages> = {
  OrderSelectDeliveryPage: {
    title: 'Opção de entrega',
    address: '/carrinho/entrega',
    load: () => import('.'),
    endsAtReload: true,
  },
  SelectWithdrawStorPage: {
    title: 'Lojas Disponíveis para Retirada',
    address: '/carrinho/entrega/lojas',
    load: () => import('.'),
    memoryOnly: ['establishments'],
    endsAtReload: true,
  },
}
