/*
 * Registers the two store pages with their params, titles and addresses, and imports the code of a
 * page only when its `load` is called.
 */
import type { NoParams, PageTable } from '#/routes/table'
import type { StoreModel } from '#/stores/models/StoreModel'

export type StoresPages = {
  StoresPage: NoParams
  StoreDetailPage: { store: StoreModel }
}

export const storesPages: PageTable<StoresPages> = {
  StoresPage: { title: 'Nossas Lojas', address: '/lojas', load: () => import('./StoresPage') },
  StoreDetailPage: {
    title: 'Nossas Lojas',
    address: '/lojas/detalhes',
    load: () => import('./StoreDetailPage'),
    memoryOnly: ['store'],
    endsAtReload: true,
  },
}
