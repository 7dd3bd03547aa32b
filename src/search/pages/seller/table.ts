import type { PageTable } from '#/routes/table'
import type { SellerModel } from '#/search/models/SellerModel'

export type SellerPages = {
  /** `id` is the seller's code, or the seller's name as links write it, such as "oficina-sul". */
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
