import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import type { ProductController } from '#/home/controllers/ProductController'
import type { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import type { FavoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { UserController } from '#/user/controllers/UserController'
import type { ThemeModel } from './ThemeModel'

/** The controllers that all pages share. `startApp` creates them before the first page. A test creates only what it needs. */
interface Scope {
  themeModel: ThemeModel
  navigatorState: NavigatorStateKVO
  userController: UserController
  /** Undefined until `getFavoritesController()` is called for the first time. */
  favoritesController?: FavoritesController
  checkoutController: CheckoutController
  productController: ProductController
}

export const scope = {} as Scope
