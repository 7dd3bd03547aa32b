import { useSyncExternalStore } from 'react'
import { scope } from '#/appConfig/scope'
import type { ProductController } from '#/home/controllers/ProductController'

/** One value of the home's controller, such as a list; redraws only when that value is another. */
export function useHome<T>(select: (home: ProductController) => T) {
  const home = scope.productController
  return useSyncExternalStore(home.addListener, () => select(home))
}

/** Whether the store's banners are still on their way. */
export const useAreBannersLoading = () => useHome(home => home.isLoading && !home.bannersLoaded)
