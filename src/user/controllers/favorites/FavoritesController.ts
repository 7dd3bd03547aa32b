import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { Result } from '#/core/models/Result'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { sendAndVerify } from '#/user/repository/outcome'
import type { CartFavorite } from '#/user/repository/sqlite/FavoriteSqlite'
import { UserSqliteController } from '../UserSqliteController'
import { callFavoritesService } from './callFavoritesService'

/** The customer's lists of favourites, with the ticks for a product. Also changes a guest's favourites on this phone. */
export class FavoritesController extends ChangeNotifier {
  /** The customer's lists, the default one first. */
  productLists: FavoritesListModel[] = []
  /** The codes of the ticked lists. */
  checkListIds: number[] = []
  /** The typed name of a new list. It stays until the list is created, also if the dialog is closed or the service fails. */
  newListName = ''

  #customer = this.#codClient
  #startRequest = createNewestRequestTracker()

  constructor() {
    super()
    scope.userController.addListener(this.#handleCustomerChange)
  }

  /** Removes the data of the previous customer. */
  #handleCustomerChange = () => {
    if (this.#customer === this.#codClient) return
    this.#customer = this.#codClient
    this.newListName = ''
    this.#setLists([], [])
  }

  get listsCount() {
    return this.productLists.length
  }

  /** Ticks a list or, if it was ticked before, unticks it. */
  checkListFavorites = (wasTicked: boolean, list: number) => {
    this.checkListIds = wasTicked ? this.checkListIds.filter(code => code !== list) : [...this.checkListIds, list]
    this.notifyListeners()
  }

  /** Loads the lists in advance: a tap on a heart opens a dialog only if there are several. */
  async preloadLists() {
    if (this.listsCount) return
    const lists = (await callFavoritesService((repository, customer) => repository.fetchFavoritesListClient(customer)))?.value
    // a tap may have loaded them in the meantime
    if (lists && !this.listsCount) this.#setLists(lists, [])
  }

  /** Loads the lists for the products of the cart and ticks the default one. Returns the number of lists, 0 if that fails. */
  getFavoriteListCart() {
    return this.#loadLists((repository, customer) => repository.fetchFavoritesListClient(customer), getDefaultListIds)
  }

  /**
   * Loads the lists for a product and ticks those that contain it or, if none does, the default one. Returns the number of lists,
   * 0 if that fails.
   */
  getFavoritesListProduct(product: number) {
    return this.#loadLists(
      (repository, customer) => repository.favoritesListProduct(customer, product),
      lists => {
        const listsWithProduct = lists.filter(list => list.holdsProduct).map(list => list.idList)
        return listsWithProduct.length ? listsWithProduct : getDefaultListIds(lists)
      },
    )
  }

  /** Adds a new list and ticks it. */
  addNewListFavorite(list: FavoritesListModel) {
    const lists = [list, ...this.productLists].sort((one, other) => other.idList - one.idList)
    // until now there was no choice but the default list, so that one is ticked too
    const isSecondList = lists.length === 2
    this.#setLists(lists, isSecondList ? lists.map(({ idList }) => idList) : [...this.checkListIds, list.idList])
  }

  /** Adds the products to the ticked lists. Returns the notice for the customer. */
  async addProductsCartFavorites(products: (CartFavorite & { productId: number })[]) {
    const entries = products.flatMap(({ idSku, listPrice, sellingPrice, value }) =>
      idSku ? [{ codProduto: idSku, precoTabela: listPrice, precoVenda: sellingPrice, precoBoleto: value }] : [],
    )
    const lists = this.checkListIds
    const failureText = 'Erro ao adicionar aos favoritos'
    const outcome = await callFavoritesService((repository, customer) => {
      const containsAll = async (list: number) => {
        const { value } = await repository.productsListFavorite(list, 1, 1000)
        return products.every(({ productId }) => value?.products.some(favorite => favorite.productId === productId))
      }
      return sendAndVerify({
        queue: `lists ${customer}`,
        send: () => repository.addProductsCartFavorites(customer, lists, entries),
        isApplied: async () => lists.length > 0 && (await Promise.all(lists.map(containsAll))).every(Boolean),
        failureText,
      })
    })
    if (!outcome?.isDone) return { isError: true, text: outcome?.message || failureText }
    return { isError: false, text: `${products.length > 1 ? 'Produtos adicionados' : 'Produto adicionado'} aos favoritos.` }
  }

  /** Saves the products as a guest's favourites on this phone. Returns whether that worked. */
  async saveFavoriteCartSqLite(products: CartFavorite[]) {
    const phoneFavorites = new UserSqliteController()
    const isSaved = await phoneFavorites.saveFavoriteCartSqLite(products)
    if (isSaved) await phoneFavorites.getFavoriteSqLite()
    return isSaved
  }

  /**
   * Removes a guest's favourite once a customer has changed its lists. Otherwise the phone could add it to their account again.
   */
  async removeGuestFavorite(product: number) {
    if (!Data.favorites.some(({ codProduto }) => codProduto === product)) return
    const phoneFavorites = new UserSqliteController()
    await phoneFavorites.deleteFavoriteSqLite(product)
    await phoneFavorites.getFavoriteSqLite()
  }

  get #codClient() {
    return scope.userController.user?.idClient
  }

  async #loadLists<List extends FavoritesListModel>(
    call: Parameters<typeof callFavoritesService<Result<List[]>>>[0],
    getTickedIds: (lists: List[]) => number[],
  ) {
    const isNewest = this.#startRequest()
    const lists = (await callFavoritesService(call))?.value
    if (!lists) return 0
    if (isNewest()) return this.#setLists(lists, getTickedIds(lists))
    // a newer request ticks the lists for another product, so this one only adds the lists if they are missing
    if (!this.listsCount) this.#setLists(lists, [])
    return lists.length
  }

  #setLists(lists: FavoritesListModel[], ticked: number[]) {
    this.productLists = reorderFavoriteList(lists)
    this.checkListIds = ticked
    this.notifyListeners()
    return this.listsCount
  }
}

const getDefaultListIds = (lists: FavoritesListModel[]) => lists.filter(list => list.defaultList).map(list => list.idList)

const reorderFavoriteList = (lists: FavoritesListModel[]) => [
  ...lists.filter(list => list.defaultList),
  ...lists.filter(list => !list.defaultList),
]

/** Returns the app's only `FavoritesController`. It is created at its first use, because the start of the app doesn't need it. */
export function getFavoritesController() {
  scope.favoritesController ??= new FavoritesController()
  return scope.favoritesController
}
