import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'

export function OutOfStockBlock(_: { controller: ProductDetailController }) {
  return null
}
