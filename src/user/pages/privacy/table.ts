/*
 * Describes the privacy page and the steps of account deletion to the router: parameters, title,
 * address and module of each. The keys of the type and of the table must match, as PageTable is
 * built from PrivacyPages.
 */
import type { NoParams, PageTable } from '#/routes/table'

export type PrivacyPages = {
  PrivacyPage: NoParams
  AccountDeletePage: NoParams
  AccountDeletePassPage: NoParams
  AccountDeleteConfirmPage: NoParams
}

export const privacyPages: PageTable<PrivacyPages> = {
  PrivacyPage: {
    title: 'Minha Privacidade',
    address: '/privacidade',
    // The dynamic import fetches the page's module when load is called, not when this table is
    // imported.
    load: () => import('./PrivacyPage'),
  },
  AccountDeletePage: {
    title: 'Cancelar Sua Conta',
    address: '/privacidade/cancelar-conta',
    load: () => import('./AccountDeletePage'),
  },
  AccountDeletePassPage: {
    title: 'Cancelar Sua Conta',
    address: '/privacidade/cancelar-conta/senha',
    load: () => import('./AccountDeletePassPage'),
  },
  AccountDeleteConfirmPage: {
    title: 'Cancelar Sua Conta',
    address: '/privacidade/cancelar-conta/enviado',
    link: false,
    endsAtSignOut: true,
    load: () => import('./AccountDeleteConfirmPage'),
  },
}
