import type { Nothing, PageTable } from '#/routes/table'

export type CardsPages = {
  CardsPage: Nothing
}

export const cardsPages: PageTable<CardsPages> = {
  CardsPage: { title: 'Meus Cartões', address: '/cartoes', load: () => import('./CardsPage').then(m => m.CardsPage) },
}
