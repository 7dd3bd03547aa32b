/*
 * Registers the voucher page with its optional company code, title, address and lazy import.
 */
import type { PageTable } from '#/routes/table'

export type ValleysPages = {
  MyValleysPage: { companyCode?: number }
}

export const valleysPages: PageTable<ValleysPages> = {
  MyValleysPage: { title: 'Meus Vales', address: '/vales', load: () => import('./MyValleysPage') },
}
