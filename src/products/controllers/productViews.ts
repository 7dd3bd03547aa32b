import { ValueNotifier } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'

interface ProductView {
  /** `undefined` for a guest. */
  user: UserModel | undefined
  productId: number
  price: number
}

/** The product that was viewed last. The home listens, because its personal shelves depend on it. */
export const lastProductView = new ValueNotifier<ProductView | undefined>(undefined)
