import type { CheckoutController } from '#/checkout/controllers/CheckoutController'
import type { ProductController } from '#/home/controllers/ProductController'
import type { NavigatorStateKVO } from '#/routes/NavigatorStateKVO'
import type { FavoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { UserController } from '#/user/controllers/UserController'
import type { ThemeModel } from './ThemeModel'

/** The long-lived controllers. `main` fills it once, before the first page; tests put in what they need. */
export interface Scope {
  themeModel: ThemeModel
  navigatorState: NavigatorStateKVO
  userController: UserController
  /** None until the first heart is drawn. */
  favoritesController?: FavoritesController
  checkoutController: CheckoutController
  productController: ProductController
}

export const scope = {} as Scope
