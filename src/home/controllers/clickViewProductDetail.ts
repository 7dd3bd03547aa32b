import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { fetchShowCasesChaordic } from '#/home/repository/showcases'
import { clickViewProductDetail as report } from '#/products/repository/productViews'
import type { ProductController } from './ProductController'
import { toPersonalShelves } from './recommendedShelves'

/** Reports that a product was looked at; a customer's personal shelves follow. */
export async function clickViewProductDetail(
  controller: ProductController,
  user: UserModel | undefined,
  productId: number,
  price: number,
) {
  await report(user, productId, price).catch(() => undefined)
  if (!user) return
  const recommended = await fetchShowCasesChaordic(user.idClient).catch(() => undefined)
  // someone else may have signed in meanwhile
  if (!recommended || scope.userController.user?.idClient !== user.idClient) return
  controller.customer = user.idClient
  // a shelf that this answer doesn't name stays as it is
  const named = Object.entries(toPersonalShelves(recommended)).filter(([, shelf]) => shelf.length)
  controller.setLists(Object.fromEntries(named))
}
