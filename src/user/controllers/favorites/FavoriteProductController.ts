import { Data, type FavoriteEntry } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import { analytics } from '#/platform/analytics'
import { openDialog } from '#/routes/dialogs'
import { push, stack } from '#/routes/stack'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'
import { callFavoritesService } from './callFavoritesService'
import { chooseLists, createAndTickList, type ExpectedLists } from './chooseLists'
import { showWarning } from './createListInDialog'
import { openFavorites } from './openFavorites'

/** The data of a product that its heart button needs. */
export interface FavoritableProduct {
  productId: number
  title: string
  categoryName: string
  listPrice: number
  interestFreeSalePrice: number
  value: number
}

const importPhoneFavorites = () =>
  import('../UserSqliteController').then(({ UserSqliteController }) => new UserSqliteController())

/** The heart button of a product: shows whether the product is a favourite, and changes that. */
export class FavoriteProductController extends ChangeNotifier {
  /** Undefined until it is known. */
  isFavorite: boolean | undefined
  isSaving = false
  #startRequest = createNewestRequestTracker()
  /** The page on which the heart was tapped. No dialog opens about it once the customer has left this page. */
  #page?: string
  #stopListening: () => void

  constructor(
    readonly product: FavoritableProduct,
    isSeen = true,
  ) {
    super()
    if (isSeen) void this.getCheckFavorite()
    this.#stopListening = getFavoritesController().addListener(this.#handlePhoneFavorites)
  }

  /** Updates the heart after the favourites on the phone have loaded: that may be some time after the heart has appeared. */
  #handlePhoneFavorites = () => {
    if (this.isSaving) return
    const isGuest = !scope.userController.user
    if (this.#isSavedOnPhone) this.#setFavorite(true)
    else if (isGuest && this.isFavorite !== undefined) this.#setFavorite(false)
  }

  override dispose() {
    this.#stopListening()
    super.dispose()
  }

  getCheckFavorite = async () => {
    const isNewest = this.#startRequest()
    const user = await scope.userController.waitForCustomer()
    if (user) void getFavoritesController().preloadLists()
    // after a sign-in, the phone may still have favourites that the service hasn't received yet
    const isFavorite = this.#isSavedOnPhone || (user && (await this.#fetchIsFavorite()))
    if (isNewest() && !this.isSaving) this.#setFavorite(isFavorite ?? this.isFavorite ?? false)
  }

  async #fetchIsFavorite() {
    const { productId } = this.product
    const result = await callFavoritesService((repository, customer) => repository.verifyFavorite(customer, productId))
    return result?.value
  }

  toggleFavorite = () =>
    this.runWithFlag('isSaving', async () => {
      this.#page = stack.top?.id
      if (await scope.userController.waitForCustomer()) await this.#toggleInLists()
      else await this.#toggleOnPhone()
    })

  get #isSavedOnPhone() {
    return Data.favorites.some(({ codProduto }) => codProduto === this.product.productId)
  }

  /** Also makes `getCheckFavorite` ignore an answer that is still on its way, because it would be outdated. */
  #setFavorite(isFavorite: boolean | undefined) {
    this.#startRequest()
    this.isFavorite = isFavorite
    this.notifyListeners()
  }

  async #toggleOnPhone() {
    const { productId, listPrice, interestFreeSalePrice, value } = this.product
    const wasFavorite = this.isFavorite
    this.#setFavorite(!wasFavorite)
    const phoneFavorites = await importPhoneFavorites().catch(() => undefined)
    const isDone = wasFavorite
      ? await phoneFavorites?.deleteFavoriteSqLite(productId)
      : await phoneFavorites?.saveFavoriteSqLite(LoginModelFavorite.of(productId, listPrice, interestFreeSalePrice, value))
    if (!isDone) {
      this.#setFavorite(wasFavorite)
      const failure = wasFavorite ? 'Falha ao remover produto dos favoritos.' : 'Falha ao adicionar produto aos favoritos.'
      return void showWarning(failure)
    }
    await phoneFavorites?.getFavoriteSqLite()
    const change = wasFavorite ? 'removido com sucesso dos' : 'adicionado com sucesso aos'
    if (this.#isOnPage) void openDialog('ConfirmationAlertDialog', { title: `O produto foi ${change} favoritos.` })
  }

  async #toggleInLists() {
    const notice = prepareCustomerNotice()
    const favorites = getFavoritesController()
    const wasFavorite = this.isFavorite
    const failure = 'Falha ao adicionar ao favorito'
    const hasSeveralLists = favorites.listsCount > 1
    const loadingLists = favorites.getFavoritesListProduct(this.product.productId)
    if (hasSeveralLists) return this.#chooseAndSaveLists({ count: loadingLists, failure })

    // with one list there is nothing to choose, so show the change before the service answers
    this.#setFavorite(!wasFavorite)
    const listsCount = await loadingLists
    if (listsCount === 1) return this.#toggleInOnlyList(favorites.productLists[0]!, wasFavorite, () => notice(true, failure))
    this.#setFavorite(wasFavorite)
    if (listsCount > 1 && this.#isOnPage) return this.#chooseAndSaveLists()
    notice(true, failure)
  }

  async #toggleInOnlyList(list: FavoritesListModel, wasFavorite: boolean | undefined, showFailure: () => void) {
    if (!(await this.#saveListsOfProduct(wasFavorite ? [] : [list.idList]))) {
      this.#setFavorite(wasFavorite)
      if (wasFavorite) void openDialog('WarningAlertDialog', { title: 'Falha ao remover da lista', buttonText: 'Voltar' })
      else showFailure()
      return
    }
    if (!wasFavorite) this.#logAddToWishlist()
    const change = wasFavorite ? 'removido com sucesso da' : 'adicionado com sucesso à'
    this.#showConfirmation(`O produto foi ${change} ${list.nameList}`, 'Ver Lista de Desejo', () =>
      push('FavoritesProductsPage', { list }),
    )
  }

  get #isOnPage() {
    return stack.top?.id === this.#page
  }

  #chooseAndSaveLists = async (expected?: ExpectedLists) => {
    const saveTickedLists = async () => {
      const lists = getFavoritesController().checkListIds
      const isDone = await this.#saveListsOfProduct(lists)
      if (isDone) this.#setFavorite(lists.length > 0)
      else await showWarning(`Falha ao atualizar ${lists.length < 2 ? 'a lista de favorito' : 'as listas de favoritos'}`)
      return isDone
    }
    const isSaved = await chooseLists('Atualizar às Listas', saveTickedLists, expected)
    if (isSaved) this.#showConfirmation('As suas listas foram atualizadas com sucesso!', 'Ver listas de desejos', openFavorites)
  }

  #showConfirmation(message: string, secondaryLabel: string, onSecondary: () => unknown) {
    if (!this.#isOnPage) return
    void openDialog('ConfirmationAddToListAlertDialog', {
      title: 'Lista de Desejo',
      message,
      secondaryLabel,
      onSecondary: close => {
        close()
        void onSecondary()
      },
      onCreateList: async close => {
        close()
        if (await createAndTickList()) await this.#chooseAndSaveLists()
      },
    })
  }

  /** Puts the product into these lists and removes it from all others. Returns whether that worked. */
  async #saveListsOfProduct(codLista: number[]) {
    const { productId, listPrice, interestFreeSalePrice, value } = this.product
    const prices = { precoTabela: listPrice, precoVenda: interestFreeSalePrice, precoBoleto: value }
    const favorite: FavoriteEntry = { codProduto: productId, ...prices }
    const isSaved = await callFavoritesService((repository, codCliente) =>
      repository.addRemoveFavorite({ codCliente, codLista, ...favorite }),
    )
    if (isSaved) await getFavoritesController().removeGuestFavorite(productId)
    return !!isSaved
  }

  #logAddToWishlist() {
    const { productId, title, categoryName, interestFreeSalePrice, value } = this.product
    const item = { item_category: categoryName, item_id: String(productId), item_name: title, price: interestFreeSalePrice }
    analytics.logEvent('add_to_wishlist', { items: [{ ...item, quantity: 1 }], value })
  }
}
