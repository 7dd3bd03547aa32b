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
    load: () => import('./PrivacyPage').then(m => m.PrivacyPage),
  },
  AccountDeletePage: {
    title: 'Cancelar Sua Conta',
    address: '/privacidade/cancelar-conta',
    load: () => import('./AccountDeletePage').then(m => m.AccountDeletePage),
  },
  AccountDeletePassPage: {
    title: 'Cancelar Sua Conta',
    address: '/privacidade/cancelar-conta/senha',
    load: () => import('./AccountDeletePassPage').then(m => m.AccountDeletePassPage),
  },
  AccountDeleteConfirmPage: {
    title: 'Cancelar Sua Conta',
    address: '/privacidade/cancelar-conta/enviado',
    link: false,
    endsWithCustomer: true,
    load: () => import('./AccountDeleteConfirmPage').then(m => m.AccountDeleteConfirmPage),
  },
}
