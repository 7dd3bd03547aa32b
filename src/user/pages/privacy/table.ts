import type { Nothing, PageTable } from '#/routes/table'

export type PrivacyPages = {
  PrivacyPage: Nothing
  AccountDeletePage: Nothing
  AccountDeletePassPage: Nothing
  AccountDeleteConfirmPage: Nothing
}

export const privacyPages: PageTable<PrivacyPages> = {
  PrivacyPage: { title: 'Minha Privacidade', address: '/privacidade' },
  AccountDeletePage: { title: 'Cancelar Sua Conta', address: '/privacidade/cancelar-conta' },
  AccountDeletePassPage: { title: 'Cancelar Sua Conta', address: '/privacidade/cancelar-conta/senha' },
  AccountDeleteConfirmPage: { title: 'Cancelar Sua Conta', address: '/privacidade/cancelar-conta/enviado', link: false },
}
