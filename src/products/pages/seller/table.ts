/*
 * Gives the two partner store pages their titles and addresses; only the first takes an id.
 */
import type { Nothing, PageTable } from '#/routes/table'

export type SellerPages = {
  SellerPage: { id: string }
  SellerDetailPage: Nothing
}

export const sellerPages: PageTable<SellerPages> = {
  SellerPage: { title: 'Loja parceira', address: '/seller/:id' },
  SellerDetailPage: { title: 'Loja parceira', address: '/loja-parceira', endsAtReload: true },
}
