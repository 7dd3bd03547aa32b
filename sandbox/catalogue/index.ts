import type {
  BannerGroup,
  CatalogueBanner,
  CatalogueBrand,
  CatalogueCategory,
  CatalogueProduct,
  CatalogueSeller,
  Page,
  Review,
  ReviewQuery,
  Showcase,
} from './types'

export type * from './types'

export const products: CatalogueProduct[] = []
export const categories: CatalogueCategory[] = []
export const brands: CatalogueBrand[] = []
export const sellers: CatalogueSeller[] = []
export const showcases: Record<string, Showcase> = {}
export const homeBanners: Partial<Record<BannerGroup, CatalogueBanner[]>> = {}

export function findProduct(code: number): CatalogueProduct | undefined {
  return products.find(product => product.code === code)
}

export function reviewsOf(_code: number, _query: ReviewQuery = {}): Page<Review> {
  return { items: [], total: 0, totalPages: 0 }
}

/** The drawing for a path of the image host, whatever its size folder; undefined when there is none. */
export function picture(_path: string): string | undefined {
  return undefined
}
