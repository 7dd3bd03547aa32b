/*
 * Registers the page for a whole shelf. Its address has no place for the products, so they are
 * listed under memoryOnly.
 */
import type { ProductHomeModel } from '#/products/models/home/ProductHomeModel'
import type { PageTable } from '#/routes/table'

export type ShowCasePages = {
  ShowCaseSeeMorePage: { title: string; products: ProductHomeModel[] }
}

export const showCasePages: PageTable<ShowCasePages> = {
  ShowCaseSeeMorePage: {
    title: 'Ofertas',
    address: '/ofertas',
    load: () => import('./ShowCaseSeeMorePage').then(m => m.ShowCaseSeeMorePage),
    memoryOnly: ['products'],
    endsAtReload: true,
  },
}
