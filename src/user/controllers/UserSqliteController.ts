import { Data, type FavoriteEntry } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { type CartFavorite, FavoriteSqlite } from '#/user/repository/sqlite/FavoriteSqlite'
import type { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'

/**
 * Changes the favourites that are stored on this phone, or loads them into `Data.favorites`: a change alone doesn't load them
 * again. Each method returns true if that worked.
 */
export class UserSqliteController {
  saveFavoriteSqLite(favorite: LoginModelFavorite) {
    return tryToChangePhoneFavorites(favorites => favorites.saveFavorite(favorite))
  }

  deleteFavoriteSqLite(...productIds: number[]) {
    return tryToChangePhoneFavorites(favorites => favorites.deleteFavorites(productIds))
  }

  saveFavoriteCartSqLite(items: CartFavorite[]) {
    return tryToChangePhoneFavorites(async favorites => {
      const errorText = await favorites.saveFavoriteCart(items)
      // `tryToChangePhoneFavorites` catches this and returns false
      if (errorText) throw new Error(errorText)
    })
  }

  /** Loads the stored favourites into `Data.favorites`, which stays as it is if they can't be read. */
  async getFavoriteSqLite() {
    try {
      const rows = await FavoriteSqlite.open().getFavorites()
      Data.favorites = rows.flatMap(row => parseFavorite(row) ?? [])
      scope.favoritesController?.notifyListeners()
      return true // the favourites themselves are in `Data.favorites`
    } catch (error) {
      console.error('favorite_db.db', error)
      return false
    }
  }
}

/** Changes the favourites on this phone, then loads them into `Data.favorites` again. Returns false if the change fails. */
export async function changeAndReloadPhoneFavorites(change: (phoneFavorites: UserSqliteController) => Promise<boolean>) {
  const phoneFavorites = new UserSqliteController()
  const isDone = await change(phoneFavorites)
  // this loads the favourites into `Data.favorites`, which all pages show
  if (isDone) await phoneFavorites.getFavoriteSqLite()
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
  const codProduto = Number.parseFloat(productId)
  // `favorite` contains the prices, for example "199.9;180.0;171.0". A missing price becomes `NaN`, like one that can't be read.
  const [precoTabela = Number.NaN, precoVenda = Number.NaN, precoBoleto = Number.NaN] = favorite.split(';').map(Number.parseFloat)
  const entry = { codProduto, precoTabela, precoVenda, precoBoleto }
  const isReadable = Number.isInteger(codProduto) && Object.values(entry).every(Number.isFinite)
  return isReadable ? entry : undefined
}
