import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import { analytics } from '#/platform/analytics'
import { openDialog } from '#/routes/dialogs'
import { push, stack } from '#/routes/stack'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import { changeAndReloadPhoneFavorites } from '#/user/controllers/UserSqliteController'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'
import { callFavoritesService } from './callFavoritesService'
import { chooseAndSaveLists, createAndTickList, type ExpectedLists } from './chooseAndSaveLists'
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

/** The heart button of a product: shows whether the product is a favourite, and changes that. */
export class FavoriteProductController extends ChangeNotifier {
  /** Undefined until the favourites on the phone and in the account have been checked. */
  isFavorite: boolean | undefined
  isSaving = false
  #startRequest = createNewestRequestTracker()
  #ignoreRunningRequest = () => void this.#startRequest()
  /** The page on which the heart was tapped. After the customer has left this page, no dialog confirms the change. */
  #pageOfTap?: string
  #stopListening: () => void

  constructor(
    readonly product: FavoritableProduct,
    isSeen = true,
  ) {
    super()
    if (isSeen) void this.getCheckFavorite()
    this.#stopListening = getFavoritesController().addListener(this.#updateHeartFromPhoneFavorites)
  }

  /**
   * Runs at every change of the `FavoritesController`. So it also runs when the favourites on the phone have loaded, which may be
   * some time after the heart has appeared.
   */
  #updateHeartFromPhoneFavorites = () => {
    if (this.isSaving) return
    if (this.#isSavedOnPhone) return this.#setIsFavorite(true)
    // a guest's favourites are all on the phone, but a customer's may be in their account: don't clear a customer's heart
    const isGuest = !scope.userController.user
    if (isGuest && this.isFavorite) this.#setIsFavorite(false)
  }

  override dispose() {
    this.#stopListening()
    super.dispose()
  }

  /** Finds out whether the product is a favourite, and updates the heart. */
  getCheckFavorite = async () => {
    const isNewest = this.#startRequest()
    const customer = await scope.userController.waitForCustomer()
    // the customer's lists should be ready when they tap the heart
    if (customer) void getFavoritesController().preloadLists()
    const loadedIsFavorite = await this.#checkIsFavorite()
    // ignore this answer if a newer request has started, or if the customer has tapped the heart meanwhile
    if (!isNewest() || this.isSaving) return
    // `loadedIsFavorite` is undefined without an answer: the heart then stays as it is
    this.#setIsFavorite(loadedIsFavorite ?? this.isFavorite ?? false)
  }

  /** Returns undefined if the app can't find out whether the product is a favourite. */
  async #checkIsFavorite() {
    // a favourite from before the sign-in is only on the phone until the service has received it
    if (this.#isSavedOnPhone) return true
    const { productId } = this.product
    const result = await callFavoritesService((repository, customer) => repository.verifyFavorite(customer, productId))
    return result?.value
  }

  toggleFavorite = () =>
    this.runWithFlag('isSaving', async () => {
      // remember this page: the dialog with the result opens only if the customer is still on it
      this.#pageOfTap = stack.top?.id
      const customer = await scope.userController.waitForCustomer()
      if (customer) await this.#toggleFavoriteInAccount()
      else await this.#toggleFavoriteOnPhone()
    })

  get #isSavedOnPhone() {
    return Data.favorites.some(({ codProduto }) => codProduto === this.product.productId)
  }

  #setIsFavorite(isFavorite: boolean | undefined) {
    // `getCheckFavorite` may still be waiting for an answer, which would be outdated
    this.#ignoreRunningRequest()
    this.isFavorite = isFavorite
    this.notifyListeners()
  }

  async #toggleFavoriteOnPhone() {
    const wasFavorite = this.isFavorite
    const texts = wasFavorite ? phoneTexts.removal : phoneTexts.addition
    // show the change before it is saved
    this.#setIsFavorite(!wasFavorite)
    const isDone = wasFavorite ? await this.#removeFavoriteFromPhone() : await this.#saveFavoriteOnPhone()
    if (!isDone) {
      this.#setIsFavorite(wasFavorite)
      void showWarning(texts.failure)
    } else if (this.#isOnPage) {
      void openDialog('ConfirmationAlertDialog', { title: texts.success })
    }
  }

  #saveFavoriteOnPhone() {
    const { productId, listPrice, interestFreeSalePrice, value: cashPrice } = this.product
    const favorite = LoginModelFavorite.of(productId, listPrice, interestFreeSalePrice, cashPrice)
    return changeAndReloadPhoneFavorites(phoneFavorites => phoneFavorites.saveFavoriteSqLite(favorite))
  }

  #removeFavoriteFromPhone() {
    return changeAndReloadPhoneFavorites(phoneFavorites => phoneFavorites.deleteFavoriteSqLite(this.product.productId))
  }

  /** Adds the product to the customer's only list, or removes it from there. If they have several lists, asks which to use. */
  #toggleFavoriteInAccount() {
    const favorites = getFavoritesController()
    // decide by the lists that have loaded before: waiting for the request below would delay the heart or the dialog
    const hasSeveralLists = favorites.listsCount > 1
    const countRequest = favorites.getFavoritesListProduct(this.product.productId)
    if (hasSeveralLists) return this.#chooseListsAndSave({ count: countRequest, failure: listsFailure })
    return this.#toggleUnlessSeveralLists(countRequest)
  }

  async #toggleUnlessSeveralLists(countRequest: Promise<number>) {
    const notice = prepareCustomerNotice()
    const wasFavorite = this.isFavorite
    // the customer probably has only one list, so there is nothing to choose: show the change before the service answers
    this.#setIsFavorite(!wasFavorite)
    const listsCount = await countRequest
    const [list] = getFavoritesController().productLists
    if (list && listsCount === 1) return this.#changeOnlyList(list, wasFavorite, notice)
    // Nothing is saved yet, so set the heart back. With several lists, the customer must choose first. With none, loading failed.
    this.#setIsFavorite(wasFavorite)
    const canChooseLists = listsCount > 1 && this.#isOnPage
    if (canChooseLists) return this.#chooseListsAndSave()
    notice.showError(listsFailure)
  }

  async #changeOnlyList(
    list: FavoritesListModel,
    wasFavorite: boolean | undefined,
    notice: ReturnType<typeof prepareCustomerNotice>,
  ) {
    const isSaved = await this.#saveListsOfProduct(wasFavorite ? [] : [list.idList])
    if (!isSaved) {
      this.#setIsFavorite(wasFavorite)
      if (wasFavorite) void openDialog('WarningAlertDialog', { title: 'Falha ao remover da lista', buttonText: 'Voltar' })
      else notice.showError(listsFailure)
      return
    }
    if (!wasFavorite) this.#logAddToWishlist()
    const change = wasFavorite ? 'removido com sucesso da' : 'adicionado com sucesso à'
    this.#openSavedInListsDialog(`O produto foi ${change} ${list.nameList}`, 'Ver Lista de Desejo', () =>
      push('FavoritesProductsPage', { list }),
    )
  }

  get #isOnPage() {
    return stack.top?.id === this.#pageOfTap
  }

  /** Opens the dialog in which the customer chooses the lists for the product. Pass `expectedLists` if they are still loading. */
  #chooseListsAndSave = async (expectedLists?: ExpectedLists) => {
    const isSaved = await chooseAndSaveLists('Atualizar às Listas', this.#saveProductInTickedLists, expectedLists)
    if (!isSaved) return
    this.#openSavedInListsDialog('As suas listas foram atualizadas com sucesso!', 'Ver listas de desejos', openFavorites)
  }

  #saveProductInTickedLists = async () => {
    const { checkListIds: tickedLists } = getFavoritesController()
    const isDone = await this.#saveListsOfProduct(tickedLists)
    if (isDone) this.#setIsFavorite(tickedLists.length > 0)
    else await showWarning(`Falha ao atualizar ${tickedLists.length < 2 ? 'a lista de favorito' : 'as listas de favoritos'}`)
    return isDone
  }

  /** Tells the customer that the product was added to lists or removed from them. */
  #openSavedInListsDialog(message: string, pageLabel: string, openPage: () => unknown) {
    if (!this.#isOnPage) return
    void openDialog('ConfirmationAddToListAlertDialog', {
      title: 'Lista de Desejo',
      message,
      secondaryLabel: pageLabel,
      onSecondary: close => {
        close()
        void openPage()
      },
      onCreateList: async close => {
        close()
        // the new list is ticked, but doesn't contain the product yet: open the lists, so that the customer can save the ticks
        if (await createAndTickList()) await this.#chooseListsAndSave()
      },
    })
  }

  /** Puts the product into these lists and removes it from all others. Returns whether that worked. */
  async #saveListsOfProduct(lists: number[]) {
    const { productId, listPrice, interestFreeSalePrice, value: cashPrice } = this.product
    const isSaved = await callFavoritesService((repository, codCliente) =>
      repository.addRemoveFavorite({
        codCliente,
        codLista: lists,
        codProduto: productId,
        precoTabela: listPrice,
        precoVenda: interestFreeSalePrice,
        precoBoleto: cashPrice,
      }),
    )
    // the account knows now whether the product is a favourite, so the phone needn't keep it
    if (isSaved) await getFavoritesController().removeGuestFavorite(productId)
    return !!isSaved
  }

  #logAddToWishlist() {
    const { productId, title, categoryName, interestFreeSalePrice, value: cashPrice } = this.product
    // `price` is the price in instalments without interest, but `value` below is the price for cash
    const item = { item_category: categoryName, item_id: String(productId), item_name: title, price: interestFreeSalePrice }
    analytics.logEvent('add_to_wishlist', { items: [{ ...item, quantity: 1 }], value: cashPrice })
  }
}
