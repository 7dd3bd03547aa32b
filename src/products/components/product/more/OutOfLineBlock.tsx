import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'

export function OutOfLineBlock(_: { controller: ProductDetailController }) {
  return null
}
