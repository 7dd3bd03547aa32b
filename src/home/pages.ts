/*
 * Declares the home's pages twice over: `HomePages` gives the parameters of each page, and
 * `homePages` its title, address and, for some, a loader. The type ties both together, so a new
 * page needs its parameters there before its entry can use them.
 */
import type { Nothing, PageTable } from '#/routes/table'

export type HomePages = {
  HomePage: Nothing
  OutletPage: { isTab: boolean }
  PrizeDrawPage: Nothing
  HotsitePrizeDraw: Nothing
  /**
   * The `id` becomes part of the address: "ofertas-exclusivas" gives
   * "/preco-exclusivo/ofertas-exclusivas".
   */
  PplHotSitePage: { id: string }
  AffiliateHotSitePage: Nothing
  ModalAffiliateProgramPage: Nothing
  StoresPage: Nothing
  LivePage: Nothing
  LockPage: Nothing
}

export const homePages: PageTable<HomePages> = {
  HomePage: { title: 'Início', address: () => '/', load: () => import('./pages/HomePage').then(m => m.HomePage) },
  OutletPage: { title: 'Outlet', address: () => '/outlet' },
  PrizeDrawPage: { title: 'Promoção', address: () => '/promocao' },
  HotsitePrizeDraw: { title: 'Promoção', address: () => '/promocao/site' },
  PplHotSitePage: { title: 'Preço exclusivo', address: ({ id }) => `/preco-exclusivo/${id}` },
  AffiliateHotSitePage: { title: 'Programa de afiliados', address: () => '/afiliados' },
  ModalAffiliateProgramPage: { title: 'Programa de Afiliados KVO', address: () => '/afiliados/programa' },
  StoresPage: { title: 'Nossas lojas', address: () => '/lojas' },
  LivePage: { title: 'Live', address: () => '/live' },
  LockPage: {
    title: 'Atualização',
    address: () => '/atualizar',
    // The component comes from `appConfig`, not from the home's own pages.
    load: () => import('#/appConfig/LockPage').then(m => m.LockPage),
    endsAtReload: true,
  },
}
