/*
 * Registers the cards page, which takes no parameters and is imported on demand.
 */
import type { NoParams, PageTable } from '#/routes/table'

export type CardsPages = {
  CardsPage: NoParams
}

export const cardsPages: PageTable<CardsPages> = {
  CardsPage: { title: 'Meus Cartões', address: '/cartoes', load: () => import('./CardsPage') },
}
