/*
 * Registers the categories page; its module is imported only when load is called.
 */
import type { NoParams, PageTable } from '#/routes/table'

export type CategoriesPages = {
  CategoriesPage: NoParams
}

export const categoriesPages: PageTable<CategoriesPages> = {
  CategoriesPage: {
    title: 'Categorias',
    address: '/categorias',
    load: () => import('./CategoriesPage'),
  },
}
