import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { addAllFavorite } from '#/user/repository/favorites'
import { FavoriteSqlite } from '#/user/repository/sqlite/FavoriteSqlite'
import { setFlag } from '../signInFlags'
import { loadGuestFavorites, UserSqliteController } from '../UserSqliteController'

const ignoreError = () => undefined

/**
 * Adds a guest's favourites to the account that they have signed in to. If that fails, the app tries again when it next starts.
 */
export async function sendGuestFavorites(code: number) {
  const areLoaded = await loadGuestFavorites()
  if (!areLoaded) return
  const favoritesToSend = Data.favorites
  if (favoritesToSend.length) {
    const areSaved = await addAllFavorite(code, favoritesToSend).catch(() => false)
    // after a sign-out, delete nothing from the phone: the favourites there may be somebody else's by now
    if (!areSaved || scope.userController.code !== code) return
    const sentProducts = favoritesToSend.map(({ codProduto }) => codProduto)
    const isPhoneCleared = await new UserSqliteController().deleteFavoriteSqLite(...sentProducts)
    if (!isPhoneCleared) return
  }
  // The account has all favourites now, except those that were added meanwhile: load these, and set the flag again if there are
  // any. Clear it before the loading, not afterwards, because a favourite that is added during the loading also sets it.
  setFlag('hasUnsentFavorites', false)
  await loadGuestFavorites()
  if (Data.favorites.length) setFlag('hasUnsentFavorites', true)
}

export const clearPhoneFavorites = () => FavoriteSqlite.open().deleteAllFavorite().catch(ignoreError)
