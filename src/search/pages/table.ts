import type { PageTable } from '#/routes/table'

export type SearchPages = {
  SearchPage: {
    /** A brand or, in some links, an ordinary search text. */
    brand?: string
    hotSite?: string
    /** A search text. The page writes each search into this parameter, so that it survives a reload. */
    text?: string
  }
}

export const searchPages: PageTable<SearchPages> = {
  SearchPage: {
    title: 'Busca',
    address: ['/hotsite/:hotSite', '/busca?q=:brand', '/busca?q=:text', '/busca'],
    load: () => import('./SearchPage'),
  },
}
