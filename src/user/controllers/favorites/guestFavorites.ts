import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { storage } from '#/platform/storage'
import { addAllFavorite } from '#/user/repository/favorites'
import { FavoriteSqlite } from '#/user/repository/sqlite/FavoriteSqlite'
import { UserSqliteController } from '../UserSqliteController'

const unheard = () => undefined

/** Gives the customer what they marked as a guest. What the service refuses stays on the phone and is offered again at the next start. */
export async function handOverFavorites(code: number) {
  await new UserSqliteController().getFavoriteSqLite()
  if (!Data.favorites.length) return
  storage.set('areFavoritesLeft', 'yes')
  const outcome = await addAllFavorite(code, Data.favorites).catch(unheard)
  // whoever has come since marks products of their own
  if (!outcome?.response || scope.userController.code !== code) return
  storage.set('areFavoritesLeft', 'no')
  Data.favorites = []
  scope.favoritesController?.notifyListeners()
  await forgetFavorites()
}

export async function forgetFavorites() {
  const favorites = await FavoriteSqlite.open().catch(unheard)
  await favorites?.deleteAllFavorite().catch(unheard)
}
