/*
 * Registers the promotion page, whose id parameter has its place in the address.
 */
import type { PageTable } from '#/routes/table'

export type HotSitePages = {
  PplHotSitePage: { id: string }
}

export const hotSitePages: PageTable<HotSitePages> = {
  PplHotSitePage: {
    title: 'Ofertas Exclusivas',
    address: '/preco-exclusivo/:id',
    load: () => import('./PplHotSitePage'),
  },
}
