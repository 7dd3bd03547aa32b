import type { CreditCartModel } from '#/core/models/CreditCartModel'
import type { DialogTable } from '#/routes/dialogs'
import type { PageTable, Returns } from '#/routes/table'

export type CardPaymentPages = {
  NewCardPage: { fromMyCards?: boolean } & Returns<true>
  /** `card` is the first of the two cards. If it isn't saved, some of its fields may still be empty. */
  NewTwoCardPage: { card: CreditCartModel; firstCardIsSaved: boolean }
}

export const cardPaymentPages: PageTable<CardPaymentPages> = {
  NewCardPage: {
    title: 'Novo cartão de crédito',
    address: '/cartoes/novo',
    load: () => import('./NewCardPage'),
    endsAtReload: true,
  },
  NewTwoCardPage: {
    title: 'Cartão de crédito selecionado',
    address: '/carrinho/pagamento/dois-cartoes',
    load: () => import('./NewTwoCardPage'),
    memoryOnly: ['card'],
    endsAtReload: true,
  },
}

export type CardPaymentDialogs = {
  /** Asks whether the first of two cards shall pay the cash price (`total`) or more. In instalments, the order costs more. */
  AboveCashTotal: { total: number } & Returns<boolean>
}

export const cardPaymentDialogs: DialogTable<CardPaymentDialogs> = {
  AboveCashTotal: {
    kind: 'dialog',
    load: () => import('#/checkout/components/cards/AboveCashTotal'),
  },
}
