import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { createNewestRequestTracker } from '#/core/ChangeNotifier'
import { runUnlessUndone } from '#/core/functions/runUnlessUndone'
import { Loader } from '#/core/Loader'
import { showError, showInfo } from '#/core/OurSnackbar'
import { createListInDialog, showWarning } from '#/user/controllers/favorites/createListInDialog'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { deleteFavoriteList, fetchFavoritesListClient, productsListFavorite as fetchProducts } from '#/user/repository/favorites'
import { addListToCart } from './addListToCart'
import { editListInDialog } from './editListInDialog'
import { removeAfterConfirmation } from './removeAfterConfirmation'

/** What the customer wants to do with several lists or products: add them to the cart, or remove them. */
export type ListMode = 'cart' | 'remove'

interface Preview {
  products: FavoriteProductModel[]
  totalProducts: number
}

const undoNoticeSeconds = 2
/** Milliseconds until a list is removed. The notice with the undo button disappears earlier, so that a late tap still works. */
const removalDelay = undoNoticeSeconds * 1000 + 400
const firstPage = 1
/** Products per page: so many that one page contains the whole list. */
const maxListSize = 1000
const previewSize = 4

/** Ids of deleted lists that the service may still have. They stay hidden, even if the customer closes and reopens the page. */
const listsBeingRemoved = new Set<number>()

export class FavoriteListsController extends Loader<FavoritesListModel[]> {
  isAddingToCart = false
  mode: ListMode | undefined
  /** The keys are the ids of the lists. */
  previews = new Map<number, Preview>()

  #startPreviewRequests = createNewestRequestTracker()
  #hasGuestFavorites = Data.favorites.length > 0
  #stopListening: () => void

  constructor(readonly customer: number) {
    super(async () => {
      const lists = await fetchFavoritesListClient(customer)
      if (lists.value) this.#loadPreviews(lists.value)
      return lists
    })
    // Some time after a guest has signed in, their favourites move to a list of the customer. The move is done when no guest
    // favourites are left. Then load the lists again.
    this.#stopListening = getFavoritesController().addListener(() => {
      const hadGuestFavorites = this.#hasGuestFavorites
      this.#hasGuestFavorites = Data.favorites.length > 0
      if (hadGuestFavorites && !this.#hasGuestFavorites) void this.load()
    })
  }

  override dispose() {
    this.#stopListening()
    super.dispose()
  }

  get favoriteLists() {
    return this.value?.filter(({ idList }) => !listsBeingRemoved.has(idList)) ?? []
  }

  /**
   * Shows a button on each list. Depending on `mode`, the button adds the list's products to the cart or deletes the list.
   * Calling this again with the same `mode` hides the buttons.
   */
  checkOptionList = (mode: ListMode) => {
    const isAlreadyOn = mode === this.mode
    this.mode = isAlreadyOn ? undefined : mode
    this.notifyListeners()
  }

  createListAndReload = async () => {
    // hides the buttons that `checkOptionList` has shown on each list
    this.mode = undefined
    this.notifyListeners()
    // the dialog starts with `newListName`, so clear what the customer typed in an earlier dialog
    getFavoritesController().newListName = ''
    const existingLists = this.value ?? []
    const createdList = await createListInDialog(existingLists, 'Criar lista')
    if (!createdList) return
    showInfo('Lista de favoritos criada com sucesso')
    await this.load()
  }

  renameList = async (list: FavoritesListModel) => {
    const renamedList = await editListInDialog(list, 'Falha ao alterar a lista de desejo')
    if (!renamedList) return
    this.value = this.value?.map(oldList => (oldList.idList === list.idList ? renamedList : oldList))
    this.notifyListeners()
  }

  /** Adds all products of a list to the cart. */
  addCart = ({ idList }: FavoritesListModel) =>
    this.runWithFlag('isAddingToCart', async () => {
      const { value: wholeList } = await fetchProducts(idList, firstPage, maxListSize)
      const hasCustomerChanged = scope.userController.code !== this.customer
      if (hasCustomerChanged) return // these lists are no longer shown, and the cart belongs to somebody else
      if (wholeList) await addListToCart(wholeList.products)
      else showError('Falha ao adicionar os produtos no carrinho')
      this.mode = undefined // hides the button for the cart on each list
    })

  confirmAndDeleteList = async (list: FavoritesListModel) => {
    const outcome = await removeAfterConfirmation('Remover', () => this.#removeList(list))
    if (outcome === 'removed') showInfo('A lista foi removida com sucesso!') // `#removeList` shows errors itself
  }

  /** Hides a list at once, and removes it from the service unless the customer undoes that in time. */
  deleteListWithUndo = ({ idList, defaultList }: FavoritesListModel) => {
    if (defaultList) {
      void showWarning('A lista padrão não pode ser removida')
      return
    }
    this.#hideList(idList)
    const cancelRemoval = runUnlessUndone(removalDelay, () => this.#removeListOrShowAgain(idList))
    const undoRemoval = () => {
      const isInTime = cancelRemoval() // false if the service is already removing the list
      if (isInTime) this.#showListAgain(idList)
    }
    showInfo('Lista removida', { seconds: undoNoticeSeconds, action: { label: 'Desfazer', run: undoRemoval } })
  }

  async #removeListOrShowAgain(idList: number) {
    const isRemoved = await this.#removeList({ idList })
    if (!isRemoved) this.#showListAgain(idList)
  }

  #hideList(idList: number) {
    listsBeingRemoved.add(idList)
    this.notifyListeners()
  }

  #showListAgain(idList: number) {
    listsBeingRemoved.delete(idList)
    this.notifyListeners()
  }

  async #removeList({ idList }: Pick<FavoritesListModel, 'idList'>) {
    const hasOtherLists = !!this.value?.some(list => list.idList !== idList)
    const isRemoved = await deleteFavoriteList(idList, this.customer, { hasOtherLists })
    if (!isRemoved) {
      showError('Falha ao remover lista')
      return false
    }
    getFavoritesController().forgetList(idList)
    this.value = this.value?.filter(list => list.idList !== idList)
    this.notifyListeners()
    return true
  }

  #loadPreviews(lists: FavoritesListModel[]) {
    const isNewest = this.#startPreviewRequests()
    const loadPreview = async ({ idList }: FavoritesListModel) => {
      const { value: preview } = await fetchProducts(idList, firstPage, previewSize)
      // if the lists have been loaded again, newer previews are on their way
      if (!preview || !isNewest()) return
      this.previews.set(idList, preview)
      this.notifyListeners()
    }
    for (const list of lists) void loadPreview(list)
  }
}
