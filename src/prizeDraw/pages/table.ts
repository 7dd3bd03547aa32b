/*
 * Registers the three pages of the prize draw in the form the routing table expects.
 * `PrizeDrawPages` fixes the parameters and result of each page, and typing `prizeDrawPages` with
 * it makes the compiler demand a matching entry.
 */
import type { NoParams, PageTable, Returns } from '#/routes/table'

export type PrizeDrawPages = {
  PrizeDrawPage: NoParams
  HotsitePrizeDraw: NoParams
  /** Returns true if the customer accepts the terms. */
  TermAcceptedPrizeDrawPage: { isAccepted: boolean } & Returns<true>
}

export const prizeDrawPages: PageTable<PrizeDrawPages> = {
  PrizeDrawPage: {
    title: 'Meus Números da Sorte',
    address: '/promocao',
    // The dynamic import loads the page's code only when `load` is called, not together with this
    // table.
    load: () => import('./PrizeDrawPage'),
  },
  HotsitePrizeDraw: {
    title: 'Promoção',
    address: '/promocao/site',
    load: () => import('./HotsitePrizeDraw'),
  },
  TermAcceptedPrizeDrawPage: {
    title: 'Termos e Condições',
    address: '/promocao/termos',
    load: () => import('./TermAcceptedPrizeDrawPage'),
    endsAtReload: true,
  },
}
