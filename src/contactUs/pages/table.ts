import type { Nothing, PageTable } from '#/routes/table'

export type ContactUsPages = {
  ServicePage: Nothing
  ContactUsPage: Nothing
}

export const contactUsPages: PageTable<ContactUsPages> = {
  ServicePage: { title: 'Atendimento', address: '/atendimento' },
  ContactUsPage: { title: 'Fale Conosco', address: '/atendimento/fale-conosco' },
}
