import type { NoParams, PageTable } from '#/routes/table'

export type LoginPages = {
  LoginPage: {
    /** Takes its place once somebody has signed in, also after a reload. */
    next?: 'OrderSelectDeliveryPage'
  }
  LoginAccountTypeSelection: NoParams
}

export const loginPages: PageTable<LoginPages> = {
  LoginPage: { title: 'Entrar', address: '/entrar', load: () => import('./LoginPage').then(m => m.LoginPage) },
  LoginAccountTypeSelection: {
    title: 'Criar conta',
    address: '/criar-conta',
    load: () => import('./LoginAccountTypeSelection').then(m => m.LoginAccountTypeSelection),
  },
}
