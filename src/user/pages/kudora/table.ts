import type { Nothing, PageTable } from '#/routes/table'

export type KudoraPages = {
  KudoraPage: { companyCode?: number }
  KudoraRegulation: Nothing
}

export const kudoraPages: PageTable<KudoraPages> = {
  KudoraPage: { title: 'Meus Kudora', address: '/meus-kudora' },
  KudoraRegulation: { title: 'Meus Kudora', address: '/meus-kudora/regulamento' },
}
