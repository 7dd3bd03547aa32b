/*
 * Gives each contact page its title, its address and a `load` function, whose dynamic import
 * fetches the page's code only when it is called.
 */
import type { NoParams, PageTable } from '#/routes/table'

export type ContactUsPages = {
  ServicePage: NoParams
  ContactUsPage: NoParams
}

export const contactUsPages: PageTable<ContactUsPages> = {
  ServicePage: { title: 'Atendimento', address: '/atendimento', load: () => import('./ServicePage') },
  ContactUsPage: {
    title: 'Fale Conosco',
    address: '/atendimento/fale-conosco',
    load: () => import('./ContactUsPage'),
  },
}
