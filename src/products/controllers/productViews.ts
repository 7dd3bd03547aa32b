import { ValueNotifier } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'

interface ProductView {
  /** `undefined` for a guest. */
  user: UserModel | undefined
  productId: number
  price: number
}

/**
 * The product that was viewed last. When this changes, the home page reports the view to the recommendation service. For a
 * signed-in customer, it then reloads the recommended products.
 */
export const lastProductView = new ValueNotifier<ProductView | undefined>(undefined)
