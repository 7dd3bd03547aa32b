import type { Nothing, PageTable } from '#/routes/table'

export type CheckoutPages = {
  CartPage: { isFromLink?: boolean }
  SimulateShippingPage: Nothing
  ExtendedWarrantyPage: Nothing
  OrderSelectDeliveryPage: Nothing
}

export const checkoutPages: PageTable<CheckoutPages> = {
  CartPage: { title: 'Carrinho', address: () => '/carrinho', load: () => import('./pages/cart').then(m => m.CartPage) },
  SimulateShippingPage: {
    title: 'Simule o Frete',
    address: () => '/carrinho/frete',
    load: () => import('./pages/cart').then(m => m.SimulateShippingPage),
    endsAtReload: true,
  },
  ExtendedWarrantyPage: {
    title: 'Garantia estendida',
    address: () => '/carrinho/garantia',
    load: () => import('./pages/cart').then(m => m.ExtendedWarrantyPage),
    endsAtReload: true,
  },
  OrderSelectDeliveryPage: { title: 'Entrega', address: () => '/entrega', endsAtReload: true },
}
