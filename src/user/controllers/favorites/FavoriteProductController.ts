import { Data, type FavoriteEntry } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import { analytics } from '#/platform/analytics'
import { open } from '#/routes/dialogs'
import { push, stack } from '#/routes/stack'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import { noticeForCurrentCustomer } from '#/user/controllers/noticeForCurrentCustomer'
import { LoginModelFavorite } from '#/user/repository/sqlite/LoginModelFavorite'
import { callFavoritesService } from './callFavoritesService'
import { chooseLists, createTickedList, type ExpectedLists } from './chooseLists'
import { showWarning } from './createList'
import { openFavorites } from './openFavorites'

/** What the heart needs of its product. */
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

/** The heart of one product. */
export class FavoriteProductController extends ChangeNotifier {
  /** None until it is known. */
  isFavorite: boolean | undefined
  isSaving = false
  #startRequest = trackNewestRequest()
  /** Where the heart was tapped: a customer who has left that page is told nothing. */
  #page?: string
  /** What the phone keeps is read some time after the start. */
  #stopListening: () => void

  constructor(
    readonly product: FavoritableProduct,
    isSeen = true,
  ) {
    super()
    if (isSeen) void this.getCheckFavorite()
    this.#stopListening = favoritesController().addListener(() => {
      if (this.isSaving) return
      if (this.#isSavedOnPhone) this.#setFavorite(true)
      else if (!scope.userController.user && this.isFavorite !== undefined) this.#setFavorite(false)
    })
  }

  override dispose() {
    this.#stopListening()
    super.dispose()
  }

  getCheckFavorite = async () => {
    const isNewest = this.#startRequest()
    const { productId } = this.product
    const user = await scope.userController.waitForCustomer()
    if (user) void favoritesController().preloadLists()
    // also what a guest has brought along and the service doesn't have yet
    const isFavorite =
      this.#isSavedOnPhone ||
      (user && (await callFavoritesService((repository, customer) => repository.verifyFavorite(customer, productId)))?.value)
    if (isNewest() && !this.isSaving) this.#setFavorite(isFavorite ?? this.isFavorite ?? false)
  }

  toggle = () =>
    this.runWithFlag('isSaving', async () => {
      this.#page = stack.top?.id
      if (await scope.userController.waitForCustomer()) await this.#toggleInLists()
      else await this.#toggleOnPhone()
    })

  get #isSavedOnPhone() {
    return Data.favorites.some(({ codProduto }) => codProduto === this.product.productId)
  }

  /** An answer that is still on the way is out of date. */
  #setFavorite(isFavorite: boolean | undefined) {
    this.#startRequest()
    this.isFavorite = isFavorite
    this.notifyListeners()
  }

  async #toggleOnPhone() {
    const { productId, listPrice, interestFreeSalePrice, value } = this.product
    const was = this.isFavorite
    this.#setFavorite(!was)
    const favorites = await importPhoneFavorites().catch(() => undefined)
    const isDone = was
      ? await favorites?.deleteFavoriteSqLite(productId)
      : await favorites?.saveFavoriteSqLite(LoginModelFavorite.of(productId, listPrice, interestFreeSalePrice, value))
    if (!isDone) {
      this.#setFavorite(was)
      return void showWarning(was ? 'Falha ao remover produto dos favoritos.' : 'Falha ao adicionar produto aos favoritos.')
    }
    await favorites?.getFavoriteSqLite()
    const done = was ? 'removido com sucesso dos' : 'adicionado com sucesso aos'
    if (stack.top?.id === this.#page) void open('ConfirmationAlertDialog', { title: `O produto foi ${done} favoritos.` })
  }

  async #toggleInLists() {
    const notice = noticeForCurrentCustomer()
    const favorites = favoritesController()
    const was = this.isFavorite
    const failure = 'Falha ao adicionar ao favorito'
    const hadSeveral = favorites.listsCount > 1
    const asked = favorites.getFavoritesListProduct(this.product.productId)
    // with several lists the customer chooses first
    if (hadSeveral) return this.#openListChoice({ count: asked, failure })
    this.#setFavorite(!was)
    const count = await asked
    if (count !== 1) this.#setFavorite(was)
    // whoever has gone on is asked nothing
    if (count > 1 && stack.top?.id === this.#page) return this.#openListChoice()
    if (count !== 1) return notice(true, failure)

    const list = favorites.productLists[0]!
    if (!(await this.#saveLists(was ? [] : [list.idList]))) {
      this.#setFavorite(was)
      if (was) void open('WarningAlertDialog', { title: 'Falha ao remover da lista', buttonText: 'Voltar' })
      else notice(true, failure)
      return
    }
    if (!was) this.#logAddToWishlist()
    const done = was ? 'removido com sucesso da' : 'adicionado com sucesso à'
    this.#showConfirmation(`O produto foi ${done} ${list.nameList}`, 'Ver Lista de Desejo', () =>
      push('FavoritesProductsPage', { list }),
    )
  }

  #openListChoice = async (expected?: ExpectedLists) => {
    const save = async () => {
      const lists = favoritesController().checkListIds
      const isDone = await this.#saveLists(lists)
      if (isDone) this.#setFavorite(lists.length > 0)
      else await showWarning(`Falha ao atualizar ${lists.length < 2 ? 'a lista de favorito' : 'as listas de favoritos'}`)
      return isDone
    }
    const isSaved = await chooseLists('Atualizar às Listas', save, expected)
    if (isSaved) this.#showConfirmation('As suas listas foram atualizadas com sucesso!', 'Ver listas de desejos', openFavorites)
  }

  #showConfirmation(message: string, secondaryLabel: string, onSecondary: () => unknown) {
    if (stack.top?.id !== this.#page) return
    void open('ConfirmationAddToListAlertDialog', {
      title: 'Lista de Desejo',
      message,
      secondaryLabel,
      onSecondary: close => {
        close()
        void onSecondary()
      },
      onCreateList: async close => {
        close()
        if (await createTickedList()) await this.#openListChoice()
      },
    })
  }

  /** Whether these lists hold the product now, and no other. */
  async #saveLists(codLista: number[]) {
    const { productId, listPrice, interestFreeSalePrice, value } = this.product
    const prices = { precoTabela: listPrice, precoVenda: interestFreeSalePrice, precoBoleto: value }
    const favorite: FavoriteEntry = { codProduto: productId, ...prices }
    const isSaved = await callFavoritesService((repository, codCliente) =>
      repository.addRemoveFavorite({ codCliente, codLista, ...favorite }),
    )
    if (isSaved) await favoritesController().removeGuestFavorite(productId)
    return !!isSaved
  }

  #logAddToWishlist() {
    const { productId, title, categoryName, interestFreeSalePrice, value } = this.product
    const item = { item_category: categoryName, item_id: String(productId), item_name: title, price: interestFreeSalePrice }
    analytics.logEvent('add_to_wishlist', { items: [{ ...item, quantity: 1 }], value })
  }
}
