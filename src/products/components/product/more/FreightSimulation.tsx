import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'

export function FreightSimulation(_: { controller: ProductDetailController }) {
  return null
}
