import type { NoParams, PageTable } from '#/routes/table'

export type HomePages = {
  HomePage: NoParams
  LockPage: NoParams
}

export const homePages: PageTable<HomePages> = {
  HomePage: { title: 'Início', address: '/', load: () => import('./HomePage').then(m => m.HomePage), link: false },
  LockPage: {
    title: 'Atualização',
    address: '/atualizar',
    load: () => import('#/appConfig/LockPage').then(m => m.LockPage),
    endsAtReload: true,
  },
}
