import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import type { Result } from '#/core/models/Result'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { sendAndVerify } from '#/user/repository/outcome'
import type { CartFavorite } from '#/user/repository/sqlite/FavoriteSqlite'
import { UserSqliteController } from '../UserSqliteController'
import { callFavoritesService } from './callFavoritesService'

/** The lists that a customer puts products into, and what a guest keeps on this phone. */
export class FavoritesController extends ChangeNotifier {
  /** The lists to choose from, the default one first. */
  productLists: FavoritesListModel[] = []
  /** Codes of the ticked ones. */
  checkListIds: number[] = []
  /** What the customer has typed for a new list; stays until there is one. */
  newListName = ''

  #customer = this.#codClient
  #startRequest = trackNewestRequest()

  constructor() {
    super()
    scope.userController.addListener(this.#handleCustomerChange)
  }

  /** What belonged to one customer is not for the next. */
  #handleCustomerChange = () => {
    if (this.#customer === this.#codClient) return
    this.#customer = this.#codClient
    this.newListName = ''
    this.#setLists([], [])
  }

  get listsCount() {
    return this.productLists.length
  }

  checkListFavorites = (isTicked: boolean, list: number) => {
    this.checkListIds = isTicked ? this.checkListIds.filter(code => code !== list) : [...this.checkListIds, list]
    this.notifyListeners()
  }

  /** Learns which lists there are, before a tap depends on it. */
  async preloadLists() {
    if (this.listsCount) return
    const lists = (await callFavoritesService((repository, customer) => repository.fetchFavoritesListClient(customer)))?.value
    // a tap may have been quicker
    if (lists && !this.listsCount) this.#setLists(lists, [])
  }

  /** Loads the lists for the products of the cart, with the default one ticked. Gives their number. */
  getFavoriteListCart() {
    return this.#loadLists((repository, customer) => repository.fetchFavoritesListClient(customer), getDefaultListIds)
  }

  /** Loads the lists for one product, with those ticked that hold it, or else the default one. Gives their number. */
  getFavoritesListProduct(product: number) {
    return this.#loadLists(
      (repository, customer) => repository.favoritesListProduct(customer, product),
      lists => {
        const holders = lists.filter(list => list.holdsProduct).map(list => list.idList)
        return holders.length ? holders : getDefaultListIds(lists)
      },
    )
  }

  /** A new list is ticked. */
  addNewListFavorite(list: FavoritesListModel) {
    const lists = [list, ...this.productLists].sort((one, other) => other.idList - one.idList)
    // beside a second list the default one is a choice like any other
    this.#setLists(lists, lists.length === 2 ? lists.map(({ idList }) => idList) : [...this.checkListIds, list.idList])
  }

  /** Puts the products into the ticked lists. Gives what to tell the customer. */
  async addProductsCartFavorites(products: (CartFavorite & { productId: number })[]) {
    const entries = products.flatMap(({ idSku, listPrice, sellingPrice, value }) =>
      idSku ? [{ codProduto: idSku, precoTabela: listPrice, precoVenda: sellingPrice, precoBoleto: value }] : [],
    )
    const lists = this.checkListIds
    const failure = 'Erro ao adicionar aos favoritos'
    const outcome = await callFavoritesService((repository, customer) => {
      const holdsAll = async (list: number) => {
        const { value } = await repository.productsListFavorite(list, 1, 1000)
        return products.every(({ productId }) => value?.products.some(each => each.productId === productId))
      }
      return sendAndVerify({
        queue: `lists ${customer}`,
        send: () => repository.addProductsCartFavorites(customer, lists, entries),
        isApplied: async () => lists.length > 0 && (await Promise.all(lists.map(holdsAll))).every(Boolean),
        failureText: failure,
      })
    })
    if (!outcome?.isDone) return { isError: true, text: outcome?.message || failure }
    return { isError: false, text: `${products.length > 1 ? 'Produtos adicionados' : 'Produto adicionado'} aos favoritos.` }
  }

  /** Keeps a guest's products on this phone; whether that worked. */
  async saveFavoriteCartSqLite(products: CartFavorite[]) {
    const phone = new UserSqliteController()
    const isSaved = await phone.saveFavoriteCartSqLite(products)
    if (isSaved) await phone.getFavoriteSqLite()
    return isSaved
  }

  /** The customer has decided anew on what they had marked as a guest: the phone hands it over no more. */
  async removeGuestFavorite(product: number) {
    if (!Data.favorites.some(({ codProduto }) => codProduto === product)) return
    const phone = new UserSqliteController()
    await phone.deleteFavoriteSqLite(product)
    await phone.getFavoriteSqLite()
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
    // the ticks are those of another product by now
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

/** Made with its first use: the start of the app needs nothing of it. */
export function favoritesController() {
  scope.favoritesController ??= new FavoritesController()
  return scope.favoritesController
}
