import type { Nothing, PageTable } from '#/routes/table'

export type CheckoutPages = {
  CartPage: { isFromLink?: boolean }
  OrderSelectDeliveryPage: Nothing
}

export const checkoutPages: PageTable<CheckoutPages> = {
  CartPage: { title: 'Carrinho', address: () => '/carrinho' },
  OrderSelectDeliveryPage: { title: 'Entrega', address: () => '/entrega', endsAtReload: true },
}
