/*
 * Declares the three pages for sub-categories and their products: the parameters each one takes,
 * its addresses and how its code is loaded. Each has a longer address with the slug and a shorter
 * one without it.
 */
import type { FetchPage } from '#/core/PagedProducts'
import type { PageTable } from '#/routes/table'

/**
 * The names here must match the keys of the table below. Parameters typed as numbers appear in the
 * addresses after "#", the slug after ":".
 */
export type SubCategoryPages = {
  SubCategoriePage: { categoryId: number; title: string; slug: string }
  SubCategorieProductsPage: {
    categoryId: number
    subCategoryId: number
    title: string
    slug: string
    /** The request for the first products. It was sent on the tap that opened this page. */
    firstPage?: ReturnType<FetchPage>
  }
  SectorProductsPage: { categoryId: number; subCategoryId: number; sectorId: number; title: string; slug: string }
}

const link = { title: 'Torvale', slug: '' }

export const subCategoryPages: PageTable<SubCategoryPages> = {
  SubCategoriePage: {
    title: 'Categoria',
    address: ['/categorias/#categoryId/:slug', '/categorias/#categoryId'],
    // The dynamic import loads the page's module only when `load` is called.
    load: () => import('./SubCategoriePage'),
    link,
  },
  SubCategorieProductsPage: {
    title: 'Produtos',
    address: ['/subcategorias/#categoryId/#subCategoryId/:slug', '/subcategorias/#categoryId/#subCategoryId'],
    load: () => import('./SubCategorieProductsPage'),
    memoryOnly: ['firstPage'],
    link,
  },
  SectorProductsPage: {
    title: 'Produtos',
    address: ['/setor/#categoryId/#subCategoryId/#sectorId/:slug', '/setor/#categoryId/#subCategoryId/#sectorId'],
    load: () => import('./SectorProductsPage'),
    link,
  },
}
