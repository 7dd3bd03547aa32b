/*
 * Declares the parameters, titles and addresses of the two points pages; `load` imports a page's
 * module only when called.
 */
import type { NoParams, PageTable } from '#/routes/table'

export type KudoraPages = {
  KudoraPage: { companyCode?: number }
  KudoraRegulation: NoParams
}

export const kudoraPages: PageTable<KudoraPages> = {
  KudoraPage: { title: 'Meus Kudora', address: '/meus-kudora', load: () => import('./KudoraPage') },
  KudoraRegulation: {
    title: 'Meus Kudora',
    address: '/meus-kudora/regulamento',
    load: () => import('./KudoraRegulation'),
  },
}
