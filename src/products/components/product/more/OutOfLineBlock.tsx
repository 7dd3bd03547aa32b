import { trackAndOpenSimilar } from '#/products/controllers/product/openSimilar'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { Alternatives } from './Alternatives'

/** In place of the buying blocks when the product won't come back. */
export function OutOfLineBlock({ controller: { product } }: { controller: ProductDetailController }) {
  if (!product) return null
  return (
    <Alternatives
      similarProduct={product.outOfLineSimilar}
      similarProducts={product.similarProducts}
      onOpenSimilar={trackAndOpenSimilar}
    />
  )
}
