import { type LocalDatabase, openDatabase } from '#/platform/database'
import { durableStorage } from '#/platform/durableStorage'
import { LoginModelFavorite } from './LoginModelFavorite'

/** The fields of a cart item that a favourite needs. */
export interface CartFavorite {
  idSku?: number | null
  listPrice: number
  sellingPrice: number
  /** The price for a customer who doesn't pay in instalments. */
  value: number
}

/** Stores the favourites of a guest on the phone, one row for each product. `LoginModelFavorite` describes the columns. */
export class FavoriteSqlite {
  constructor(readonly database: LocalDatabase) {}

  static open() {
    return new FavoriteSqlite(openDatabase('favorite_db.db', 'CREATE TABLE favorites(codProduct TEXT, favorite TEXT)'))
  }

  async getFavorites(): Promise<LoginModelFavorite[]> {
    const rows = await this.database.query('SELECT codProduct, favorite FROM favorites ORDER BY rowid')
    // `favorite` contains the product's list price, sale price and cash price: "199.9;180.0;171.0"
    return rows.map(({ codProduct, favorite }) => ({ productId: String(codProduct), favorite: String(favorite) }))
  }

  saveFavorite(favorite: LoginModelFavorite) {
    return this.#insertNewFavorites([favorite])
  }

  deleteFavorites(productIds: number[]) {
    const placeholders = productIds.map(() => '?').join(', ')
    return this.database.run(`DELETE FROM favorites WHERE codProduct IN (${placeholders})`, productIds.map(String))
  }

  deleteAllFavorite() {
    return this.database.run('DELETE FROM favorites')
  }

  /** Adds a cart's products to the guest's favourites. Returns an error text, or undefined if it succeeds. It never throws. */
  async saveFavoriteCart(items: CartFavorite[]) {
    const favorites = items
      .filter(({ idSku }) => idSku)
      .map(({ idSku, listPrice, sellingPrice, value }) => LoginModelFavorite.of(idSku!, listPrice, sellingPrice, value))
    const errorText = 'Falha ao adicionar no favorito'
    if (!favorites.length) return errorText
    // these products come from the cart, which may contain the same one twice: keep one favourite for each
    const favoritesByProduct = new Map(favorites.map(favorite => [favorite.productId, favorite]))
    try {
      await this.#insertNewFavorites([...favoritesByProduct.values()])
      console.info('produtos do carrinho salvos no SqLite')
      return undefined // no error
    } catch (error) {
      console.error('Erro ao salvar produtos do carrinho no SqLite. Msg:', error)
      return errorText
    }
  }

  /** Stores favourites on the phone, except those that it already has. `favorites` must not contain a product twice. */
  #insertNewFavorites(favorites: LoginModelFavorite[]) {
    // The next sign-in sends the favourites to the customer's account. If that fails, this flag makes the app send them later.
    durableStorage.set('areFavoritesLeft', 'yes')
    const placeholders = favorites.map(() => '(?, ?)').join(', ')
    return this.database.run(
      `WITH added(product, prices) AS (VALUES ${placeholders})
       INSERT INTO favorites SELECT * FROM added WHERE product NOT IN (SELECT codProduct FROM favorites)`,
      favorites.flatMap(({ productId, favorite }) => [productId, favorite]),
    )
  }
}
