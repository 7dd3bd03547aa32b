import type { Nothing, PageTable } from '#/routes/table'

export type StoresPages = {
  StoresPage: Nothing
  StoreDetailPage: Nothing
}

export const storesPages: PageTable<StoresPages> = {
  StoresPage: { title: 'Nossas Lojas', address: '/lojas' },
  StoreDetailPage: { title: 'Nossas Lojas', address: '/lojas/detalhes', endsAtReload: true },
}
