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
    const outcome = await addAllFavorite(code, favoritesToSend).catch(ignoreError)
    // if the customer has signed out meanwhile, the favourites on the phone may be somebody else's by now
    if (!outcome?.isAccepted || scope.userController.code !== code) return
    const sentProducts = favoritesToSend.map(({ codProduto }) => codProduto)
    const isPhoneCleared = await new UserSqliteController().deleteFavoriteSqLite(...sentProducts)
    if (!isPhoneCleared) return
  }
  // Favourites may have been added since this function started, so load them again. Clear the flag before that, not after it: a
  // favourite that is added while they load sets the flag again.
  setFlag('hasUnsentFavorites', false)
  await loadGuestFavorites()
  if (Data.favorites.length) setFlag('hasUnsentFavorites', true)
}

export const clearPhoneFavorites = () => FavoriteSqlite.open().deleteAllFavorite().catch(ignoreError)
