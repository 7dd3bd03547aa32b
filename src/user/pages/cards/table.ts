import type { DialogTable } from '#/routes/dialogs'
import type { Gives, Nothing, PageTable } from '#/routes/table'

export type CardsPages = {
  CardsPage: Nothing
  NewCardPage: { fromMyCards?: boolean } & Gives<true>
  NewTwoCardPage: { firstCardIsSaved: boolean }
}

// A card is never handed over: it lies in the checkout.
export const cardsPages: PageTable<CardsPages> = {
  CardsPage: { title: 'Meus Cartões', address: '/cartoes', load: () => import('./CardsPage').then(m => m.CardsPage) },
  NewCardPage: {
    title: 'Novo cartão de crédito',
    address: '/cartoes/novo',
    load: () => import('#/checkout/pages/cards/NewCardPage').then(m => m.NewCardPage),
    endsAtReload: true,
  },
  NewTwoCardPage: {
    title: 'Cartão de crédito selecionado',
    address: '/carrinho/pagamento/dois-cartoes',
    load: () => import('#/checkout/pages/cards/NewTwoCardPage').then(m => m.NewTwoCardPage),
    endsAtReload: true,
  },
}

export type CardsDialogs = {
  /** Answers true when the customer goes on all the same. */
  AboveCashTotal: { total: number } & Gives<boolean>
}

export const cardsDialogs: DialogTable<CardsDialogs> = {
  AboveCashTotal: {
    kind: 'dialog',
    load: () => import('#/checkout/components/cards/AboveCashTotal').then(m => m.AboveCashTotal),
  },
}
