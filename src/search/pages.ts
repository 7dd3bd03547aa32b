import type { Nothing, PageTable } from '#/routes/table'

export type SearchPages = {
  CategoriesPage: Nothing
  SubCategoriePage: { categoryId: number; title: string; slug: string }
  SubCategorieProductsPage: { categoryId: number; subCategoryId: number; title: string; slug: string }
  SectorProductsPage: { categoryId: number; subCategoryId: number; sectorId: number; title: string; slug: string }
  SearchPage: { brand?: string; hotSite?: string }
}

export const searchPages: PageTable<SearchPages> = {
  CategoriesPage: { title: 'Categorias', address: () => '/categorias' },
  SubCategoriePage: { title: 'Categoria', address: ({ categoryId, slug }) => `/categorias/${categoryId}/${slug}` },
  SubCategorieProductsPage: {
    title: 'Produtos',
    address: ({ categoryId, subCategoryId, slug }) => `/subcategorias/${categoryId}/${subCategoryId}/${slug}`,
  },
  SectorProductsPage: {
    title: 'Produtos',
    address: ({ categoryId, subCategoryId, sectorId, slug }) => `/setor/${categoryId}/${subCategoryId}/${sectorId}/${slug}`,
  },
  SearchPage: {
    title: 'Busca',
    address: ({ brand, hotSite }) =>
      hotSite ? `/hotsite/${encodeURIComponent(hotSite)}` : `/busca?q=${encodeURIComponent(brand ?? '')}`,
  },
}
