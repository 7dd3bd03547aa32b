import type { Gives, Nothing, PageTable } from '#/routes/table'

export type PrizeDrawPages = {
  PrizeDrawPage: Nothing
  HotsitePrizeDraw: Nothing
  TermAcceptedPrizeDrawPage: Gives<true>
}

export const prizeDrawPages: PageTable<PrizeDrawPages> = {
  PrizeDrawPage: { title: 'Meus Números da Sorte', address: '/promocao' },
  HotsitePrizeDraw: { title: 'Promoção', address: '/promocao/site' },
  TermAcceptedPrizeDrawPage: { title: 'Termos e Condições', address: '/promocao/termos', endsAtReload: true },
}
