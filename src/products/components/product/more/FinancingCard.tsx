import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'

export function FinancingCard(_: { controller: ProductDetailController }) {
  return null
}
