/*
 * Registers the warranty pages: the type states which parameters each one takes, and the table
 * gives its title, address and loader. The dynamic imports keep the code of a page out of the
 * initial load until its load function runs.
 */
import type { NoParams, PageTable } from '#/routes/table'

export type GuaranteesPages = {
  MyGuaranteesPage: NoParams
  GuaranteesDetailPage: { customer: number; orderCode: string; orderDate: string }
  GuaranteeInformationsPage: NoParams
}

export const guaranteesPages: PageTable<GuaranteesPages> = {
  MyGuaranteesPage: {
    title: 'Minhas Garantias',
    address: '/garantias',
    load: () => import('./MyGuaranteesPage'),
  },
  GuaranteesDetailPage: {
    title: 'Minhas Garantias',
    address: '/garantias/pedido',
    link: false,
    load: () => import('./GuaranteesDetailPage'),
  },
  GuaranteeInformationsPage: {
    title: 'Garantia Estendida',
    address: '/garantias/informacoes',
    load: () => import('./GuaranteeInformationsPage'),
  },
}
