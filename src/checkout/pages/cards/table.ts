import type { CreditCartModel } from '#/core/models/CreditCartModel'
import type { DialogTable } from '#/routes/dialogs'
import type { PageTable, Returns } from '#/routes/table'

export type CardPaymentPages = {
  NewCardPage: { fromMyCards?: boolean } & Returns<true>
  /** The first card, which may still be half typed. */
  NewTwoCardPage: { card: CreditCartModel; firstCardIsSaved: boolean }
}

export const cardPaymentPages: PageTable<CardPaymentPages> = {
  NewCardPage: {
    title: 'Novo cartão de crédito',
    address: '/cartoes/novo',
    load: () => import('./NewCardPage').then(m => m.NewCardPage),
    endsAtReload: true,
  },
  NewTwoCardPage: {
    title: 'Cartão de crédito selecionado',
    address: '/carrinho/pagamento/dois-cartoes',
    load: () => import('./NewTwoCardPage').then(m => m.NewTwoCardPage),
    memoryOnly: ['card'],
    endsAtReload: true,
  },
}

export type CardPaymentDialogs = {
  /** Answers true when the customer goes on all the same. */
  AboveCashTotal: { total: number } & Returns<boolean>
}

export const cardPaymentDialogs: DialogTable<CardPaymentDialogs> = {
  AboveCashTotal: {
    kind: 'dialog',
    load: () => import('#/checkout/components/cards/AboveCashTotal').then(m => m.AboveCashTotal),
  },
}
