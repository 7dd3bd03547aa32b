import type { PageTable } from '#/routes/table'

export type SearchPages = {
  SearchPage: {
    brand?: string
    hotSite?: string
    /** Searched for on the page itself: it is still there after a reload. */
    text?: string
  }
}

export const searchPages: PageTable<SearchPages> = {
  SearchPage: {
    title: 'Busca',
    address: ['/hotsite/:hotSite', '/busca?q=:brand', '/busca?q=:text', '/busca'],
    load: () => import('./SearchPage').then(m => m.SearchPage),
  },
}
