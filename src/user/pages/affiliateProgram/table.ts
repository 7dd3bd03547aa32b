import type { Gives, Nothing, PageTable } from '#/routes/table'

export type AffiliateProgramPages = {
  AffiliateProgramPage: Nothing
  TermAffiliatesPage: Gives<true>
}

export const affiliateProgramPages: PageTable<AffiliateProgramPages> = {
  AffiliateProgramPage: {
    title: 'Programa Afiliados',
    address: '/programa-afiliados',
    load: () => import('./AffiliateProgramPage').then(m => m.AffiliateProgramPage),
  },
  TermAffiliatesPage: {
    title: 'Programa de Afiliados',
    address: '/programa-afiliados/termos',
    endsAtReload: true,
    load: () => import('./TermAffiliatesPage').then(m => m.TermAffiliatesPage),
  },
}
