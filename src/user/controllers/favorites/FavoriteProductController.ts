import { Data, type FavoriteEntry } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { UserModel } from '#/core/models/UserModel'
import { analytics } from '#/platform/analytics'
import { openDialog } from '#/routes/dialogs'
import { push, stack } from '#/routes/stack'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { UserSqliteController } from '#/user/controllers/UserSqliteController'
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

const phoneTexts = {
  addition: {
    success: 'O produto foi adicionado com sucesso aos favoritos.',
    failure: 'Falha ao adicionar produto aos favoritos.',
  },
  removal: {
    success: 'O produto foi removido com sucesso dos favoritos.',
    failure: 'Falha ao remover produto dos favoritos.',
  },
}

/** Shown if the customer's lists can't be loaded, or if the product can't be added to them. */
const listsFailure = 'Falha ao adicionar ao favorito'

/** Changes a guest's favourites on the phone, then loads them again. Returns false if that fails. */
async function changeAndReloadPhoneFavorites(change: (phoneFavorites: UserSqliteController) => Promise<boolean>) {
  const phoneFavorites = new UserSqliteController()
  const isDone = await change(phoneFavorites)
  if (isDone) await phoneFavorites.getFavoriteSqLite()
  return isDone
}

/** The heart button of a product: shows whether the product is a favourite, and changes that. */
export class FavoriteProductController extends ChangeNotifier {
  /** Undefined until the favourites on the phone and in the account have been checked. */
  isFavorite: boolean | undefined
  isSaving = false
  #startRequest = createNewestRequestTracker()
  /** The page on which the heart was tapped. After the customer has left this page, no dialog confirms the change. */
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
    const isHeartKnown = this.isFavorite !== undefined
    if (this.#isSavedOnPhone) this.#setFavorite(true)
    // an unknown heart is left to `getCheckFavorite`
    else if (isGuest && isHeartKnown) this.#setFavorite(false)
  }

  override dispose() {
    this.#stopListening()
    super.dispose()
  }

  getCheckFavorite = async () => {
    const isNewest = this.#startRequest()
    const user = await scope.userController.waitForCustomer()
    if (user) void getFavoritesController().preloadLists()
    const isFavorite = await this.#checkIsFavorite(user)
    const isOutdated = !isNewest() || this.isSaving
    // without an answer, the heart stays as it is
    if (!isOutdated) this.#setFavorite(isFavorite ?? this.isFavorite ?? false)
  }

  /** Returns undefined if the service doesn't answer, and for a guest who hasn't saved the product. */
  async #checkIsFavorite(user: UserModel | undefined) {
    // even a customer's favourite may be only on the phone, if the service hasn't received it yet
    if (this.#isSavedOnPhone) return true
    if (!user) return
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

  #setFavorite(isFavorite: boolean | undefined) {
    // makes `getCheckFavorite` ignore an answer that is still on its way, because it would be outdated
    this.#startRequest()
    this.isFavorite = isFavorite
    this.notifyListeners()
  }

  async #toggleOnPhone() {
    const wasFavorite = this.isFavorite
    const texts = wasFavorite ? phoneTexts.removal : phoneTexts.addition
    // show the change before it is saved
    this.#setFavorite(!wasFavorite)
    const isDone = wasFavorite ? await this.#removeFromPhone() : await this.#saveOnPhone()
    if (!isDone) {
      this.#setFavorite(wasFavorite)
      void showWarning(texts.failure)
    } else if (this.#isOnPage) {
      void openDialog('ConfirmationAlertDialog', { title: texts.success })
    }
  }

  #saveOnPhone() {
    const { productId, listPrice, interestFreeSalePrice, value: cashPrice } = this.product
    const favorite = LoginModelFavorite.of(productId, listPrice, interestFreeSalePrice, cashPrice)
    return changeAndReloadPhoneFavorites(phoneFavorites => phoneFavorites.saveFavoriteSqLite(favorite))
  }

  #removeFromPhone() {
    return changeAndReloadPhoneFavorites(phoneFavorites => phoneFavorites.deleteFavoriteSqLite(this.product.productId))
  }

  #toggleInLists() {
    const favorites = getFavoritesController()
    const hasSeveralLists = favorites.listsCount > 1
    const loadingLists = favorites.getFavoritesListProduct(this.product.productId)
    return hasSeveralLists
      ? this.#chooseAndSaveLists({ count: loadingLists, failure: listsFailure })
      : this.#toggleInOnlyList(loadingLists)
  }

  /** With one list there is nothing to choose, so the heart shows the change before the service answers. */
  async #toggleInOnlyList(loadingLists: Promise<number>) {
    const notice = prepareCustomerNotice()
    const wasFavorite = this.isFavorite
    this.#setFavorite(!wasFavorite)
    const listsCount = await loadingLists
    const onlyList = listsCount === 1 ? getFavoritesController().productLists[0] : undefined
    if (onlyList) return this.#changeOnlyList(onlyList, wasFavorite, notice)
    // the lists couldn't be loaded, or there are more than the app knew: undo the change
    this.#setFavorite(wasFavorite)
    if (listsCount > 1 && this.#isOnPage) return this.#chooseAndSaveLists()
    notice.showError(listsFailure)
  }

  async #changeOnlyList(
    list: FavoritesListModel,
    wasFavorite: boolean | undefined,
    notice: ReturnType<typeof prepareCustomerNotice>,
  ) {
    const isSaved = await this.#saveListsOfProduct(wasFavorite ? [] : [list.idList])
    if (!isSaved) {
      this.#setFavorite(wasFavorite)
      if (wasFavorite) void openDialog('WarningAlertDialog', { title: 'Falha ao remover da lista', buttonText: 'Voltar' })
      else notice.showError(listsFailure)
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
  async #saveListsOfProduct(lists: number[]) {
    const { productId, listPrice, interestFreeSalePrice, value: cashPrice } = this.product
    const prices = { precoTabela: listPrice, precoVenda: interestFreeSalePrice, precoBoleto: cashPrice }
    const favorite: FavoriteEntry = { codProduto: productId, ...prices }
    const isSaved = await callFavoritesService((repository, codCliente) =>
      repository.addRemoveFavorite({ codCliente, codLista: lists, ...favorite }),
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
