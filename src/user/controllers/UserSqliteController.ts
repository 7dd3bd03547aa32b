import { Data, type FavoriteEntry } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { type CartFavorite, FavoriteSqlite } from '#/user/repository/sqlite/FavoriteSqlite'
import type { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'

/** Reads and changes the favourites that are stored on this phone. Each method returns true if that worked. */
export class UserSqliteController {
  saveFavoriteSqLite(favorite: LoginModelFavorite) {
    return changeFavorites(favorites => favorites.saveFavorite(favorite))
  }

  deleteFavoriteSqLite(...productIds: number[]) {
    return changeFavorites(favorites => favorites.deleteFavorites(productIds))
  }

  saveFavoriteCartSqLite(items: CartFavorite[]) {
    return changeFavorites(favorites => favorites.saveFavoriteCart(items))
  }

  /** Loads the stored favourites into `Data.favorites`, which stays as it is if they can't be read. */
  async getFavoriteSqLite() {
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
}

async function changeFavorites(change: (favorites: FavoriteSqlite) => Promise<unknown>) {
  try {
    // only `saveFavoriteCart` returns an error text, the other changes throw
    const errorText = await change(FavoriteSqlite.open())
    return !errorText
  } catch {
    return false
  }
}

/** Returns undefined if a row can't be read, so that the guest keeps the other favourites. */
function parseFavorite({ productId, favorite }: LoginModelFavorite): FavoriteEntry | undefined {
  const codProduto = Number.parseFloat(productId)
  // for example "199.9;180.0;171.0"
  const [precoTabela, precoVenda, precoBoleto] = favorite.split(';').map(Number.parseFloat)
  const entry = { codProduto, precoTabela, precoVenda, precoBoleto }
  const isReadable = Number.isInteger(codProduto) && Object.values(entry).every(Number.isFinite)
  return isReadable ? (entry as FavoriteEntry) : undefined
}
