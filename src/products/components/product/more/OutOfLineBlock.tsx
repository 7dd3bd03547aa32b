import { trackAndOpenSimilarProduct } from '#/products/controllers/product/openSimilarProduct'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { Alternatives } from './Alternatives'

/** Recommends other products. If a discontinued product is sold out, its page shows this instead of the options for buying it. */
export function OutOfLineBlock({ controller: { product } }: { controller: ProductDetailController }) {
  if (!product) return null
  return (
    <Alternatives
      similarProduct={product.outOfLineSimilar}
      similarProducts={product.similarProducts}
      onOpenSimilar={trackAndOpenSimilarProduct}
    />
  )
}
