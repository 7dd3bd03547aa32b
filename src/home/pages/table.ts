/*
 * Maps each page of the home section to its title, its address and a function that imports its
 * module, so the import runs only when load is called. HomePages declares the parameters that each
 * entry's page takes.
 */
import type { ProductHomeModel } from '#/home/models/ProductHomeModel'
import type { NoParams, PageTable } from '#/routes/table'

export type HomePages = {
  HomePage: NoParams
  ShowCaseSeeMorePage: { title: string; products: ProductHomeModel[] }
  LockPage: NoParams
}

export const homePages: PageTable<HomePages> = {
  HomePage: { title: 'Início', address: '/', load: () => import('./HomePage'), link: false },
  ShowCaseSeeMorePage: {
    title: 'Ofertas',
    address: '/ofertas',
    load: () => import('./ShowCaseSeeMorePage'),
    memoryOnly: ['products'],
    endsAtReload: true,
  },
  LockPage: {
    title: 'Atualização',
    address: '/atualizar',
    load: () => import('#/appConfig/LockPage'),
    endsAtReload: true,
  },
}
