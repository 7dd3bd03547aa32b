/*
 * Maps each page of the catalogue and the search to its parameters, its address and the import
 * that loads its component. `SearchPages` gives the parameter types, and `PageTable` holds the
 * entries of `searchPages` to them.
 */
import type { ProductPage } from '#/products/components/grid/PagedProducts'
import type { Nothing, PageTable } from '#/routes/table'

export type SearchPages = {
  CategoriesPage: Nothing
  SubCategoriePage: { categoryId: number; title: string; slug: string }
  SubCategorieProductsPage: {
    categoryId: number
    subCategoryId: number
    title: string
    slug: string
    /** On its way since the tap that opens the page. */
    firstPage?: Promise<ProductPage | undefined>
  }
  SectorProductsPage: { categoryId: number; subCategoryId: number; sectorId: number; title: string; slug: string }
  SearchPage: { brand?: string; hotSite?: string }
}

export const searchPages: PageTable<SearchPages> = {
  CategoriesPage: {
    title: 'Categorias',
    address: () => '/categorias',
    // The import runs when `load` is called, not when this table is read. `then` picks the
    // component, which is a named export.
    load: () => import('#/categories/pages/CategoriesPage').then(m => m.CategoriesPage),
  },
  SubCategoriePage: {
    title: 'Categoria',
    // A slug may contain characters that would split the path: category 5 with the slug "a/b"
    // gives `/categorias/5/a%2Fb`. The title isn't part of the address.
    address: ({ categoryId, slug }) => `/categorias/${categoryId}/${encodeURIComponent(slug)}`,
    load: () => import('#/subCategory/pages/SubCategoriePage').then(m => m.SubCategoriePage),
  },
  SubCategorieProductsPage: {
    title: 'Produtos',
    // `firstPage` is left out, since a promise can't be written into an address.
    address: ({ categoryId, subCategoryId, slug }) => `/subcategorias/${categoryId}/${subCategoryId}/${encodeURIComponent(slug)}`,
    load: () => import('#/subCategory/pages/SubCategorieProductsPage').then(m => m.SubCategorieProductsPage),
    handed: ['firstPage'],
  },
  SectorProductsPage: {
    title: 'Produtos',
    address: ({ categoryId, subCategoryId, sectorId, slug }) =>
      `/setor/${categoryId}/${subCategoryId}/${sectorId}/${encodeURIComponent(slug)}`,
    load: () => import('#/subCategory/pages/SectorProductsPage').then(m => m.SectorProductsPage),
  },
  SearchPage: {
    title: 'Busca',
    // A hot site wins if both parameters are set. With neither, the address is `/busca?q=`,
    // because `encodeURIComponent(undefined)` would give the text "undefined".
    address: ({ brand, hotSite }) =>
      hotSite ? `/hotsite/${encodeURIComponent(hotSite)}` : `/busca?q=${encodeURIComponent(brand ?? '')}`,
    load: () => import('./pages/SearchPage').then(m => m.SearchPage),
  },
}
