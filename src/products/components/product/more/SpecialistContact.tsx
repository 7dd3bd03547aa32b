import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'

export function SpecialistContact(_: { controller: ProductDetailController }) {
  return null
}
