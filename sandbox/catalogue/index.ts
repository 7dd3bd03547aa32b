import { findProduct } from './products'
import { reviewPage } from './reviews'
import type { Page, Review, ReviewQuery } from './types'

export { homeBanners } from './banners'
export { picture } from './pictures'
export { categories, findProduct, products } from './products'
export { showcases } from './showcases'
export type * from './types'
export { brands, sellers } from './vendors'

/** One page of a product's reviews, newest first; empty for an unknown product. */
export function getReviews(code: number, query?: ReviewQuery): Page<Review> {
  const product = findProduct(code)
  return product ? reviewPage(product, query) : { items: [], total: 0, totalPages: 0 }
}
