import type { DialogTable } from '#/routes/dialogs'
import type { Gives, Nothing, PageTable } from '#/routes/table'

export type OrderSummaryPages = {
  OrderSummaryPage: Nothing
  ProductsOrderPage: Nothing
}

export const orderSummaryPages: PageTable<OrderSummaryPages> = {
  OrderSummaryPage: { title: 'Revise sua compra', address: '/carrinho/resumo', endsAtReload: true },
  ProductsOrderPage: { title: 'Produtos do pedido', address: '/carrinho/produtos-alterados', endsAtReload: true },
}

export type OrderSummaryDialogs = {
  /** Answers true when its button was tapped. */
  WithdrawalModal: { quantity: number } & Gives<true>
}

export const orderSummaryDialogs: DialogTable<OrderSummaryDialogs> = {
  WithdrawalModal: {
    kind: 'dialog',
    isLocked: true,
    load: () => import('#/checkout/components/bottomCheckout/WithdrawalModal').then(m => m.WithdrawalModal),
  },
}
