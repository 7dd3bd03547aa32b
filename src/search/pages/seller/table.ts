import type { PageTable } from '#/routes/table'
import type { SellerModel } from '#/search/models/SellerModel'

export type SellerPages = {
  /** `id` is the last part of the page's URL: the seller's name or their code. */
  SellerPage: { id: string }
  SellerDetailPage: { seller: SellerModel }
}

export const sellerPages: PageTable<SellerPages> = {
  SellerPage: { title: 'Loja parceira', address: '/seller/:id', load: () => import('./SellerPage') },
  SellerDetailPage: {
    title: 'Loja parceira',
    address: '/loja-parceira',
    load: () => import('./SellerDetailPage'),
    memoryOnly: ['seller'],
    endsAtReload: true,
  },
}
