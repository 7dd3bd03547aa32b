import { useSyncExternalStore } from 'react'
import { scope } from '#/appConfig/scope'
import type { ProductController } from '#/home/controllers/ProductController'

/** Returns one value of the home's controller, such as a list. The component is drawn again only if that value changes. */
export function useHomeValue<T>(select: (home: ProductController) => T) {
  const home = scope.productController
  return useSyncExternalStore(home.addListener, () => select(home))
}

export const useAreBannersLoading = () => useHomeValue(home => home.isLoading && !home.bannersLoaded)
