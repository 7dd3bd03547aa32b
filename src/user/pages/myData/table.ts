/*
 * Describes the pages for the customer's own data to the router, each with its title, its address
 * and the import that loads its code.
 */
import type { NoParams, PageTable } from '#/routes/table'

/**
 * None of these pages takes parameters, because they get the customer from `RequireSignIn`.
 */
export type MyDataPages = {
  MyDataPage: NoParams
  ChangeDataPage: NoParams
  ChangeEmailPage: NoParams
  ChangePasswordPage: NoParams
  LoginDevicePage: NoParams
}

/**
 * The imports are dynamic, so the code of a page is requested only when its `load` is called.
 */
export const myDataPages: PageTable<MyDataPages> = {
  MyDataPage: { title: 'Meus Dados', address: '/meus-dados', load: () => import('./MyDataPage') },
  ChangeDataPage: {
    title: 'Alterar Dados Pessoais',
    address: '/meus-dados/alterar',
    load: () => import('./ChangeDataPage'),
  },
  ChangeEmailPage: {
    title: 'Alterar E-mail',
    address: '/meus-dados/email',
    load: () => import('./ChangeEmailPage'),
  },
  ChangePasswordPage: {
    title: 'Alterar Senha',
    address: '/meus-dados/senha',
    load: () => import('./ChangePasswordPage'),
    // changing the password signs the customer out, and there is nothing more to do on this page
    endsAtSignOut: true,
  },
  LoginDevicePage: {
    title: 'Meus Logins',
    address: '/meus-dados/logins',
    load: () => import('./LoginDevicePage'),
  },
}
