/*
 * Declares the cart's pages and its dialog: the types hold their parameters and results, the
 * tables say how each is loaded and, for pages, under which title and address.
 */
import type { DialogTable } from '#/routes/dialogs'
import type { NoParams, PageTable, Returns } from '#/routes/table'

export type CartPages = {
  CartPage: { isFromLink?: boolean }
  SimulateShippingPage: NoParams
  ExtendedWarrantyPage: NoParams
}

export const cartPages: PageTable<CartPages> = {
  CartPage: {
    title: 'Carrinho',
    address: '/carrinho',
    // Resolves to `index.ts`, which exports all three pages, so the first one to load brings the
    // other two along.
    load: () => import('.'),
    link: { isFromLink: true },
  },
  SimulateShippingPage: {
    title: 'Simule o Frete',
    address: '/carrinho/frete',
    load: () => import('.'),
    endsAtReload: true,
  },
  ExtendedWarrantyPage: {
    title: 'Garantia estendida',
    address: '/carrinho/garantia',
    load: () => import('.'),
    endsAtReload: true,
  },
}

export type CartDialogs = {
  QuantityLimitDialog: Returns<true>
}

export const cartDialogs: DialogTable<CartDialogs> = {
  QuantityLimitDialog: {
    kind: 'dialog',
    load: () => import('#/checkout/components/cart/QuantityLimitDialog'),
  },
}
