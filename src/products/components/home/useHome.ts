import { useSyncExternalStore } from 'react'
import { scope } from '#/appConfig/scope'
import type { ProductController } from '#/products/controllers/ProductController'

/** One value of the home's controller, such as a list; redraws only when that value is another. */
export function useHome<T>(select: (home: ProductController) => T) {
  const home = scope.productController
  return useSyncExternalStore(home.addListener, () => select(home))
}
