import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import * as Favorites from '#/user/repository/favorites'
import type { CartFavorite } from '#/user/repository/sqlite/FavoriteSqlite'
import { UserSqliteController } from '../UserSqliteController'

/** The favourite lists of the customer, or what a guest has on this phone. */
export class FavoritesController extends ChangeNotifier {
  /** The lists to choose from, the default one first. */
  productLists: Favorites.FavoritesListModel[] = []
  /** Codes of the ticked ones. */
  checkListIds: number[] = []

  get listsCount() {
    return this.productLists.length
  }

  checkListFavorites = (isTicked: boolean, list: number) => {
    this.checkListIds = isTicked ? this.checkListIds.filter(code => code !== list) : [...this.checkListIds, list]
    this.notifyListeners()
  }

  /** Loads the lists for the products of the cart, with the default one ticked. Gives their number. */
  async getFavoriteListCart() {
    this.productLists = reorderFavoriteList(await Favorites.fetchFavoritesListClient(this.#codClient))
    this.checkListIds = this.productLists.filter(list => list.defaultList).map(list => list.idList)
    this.notifyListeners()
    return this.listsCount
  }

  /** Whether there is a new list; it is ticked then. */
  async addNewListFavorite(nameList: string, isPublic: boolean) {
    const idList = await Favorites.addFavoriteList(this.#codClient, nameList, isPublic)
    if (idList === null) return false
    const lists = [...this.productLists, { idList, nameList, public: isPublic, defaultList: false }]
    this.productLists = reorderFavoriteList(lists.sort((one, other) => other.idList - one.idList))
    // beside a second list the default one is a choice like any other
    this.checkListIds = this.listsCount === 2 ? this.productLists.map(list => list.idList) : [...this.checkListIds, idList]
    this.notifyListeners()
    return true
  }

  /** Puts the products into the ticked lists. Gives what to tell the customer. */
  async addProductsCartFavorites(products: CartFavorite[]) {
    const entries = products.flatMap(({ idSku, listPrice, sellingPrice, value }) =>
      idSku ? [{ codProduto: idSku, precoTabela: listPrice, precoVenda: sellingPrice, precoBoleto: value }] : [],
    )
    const outcome = await Favorites.addProductsCartFavorites(this.#codClient, this.checkListIds, entries)
    if (!outcome?.response) return { isError: true, text: outcome?.message || 'Erro ao adicionar aos favoritos' }
    return { isError: false, text: `${products.length > 1 ? 'Produtos adicionados' : 'Produto adicionado'} aos favoritos.` }
  }

  /** Keeps a guest's products on this phone; whether that worked. */
  async saveFavoriteCartSqLite(products: CartFavorite[]) {
    const phone = new UserSqliteController()
    const isSaved = await phone.saveFavoriteCartSqLite(products)
    if (isSaved) await phone.getFavoriteSqLite()
    return isSaved
  }

  get #codClient() {
    return scope.userController.user!.idClient
  }
}

const reorderFavoriteList = (lists: Favorites.FavoritesListModel[]) => [
  ...lists.filter(list => list.defaultList),
  ...lists.filter(list => !list.defaultList),
]

export const favoritesController = new FavoritesController()
