import type { KitToFinance } from '#/products/controllers/business/TalkToSpecialistController'
import type { RequestOutcome } from '#/products/controllers/callRequest'
import type { Nothing, PageTable } from '#/routes/table'

export type BusinessPages = {
  BusinessPage: Nothing
  BusinessDetailPage: { group: number; kit?: number }
  /** To be called back by a specialist, or else about financing the kit. */
  BuildBusinessTalkToSpecialistScreen: { kit?: KitToFinance }
  BuildBusinessResultTalkToSpecialistScreen: { outcome: RequestOutcome }
}

export const businessPages: PageTable<BusinessPages> = {
  BusinessPage: {
    title: 'Monte seu negócio',
    address: '/monte-seu-negocio',
    load: () => import('./BusinessPage').then(m => m.BusinessPage),
  },
  BusinessDetailPage: {
    title: 'Monte seu negócio',
    address: ['/monte-seu-negocio/grupo/#group/kit/#kit', '/monte-seu-negocio/grupo/#group'],
    load: () => import('./BusinessDetailPage').then(m => m.BusinessDetailPage),
  },
  BuildBusinessTalkToSpecialistScreen: {
    title: 'Fale com um especialista',
    address: '/monte-seu-negocio/especialista',
    load: () => import('./BuildBusinessTalkToSpecialistScreen').then(m => m.BuildBusinessTalkToSpecialistScreen),
    handed: ['kit'],
    endsAtReload: true,
  },
  BuildBusinessResultTalkToSpecialistScreen: {
    title: 'Fale com um especialista',
    address: '/monte-seu-negocio/especialista/enviado',
    load: () => import('./BuildBusinessResultTalkToSpecialistScreen').then(m => m.BuildBusinessResultTalkToSpecialistScreen),
    endsAtReload: true,
  },
}
