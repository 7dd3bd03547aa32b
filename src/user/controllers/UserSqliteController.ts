import { Data, type FavoriteEntry } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { type CartFavorite, FavoriteSqlite } from '#/user/repository/sqlite/FavoriteSqlite'
import type { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'

/**
 * Changes the favourites on this phone. After a change, call `getFavoriteSqLite` to load them into `Data.favorites`, which
 * doesn't change by itself. Each method returns true if it succeeds.
 */
export class UserSqliteController {
  saveFavoriteSqLite(favorite: LoginModelFavorite) {
    return tryToChangePhoneFavorites(favorites => favorites.saveFavorite(favorite))
  }

  deleteFavoriteSqLite(...productIds: number[]) {
    return tryToChangePhoneFavorites(favorites => favorites.deleteFavorites(productIds))
  }

  /** Saves the cart's products as favourites. */
  saveFavoriteCartSqLite(items: CartFavorite[]) {
    return tryToChangePhoneFavorites(async favorites => {
      const errorText = await favorites.saveFavoriteCart(items)
      // `tryToChangePhoneFavorites` catches this and returns false
      if (errorText) throw new Error(errorText)
    })
  }

  getFavoriteSqLite() {
    return loadGuestFavorites()
  }
}

/** Loads the favourites on this phone into `Data.favorites`. If they can't be read, leaves it as it is and returns false. */
export async function loadGuestFavorites() {
  try {
    const rows = await FavoriteSqlite.open().getFavorites()
    Data.favorites = rows.flatMap(row => parseFavorite(row) ?? [])
    scope.favoritesController?.notifyListeners()
    return true
  } catch (error) {
    console.error('favorite_db.db', error)
    return false
  }
}

/** Changes the favourites on this phone, then loads them into `Data.favorites` again. Returns false if the change fails. */
export async function changeAndReloadPhoneFavorites(change: (phoneFavorites: UserSqliteController) => Promise<boolean>) {
  const isDone = await change(new UserSqliteController())
  if (isDone) await loadGuestFavorites()
  return isDone
}

async function tryToChangePhoneFavorites(change: (favorites: FavoriteSqlite) => Promise<unknown>) {
  try {
    await change(FavoriteSqlite.open())
    return true
  } catch {
    return false
  }
}

/** Returns undefined if a row can't be read, so that the guest keeps the other favourites. */
function parseFavorite({ productId, favorite }: LoginModelFavorite): FavoriteEntry | undefined {
  const [listPrice = '', salePrice = '', cashPrice = ''] = favorite.split(';') // for example "199.9;180.0;171.0"
  const entry = {
    codProduto: Number.parseFloat(productId),
    precoTabela: Number.parseFloat(listPrice),
    precoVenda: Number.parseFloat(salePrice),
    precoBoleto: Number.parseFloat(cashPrice),
  }
  const isReadable = Number.isInteger(entry.codProduto) && Object.values(entry).every(Number.isFinite)
  return isReadable ? entry : undefined
}
