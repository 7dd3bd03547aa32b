import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { Result } from '#/core/models/Result'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { productsListFavorite } from '#/user/repository/favorites'
import { sendAndVerify } from '#/user/repository/outcome'
import type { CartFavorite } from '#/user/repository/sqlite/FavoriteSqlite'
import { changeAndReloadPhoneFavorites } from '../UserSqliteController'
import { callFavoritesService } from './callFavoritesService'

interface ListLoading<List> {
  fetchLists: Parameters<typeof callFavoritesService<Result<List[]>>>[0]
  getTickedIds: (lists: List[]) => number[]
}

/**
 * The customer's lists of favourites, and which of them are ticked in the dialog where a product is put into lists. Also changes
 * a guest's favourites on this phone.
 */
export class FavoritesController extends ChangeNotifier {
  /** The customer's lists, the default one first. */
  productLists: FavoritesListModel[] = []
  /** The codes of the ticked lists. */
  checkListIds: number[] = []
  /** The typed name of a new list. It stays until the list is created, also if the dialog is closed or the service fails. */
  newListName = ''

  #listsOwner = this.#codClient
  #startRequest = createNewestRequestTracker()

  constructor() {
    super()
    scope.userController.addListener(this.#clearListsOfEarlierCustomer)
  }

  #clearListsOfEarlierCustomer = () => {
    if (this.#listsOwner === this.#codClient) return
    this.#listsOwner = this.#codClient
    this.newListName = ''
    this.#setListsAndTicks([], [])
  }

  get listsCount() {
    return this.productLists.length
  }

  /** Ticks a list or, if it was ticked before, unticks it. */
  checkListFavorites = (wasTicked: boolean, listId: number) => {
    if (wasTicked) this.checkListIds = this.checkListIds.filter(id => id !== listId)
    else this.checkListIds = [...this.checkListIds, listId]
    this.notifyListeners()
  }

  /** Loads the lists before the customer taps a heart, because the tap opens a dialog only if there are several lists. */
  async preloadLists() {
    const areLoaded = () => this.listsCount > 0
    if (areLoaded()) return
    const result = await callFavoritesService((repository, customer) => repository.fetchFavoritesListClient(customer))
    // a tap on a product's heart may have loaded the lists meanwhile, and ticked those with the product: keep these ticks
    if (areLoaded()) return
    if (result?.value) this.#setListsAndTicks(result.value, [])
  }

  /** Loads the lists for the cart's products and ticks the default one. Returns how many there are, or 0 if loading fails. */
  getFavoriteListCart() {
    return this.#loadAndTickLists({
      fetchLists: (repository, customer) => repository.fetchFavoritesListClient(customer),
      getTickedIds: getDefaultListIds,
    })
  }

  /**
   * Loads the lists and ticks those that contain the product or, if none does, the default one. Returns how many lists the
   * customer has, or 0 if they can't be loaded.
   */
  getFavoritesListProduct(product: number) {
    return this.#loadAndTickLists({
      fetchLists: (repository, customer) => repository.favoritesListProduct(customer, product),
      getTickedIds: lists => {
        // a product that isn't in any list yet goes into the default one, unless the customer chooses another
        const listsWithProduct = lists.filter(list => list.holdsProduct).map(list => list.idList)
        return listsWithProduct.length ? listsWithProduct : getDefaultListIds(lists)
      },
    })
  }

  /** Shows a list that the customer has just created, already ticked. */
  addNewListFavorite(list: FavoritesListModel) {
    const hadOnlyOneList = this.listsCount === 1
    const newestFirst = (one: FavoritesListModel, other: FavoritesListModel) => other.idList - one.idList
    const lists = [list, ...this.productLists].sort(newestFirst)
    // While there was only one list, the heart put products there without asking. So tick that list too, to keep them there.
    const tickedIds = hadOnlyOneList ? lists.map(({ idList }) => idList) : [...this.checkListIds, list.idList]
    this.#setListsAndTicks(lists, tickedIds)
  }

  /** Removes a deleted list from the loaded ones. Otherwise, a heart could ask which list to use although only one is left. */
  forgetList(listId: number) {
    const remainingLists = this.productLists.filter(({ idList }) => idList !== listId)
    const remainingTicks = this.checkListIds.filter(id => id !== listId)
    this.#setListsAndTicks(remainingLists, remainingTicks)
  }

  /** Adds the products to the ticked lists. Returns the notice for the customer. */
  async addProductsCartFavorites(products: (CartFavorite & { productId: number })[]) {
    const entries = toFavoriteEntries(products)
    const tickedLists = this.checkListIds
    const outcome = await callFavoritesService((repository, customer) =>
      sendAndVerify({
        queue: `lists ${customer}`,
        send: () => repository.addProductsCartFavorites(customer, tickedLists, entries),
        isApplied: () => areAllProductsInEachList(products, tickedLists),
      }),
    )
    if (!outcome?.isDone) return { isError: true, text: outcome?.message || 'Erro ao adicionar aos favoritos' }
    const text = products.length > 1 ? 'Produtos adicionados aos favoritos.' : 'Produto adicionado aos favoritos.'
    return { isError: false, text }
  }

  /** Saves the products as a guest's favourites on this phone. Returns whether that worked. */
  saveFavoriteCartSqLite(products: CartFavorite[]) {
    return changeAndReloadPhoneFavorites(phoneFavorites => phoneFavorites.saveFavoriteCartSqLite(products))
  }

  /** Removes a product from the favourites on this phone, so that `sendGuestFavorites` doesn't add it to the account later. */
  async removeGuestFavorite(product: number) {
    const isOnPhone = Data.favorites.some(({ codProduto }) => codProduto === product)
    if (!isOnPhone) return
    await changeAndReloadPhoneFavorites(phoneFavorites => phoneFavorites.deleteFavoriteSqLite(product))
  }

  get #codClient() {
    return scope.userController.user?.idClient
  }

  async #loadAndTickLists<List extends FavoritesListModel>({ fetchLists, getTickedIds }: ListLoading<List>) {
    const isNewest = this.#startRequest()
    const result = await callFavoritesService(fetchLists)
    const lists = result?.value
    if (!lists) return 0
    if (isNewest()) this.#setListsAndTicks(lists, getTickedIds(lists))
    // A newer request has started, and will set the ticks. Until then, show these lists without ticks if none are shown yet.
    else if (!this.listsCount) this.#setListsAndTicks(lists, [])
    return lists.length
  }

  #setListsAndTicks(lists: FavoritesListModel[], tickedIds: number[]) {
    this.productLists = reorderFavoriteList(lists)
    this.checkListIds = tickedIds
    this.notifyListeners()
  }
}

const toFavoriteEntries = (products: CartFavorite[]) =>
  products
    .filter(({ idSku }) => idSku)
    .map(({ idSku, listPrice, sellingPrice, value: cashPrice }) => ({
      codProduto: idSku!, // for a product from the cart, the service expects the SKU here
      precoTabela: listPrice,
      precoVenda: sellingPrice,
      precoBoleto: cashPrice,
    }))

async function areAllProductsInEachList(products: { productId: number }[], lists: number[]) {
  if (!lists.length) return false
  const containsAllProducts = async (list: number) => {
    // one page that is long enough for a whole list
    const page = 1
    const pageSize = 1000
    const { value } = await productsListFavorite(list, page, pageSize)
    if (!value) return false // the list can't be loaded
    return products.every(({ productId }) => value.products.some(favorite => favorite.productId === productId))
  }
  const results = await Promise.all(lists.map(containsAllProducts))
  return results.every(Boolean)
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
