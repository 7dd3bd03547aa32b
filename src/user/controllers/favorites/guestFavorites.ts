import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { storage } from '#/platform/storage'
import { addAllFavorite } from '#/user/repository/favorites'
import { FavoriteSqlite } from '#/user/repository/sqlite/FavoriteSqlite'
import { UserSqliteController } from '../UserSqliteController'

const ignoreError = () => undefined

/** Adds a guest's favourites to the account that they have signed in to. If that fails, the next start tries again. */
export async function sendGuestFavorites(code: number) {
  const phoneFavorites = new UserSqliteController()
  if (!(await phoneFavorites.getFavoriteSqLite())) return
  const { favorites } = Data
  if (favorites.length) {
    const outcome = await addAllFavorite(code, favorites).catch(ignoreError)
    // if the customer has changed, the favourites on the phone are somebody else's by now
    if (!outcome?.response || scope.userController.code !== code) return
    if (!(await phoneFavorites.deleteFavoriteSqLite(...favorites.map(({ codProduto }) => codProduto)))) return
  }
  storage.set('areFavoritesLeft', 'no')
  // the customer may have added another one while the request was running
  await phoneFavorites.getFavoriteSqLite()
  if (Data.favorites.length) storage.set('areFavoritesLeft', 'yes')
}

export const clearGuestFavorites = () => FavoriteSqlite.open().deleteAllFavorite().catch(ignoreError)
