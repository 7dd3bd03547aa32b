/*
 * Tells the router about the pages for starting a business: their parameters, titles, addresses
 * and lazy loaders. The form and its result can't be rebuilt from an address alone, so both are
 * marked to end at a reload.
 */
import type { KitToFinance } from '#/products/controllers/business/TalkToSpecialistController'
import type { CallRequestOutcome } from '#/products/controllers/callRequest'
import type { NoParams, PageTable } from '#/routes/table'

export type BusinessPages = {
  BusinessPage: NoParams
  /**
   * `kit` is optional, and the table therefore has one address with a kit and one without.
   */
  BusinessDetailPage: { group: number; kit?: number }
  /**
   * A whole object with products and price, too much for an address, so the table keeps it in
   * memory only.
   */
  BuildBusinessTalkToSpecialistScreen: { kit?: KitToFinance }
  BuildBusinessResultTalkToSpecialistScreen: { outcome: CallRequestOutcome }
}

export const businessPages: PageTable<BusinessPages> = {
  BusinessPage: {
    title: 'Monte seu negócio',
    address: '/monte-seu-negocio',
    load: () => import('./BusinessPage'),
  },
  BusinessDetailPage: {
    title: 'Monte seu negócio',
    address: ['/monte-seu-negocio/grupo/#group/kit/#kit', '/monte-seu-negocio/grupo/#group'],
    load: () => import('./BusinessDetailPage'),
  },
  BuildBusinessTalkToSpecialistScreen: {
    title: 'Fale com um especialista',
    address: '/monte-seu-negocio/especialista',
    load: () => import('./BuildBusinessTalkToSpecialistScreen'),
    memoryOnly: ['kit'],
    endsAtReload: true,
  },
  BuildBusinessResultTalkToSpecialistScreen: {
    title: 'Fale com um especialista',
    address: '/monte-seu-negocio/especialista/enviado',
    load: () => import('./BuildBusinessResultTalkToSpecialistScreen'),
    endsAtReload: true,
  },
}
