import { type LocalDatabase, openDatabase } from '#/platform/database'
import { storage } from '#/platform/storage'
import { LoginModelFavorite } from './LoginModelFavorite'

/** What a cart item tells of its product. */
export interface CartFavorite {
  idSku?: number | null
  listPrice: number
  sellingPrice: number
  value: number
}

/** The favourites that a guest has on this phone, one row for each product. */
export class FavoriteSqlite {
  constructor(readonly database: LocalDatabase) {}

  static open() {
    return new FavoriteSqlite(openDatabase('favorite_db.db', 'CREATE TABLE favorites(codProduct TEXT, favorite TEXT)'))
  }

  async getFavorites(): Promise<LoginModelFavorite[]> {
    const rows = await this.database.query('SELECT codProduct, favorite FROM favorites ORDER BY rowid')
    return rows.map(({ codProduct, favorite }) => ({ productId: String(codProduct), favorite: String(favorite) }))
  }

  saveFavorite(favorite: LoginModelFavorite) {
    return this.#insert([favorite])
  }

  deleteFavorites(productIds: number[]) {
    const places = productIds.map(() => '?').join(', ')
    return this.database.run(`DELETE FROM favorites WHERE codProduct IN (${places})`, productIds.map(String))
  }

  deleteAllFavorite() {
    return this.database.run('DELETE FROM favorites')
  }

  /** Gives a text when it failed. */
  async saveFavoriteCart(items: CartFavorite[]) {
    const favorites = items.flatMap(({ idSku, listPrice, sellingPrice, value }) =>
      idSku ? [LoginModelFavorite.of(idSku, listPrice, sellingPrice, value)] : [],
    )
    try {
      if (!favorites.length) throw new Error('no product has a code')
      await this.#insert(favorites)
      console.info('produtos do carrinho salvos no SqLite')
    } catch (error) {
      console.error('Erro ao salvar produtos do carrinho no SqLite. Msg:', error)
      return 'Falha ao adicionar no favorito'
    }
  }

  /** Leaves out the products that are stored already. Whoever is signed in, or signs in next, gets them into their lists. */
  #insert(favorites: LoginModelFavorite[]) {
    storage.set('areFavoritesLeft', 'yes')
    const byProduct = new Map(favorites.map(favorite => [favorite.productId, favorite]))
    const rows = [...byProduct.values()]
    return this.database.run(
      `INSERT INTO favorites SELECT * FROM (VALUES ${rows.map(() => '(?, ?)').join(', ')})
       WHERE column1 NOT IN (SELECT codProduct FROM favorites)`,
      rows.flatMap(({ productId, favorite }) => [productId, favorite]),
    )
  }
}
