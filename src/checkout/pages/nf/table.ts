/*
 * Declares the page of the invoice form, which needs `fromSummary` and ends at a reload.
 */
import type { PageTable } from '#/routes/table'

export type NfPages = {
  NFPage: { fromSummary: boolean }
}

export const nfPages: PageTable<NfPages> = {
  NFPage: {
    title: 'Dados Nota Fiscal',
    address: '/carrinho/nota-fiscal',
    load: () => import('./NFPage'),
    endsAtReload: true,
  },
}
