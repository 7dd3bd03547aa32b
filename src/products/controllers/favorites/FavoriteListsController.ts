import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { createNewestRequestTracker } from '#/core/ChangeNotifier'
import { runUnlessUndone } from '#/core/functions/runUnlessUndone'
import { Loader } from '#/core/Loader'
import { OurSnackbar } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { shareOrCopy } from '#/platform/share'
import { openDialog } from '#/routes/dialogs'
import { createListInDialog, showWarning } from '#/user/controllers/favorites/createListInDialog'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { deleteFavoriteList, fetchFavoritesListClient, productsListFavorite, shareList } from '#/user/repository/favorites'
import { addListToCart } from './addListToCart'
import { editListInDialog } from './editListInDialog'

/** What the customer wants to do with several lists or products: add them to the cart, or remove them. */
export type ListMode = 'cart' | 'remove'

interface Preview {
  /** At most the first four. */
  products: FavoriteProductModel[]
  totalProducts: number
}

/** How long a removal can be undone, in milliseconds. */
const undoTime = 2400

/** The ids of hidden lists, which will be removed soon. All pages share them, because a removal outlives the page. */
const listsBeingRemoved = new Set<number>()

/** The favourite lists of a customer, with a preview of each. */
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
    // a guest's favourites move to a list of the customer some time after the sign-in: then load the lists again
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

  /** Turns a mode on. If it is on already, turns it off. */
  checkOptionList = (mode: ListMode | undefined) => {
    this.mode = mode === this.mode ? undefined : mode
    this.notifyListeners()
  }

  createListAndReload = async () => {
    this.checkOptionList(undefined)
    getFavoritesController().newListName = ''
    if (!(await createListInDialog(this.value ?? [], 'Criar lista'))) return
    OurSnackbar.snackBarOf(false, 'Lista de favoritos criada com sucesso')
    await this.load()
  }

  renameList = async (list: FavoritesListModel) => {
    const renamed = await editListInDialog(list, 'Falha ao alterar a lista de desejo')
    if (!renamed) return
    this.value = this.value?.map(oldList => (oldList.idList === list.idList ? renamed : oldList))
    this.notifyListeners()
  }

  shareListLink = async ({ idList }: FavoritesListModel) => {
    const path = await shareList(idList)
    if (path) await shareOrCopy(`${Environment.storeWebAddress}/${path.replace(/^\//, '')}`)
    else OurSnackbar.snackBarOf(true, 'Falha ao compartilhar lista')
  }

  /** Adds all products of a list to the cart. */
  addCart = ({ idList }: FavoritesListModel) =>
    this.runWithFlag('isAddingToCart', async () => {
      const { value: answer } = await productsListFavorite(idList, 1, 1000)
      // if somebody else has signed in meanwhile, the cart is theirs
      if (scope.userController.code !== this.customer) return
      if (answer) await addListToCart(answer.products)
      else OurSnackbar.snackBarOf(true, 'Falha ao adicionar os produtos no carrinho')
      this.mode = undefined
    })

  /** Removes a list after the customer has confirmed it in a dialog. */
  confirmAndDeleteList = async (list: FavoritesListModel) => {
    let isRemoved: boolean | undefined
    await openDialog('AppAlertDialog', {
      title: 'Tem certeza que deseja remover?',
      confirmLabel: 'Remover',
      onConfirm: async () => {
        isRemoved = await this.#removeList(list)
      },
    })
    if (isRemoved) OurSnackbar.snackBarOf(false, 'A lista foi removida com sucesso!')
  }

  /** Hides a list at once, and removes it from the service unless the customer undoes that in time. */
  deleteListWithUndo = ({ idList, defaultList }: FavoritesListModel) => {
    if (defaultList) return void showWarning('A lista padrão não pode ser removida')
    const setHidden = (isHidden: boolean) => {
      if (isHidden) listsBeingRemoved.add(idList)
      else listsBeingRemoved.delete(idList)
      this.notifyListeners()
    }
    setHidden(true)
    const undo = runUnlessUndone(undoTime, async () => {
      if (!(await this.#removeList({ idList }))) setHidden(false)
    })
    OurSnackbar.snackBarOf(false, 'Lista removida', {
      seconds: 2,
      action: { label: 'Desfazer', run: () => undo() && setHidden(false) },
    })
  }

  async #removeList({ idList }: Pick<FavoritesListModel, 'idList'>) {
    const isRemoved = await deleteFavoriteList(idList)
    if (isRemoved) this.value = this.value?.filter(list => list.idList !== idList)
    else OurSnackbar.snackBarOf(true, 'Falha ao remover lista')
    this.notifyListeners()
    return isRemoved
  }

  #loadPreviews(lists: FavoritesListModel[]) {
    const isNewest = this.#startPreviewRequests()
    for (const { idList } of lists) {
      void productsListFavorite(idList, 1, 4).then(({ value: preview }) => {
        if (!preview || !isNewest()) return
        this.previews.set(idList, preview)
        this.notifyListeners()
      })
    }
  }
}
