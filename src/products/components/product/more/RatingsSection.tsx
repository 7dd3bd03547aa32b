import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'

export function RatingsSection(_: { controller: ProductDetailController }) {
  return null
}
