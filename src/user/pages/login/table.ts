import type { NoParams, PageTable } from '#/routes/table'

export type LoginPages = {
  LoginPage: {
    /** The page that replaces this one after the sign-in, even if the app was reloaded in between. */
    next?: 'OrderSelectDeliveryPage'
  }
  LoginAccountTypeSelection: NoParams
}

export const loginPages: PageTable<LoginPages> = {
  LoginPage: { title: 'Entrar', address: '/entrar', load: () => import('./LoginPage') },
  LoginAccountTypeSelection: {
    title: 'Criar conta',
    address: '/criar-conta',
    load: () => import('./LoginAccountTypeSelection'),
  },
}
