/*
 * Registers the affiliate programme page and its terms page, with the parameters or result of
 * each.
 */
import type { NoParams, PageTable, Returns } from '#/routes/table'

export type AffiliateProgramPages = {
  AffiliateProgramPage: NoParams
  /**
   * `true` is the one value it can return; cancelling closes it without a value.
   */
  TermAffiliatesPage: Returns<true>
}

export const affiliateProgramPages: PageTable<AffiliateProgramPages> = {
  AffiliateProgramPage: {
    title: 'Programa Afiliados',
    address: '/programa-afiliados',
    load: () => import('./AffiliateProgramPage'),
  },
  TermAffiliatesPage: {
    title: 'Programa de Afiliados',
    address: '/programa-afiliados/termos',
    endsAtReload: true,
    load: () => import('./TermAffiliatesPage'),
  },
}
