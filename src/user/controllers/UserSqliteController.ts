import { Data, type FavoriteEntry } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { type CartFavorite, FavoriteSqlite } from '#/user/repository/sqlite/FavoriteSqlite'
import type { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'

/** What the phone itself keeps of a customer. */
export class UserSqliteController {
  saveFavoriteSqLite(favorite: LoginModelFavorite) {
    return hasSucceeded(favorites => favorites.saveFavorite(favorite))
  }

  deleteFavoriteSqLite(...productIds: number[]) {
    return hasSucceeded(favorites => favorites.deleteFavorites(productIds))
  }

  saveFavoriteCartSqLite(items: CartFavorite[]) {
    return hasSucceeded(favorites => favorites.saveFavoriteCart(items))
  }

  /** Brings `Data.favorites` in line with the stored rows, if they can be read; else it stays as it is. */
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

/** The work gives a text when it failed. */
async function hasSucceeded(work: (favorites: FavoriteSqlite) => Promise<unknown>) {
  try {
    return !(await work(FavoriteSqlite.open()))
  } catch {
    return false
  }
}

/** None when the row doesn't read: one bad row must not cost the guest the others. */
function parseFavorite({ productId, favorite }: LoginModelFavorite): FavoriteEntry | undefined {
  const [codProduto, precoTabela, precoVenda, precoBoleto] = [productId, ...favorite.split(';')].map(Number.parseFloat)
  if (!Number.isInteger(codProduto)) return
  if (![precoTabela, precoVenda, precoBoleto].every(Number.isFinite)) return
  return { codProduto, precoTabela, precoVenda, precoBoleto } as FavoriteEntry
}
