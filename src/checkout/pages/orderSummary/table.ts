/*
 * Declares the review, the page about changed products and the pickup dialog, with their
 * parameters and dynamic imports. Both pages end at a reload, as they depend on state that is held
 * in memory.
 */
import type { ChangedProductsModel } from '#/checkout/models/orderSummary/ChangedProductsModel'
import type { DialogTable } from '#/routes/dialogs'
import type { NoParams, PageTable, Returns } from '#/routes/table'

export type OrderSummaryPages = {
  /**
   * Needs no parameters because the review reads the purchase from the shared checkout state.
   */
  OrderSummaryPage: NoParams
  /** Opens after an order was refused because prices or stock have changed. */
  ProductsOrderPage: { changes: ChangedProductsModel }
}

export const orderSummaryPages: PageTable<OrderSummaryPages> = {
  OrderSummaryPage: {
    title: 'Revise sua compra',
    address: '/carrinho/resumo',
    load: () => import('./OrderSummaryPage'),
    endsAtReload: true,
  },
  ProductsOrderPage: {
    title: 'Produtos do pedido',
    address: '/carrinho/produtos-alterados',
    load: () => import('./ProductsOrderPage'),
    memoryOnly: ['changes'],
    endsAtReload: true,
  },
}

export type OrderSummaryDialogs = {
  /**
   * Whoever opens the dialog passes a quantity and can get `true` back as its result.
   */
  WithdrawalModal: { quantity: number } & Returns<true>
}

export const orderSummaryDialogs: DialogTable<OrderSummaryDialogs> = {
  WithdrawalModal: {
    kind: 'dialog',
    isLocked: true,
    load: () => import('#/checkout/components/bottomCheckout/WithdrawalModal'),
  },
}
