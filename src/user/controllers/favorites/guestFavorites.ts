import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { storage } from '#/platform/storage'
import { addAllFavorite } from '#/user/repository/favorites'
import { FavoriteSqlite } from '#/user/repository/sqlite/FavoriteSqlite'
import { UserSqliteController } from '../UserSqliteController'

const ignoreError = () => undefined

/** Gives the customer what they marked as a guest. What the service refuses stays on the phone and is offered again at the next start. */
export async function sendGuestFavorites(code: number) {
  const phone = new UserSqliteController()
  if (!(await phone.getFavoriteSqLite())) return
  const brought = Data.favorites
  if (brought.length) {
    const outcome = await addAllFavorite(code, brought).catch(ignoreError)
    // whoever has come since marks products of their own
    if (!outcome?.response || scope.userController.code !== code) return
    if (!(await phone.deleteFavoriteSqLite(...brought.map(({ codProduto }) => codProduto)))) return
  }
  storage.set('areFavoritesLeft', 'no')
  // a heart may have been given meanwhile
  await phone.getFavoriteSqLite()
  if (Data.favorites.length) storage.set('areFavoritesLeft', 'yes')
}

export const clearGuestFavorites = () => FavoriteSqlite.open().deleteAllFavorite().catch(ignoreError)
