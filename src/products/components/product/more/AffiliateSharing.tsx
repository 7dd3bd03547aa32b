import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'

export function AffiliateSharing(_: { controller: ProductDetailController }) {
  return null
}
