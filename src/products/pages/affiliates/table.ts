/*
 * Gives the two affiliate pages their titles, addresses and loaders.
 */
import type { NoParams, PageTable } from '#/routes/table'

export type AffiliatesPages = {
  AffiliateHotSitePage: NoParams
  ModalAffiliateProgramPage: NoParams
}

export const affiliatesPages: PageTable<AffiliatesPages> = {
  AffiliateHotSitePage: {
    title: 'Programa de afiliados',
    address: '/afiliados',
    // The dynamic import lets the page's code wait until `load` is called.
    load: () => import('./AffiliateHotSitePage'),
  },
  ModalAffiliateProgramPage: {
    title: 'Programa de Afiliados KVO',
    address: '/afiliados/programa',
    load: () => import('./ModalAffiliateProgramPage'),
  },
}
