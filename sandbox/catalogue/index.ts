import { findProduct } from './products'
import { getReviewPage } from './reviews'
import type { Page, Review, ReviewQuery } from './types'

export { homeBanners } from './banners'
export { picture } from './pictures'
export { categories, findProduct, products } from './products'
export { showcases } from './showcases'
export type * from './types'
export { brands, sellers } from './vendors'

/** Returns one page of a product's reviews, the newest first. Empty if there is no such product. */
export function getReviews(code: number, query?: ReviewQuery): Page<Review> {
  const product = findProduct(code)
  return product ? getReviewPage(product, query) : { items: [], total: 0, totalPages: 0 }
}
