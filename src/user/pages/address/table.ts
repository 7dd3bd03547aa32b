/*
 * Declares the parameters of the two address pages and, under the same names, the title, path and
 * lazy import of each.
 */
import type { PageTable } from '#/routes/table'

export type AddressPages = {
  AddressPage: { isSelection?: boolean; fromHome?: boolean }
  NewAddressPage: {
    isDeliveryFlow?: boolean
    isFirstAddress?: boolean
    isEdit?: boolean
    /**
     * The form reads it only together with `isEdit`.
     */
    addressId?: number
    fromAddressList?: boolean
  }
}

export const addressPages: PageTable<AddressPages> = {
  AddressPage: { title: 'Meus Endereços', address: '/enderecos', load: () => import('./AddressPage') },
  NewAddressPage: {
    title: 'Novo Endereço',
    address: '/enderecos/novo',
    load: () => import('./NewAddressPage'),
    endsAtSignOut: true,
  },
}
