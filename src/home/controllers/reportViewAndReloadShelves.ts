import { scope } from '#/appConfig/scope'
import type { UserModel } from '#/core/models/UserModel'
import { fetchShowCasesChaordic as fetchRecommendations } from '#/home/repository/showcases'
import { clickViewProductDetail as reportProductView } from '#/products/repository/productViews'
import type { ProductController } from './ProductController'
import { toPersonalShelves } from './recommendedShelves'

/** Reports that a customer has viewed a product. If they are signed in, also reloads their personal shelves. */
export async function reportViewAndReloadShelves(
  controller: ProductController,
  user: UserModel | undefined,
  productId: number,
  price: number,
) {
  await reportProductView(user, productId, price).catch(() => undefined)
  if (!user) return
  const recommended = await fetchRecommendations(user.idClient).catch(() => undefined)
  const isStillSignedIn = scope.userController.user?.idClient === user.idClient
  if (!recommended || !isStillSignedIn) return
  // also removes the shelves of another customer, who may have used the phone before
  controller.changeShelvesOwner(user.idClient)
  // an empty shelf in this answer doesn't replace the one that is shown
  const newShelves = Object.entries(toPersonalShelves(recommended)).filter(([, list]) => list.length > 0)
  controller.setShelves(Object.fromEntries(newShelves))
}
