import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { trackNewestRequest } from '#/core/ChangeNotifier'
import { runUnlessUndone } from '#/core/functions/runUnlessUndone'
import { Loader } from '#/core/Loader'
import { OurSnackbar } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { share } from '#/platform/share'
import { open } from '#/routes/dialogs'
import { createList, showWarning } from '#/user/controllers/favorites/createList'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { deleteFavoriteList, fetchFavoritesListClient, productsListFavorite, shareList } from '#/user/repository/favorites'
import { addListToCart } from './addListToCart'
import { renameList } from './renameList'

/** What the rows offer all at once. */
export type ListMode = 'cart' | 'remove'

interface Preview {
  /** The first four at most. */
  products: FavoriteProductModel[]
  totalProducts: number
}

/** Milliseconds in which a removal can be taken back. */
const undoTime = 2400

/** Lists that are about to go, whichever page shows them. */
const listsBeingRemoved = new Set<number>()

/** The page of a customer's lists. */
export class FavoriteListsController extends Loader<FavoritesListModel[]> {
  /** The products of a list are on their way into the cart. */
  isAddingToCart = false
  mode: ListMode | undefined
  /** By the list's code. */
  previews = new Map<number, Preview>()

  #startPreviewRequests = trackNewestRequest()
  #hasGuestFavorites = Data.favorites.length > 0
  #stopListening: () => void

  constructor(readonly customer: number) {
    super(async () => {
      const lists = await fetchFavoritesListClient(customer)
      if (lists.value) this.#loadPreviews(lists.value)
      return lists
    })
    // what a guest has brought along lands in a list some time after the sign-in
    this.#stopListening = favoritesController().addListener(() => {
      const hadBrought = this.#hasGuestFavorites
      this.#hasGuestFavorites = Data.favorites.length > 0
      if (hadBrought && !this.#hasGuestFavorites) void this.load()
    })
  }

  override dispose() {
    this.#stopListening()
    super.dispose()
  }

  get favoriteLists() {
    return this.value?.filter(({ idList }) => !listsBeingRemoved.has(idList)) ?? []
  }

  checkOptionList = (mode: ListMode | undefined) => {
    this.mode = mode === this.mode ? undefined : mode
    this.notifyListeners()
  }

  createList = async () => {
    this.checkOptionList(undefined)
    favoritesController().newListName = ''
    if (!(await createList(this.value ?? [], 'Criar lista'))) return
    OurSnackbar.snackBarOf(false, 'Lista de favoritos criada com sucesso')
    await this.load()
  }

  renameList = async (list: FavoritesListModel) => {
    const renamed = await renameList(list, 'Falha ao alterar a lista de desejo')
    if (!renamed) return
    this.value = this.value?.map(each => (each.idList === list.idList ? renamed : each))
    this.notifyListeners()
  }

  shareList = async ({ idList }: FavoritesListModel) => {
    const link = await shareList(idList)
    if (link) await share(`${Environment.storeWebAddress}/${link.replace(/^\//, '')}`)
    else OurSnackbar.snackBarOf(true, 'Falha ao compartilhar lista')
  }

  /** Puts a whole list into the cart. */
  addCart = ({ idList }: FavoritesListModel) =>
    this.runWithFlag('isAddingToCart', async () => {
      const { value: answer } = await productsListFavorite(idList, 1, 1000)
      // the cart may be somebody else's by now
      if (scope.userController.code !== this.customer) return
      if (answer) await addListToCart(answer.products)
      else OurSnackbar.snackBarOf(true, 'Falha ao adicionar os produtos no carrinho')
      this.mode = undefined
    })

  /** Asks first. */
  deleteList = async (list: FavoritesListModel) => {
    let isGone: boolean | undefined
    await open('AppAlertDialog', {
      title: 'Tem certeza que deseja remover?',
      confirmLabel: 'Remover',
      onConfirm: async () => {
        isGone = await this.#removeList(list)
      },
    })
    if (isGone) OurSnackbar.snackBarOf(false, 'A lista foi removida com sucesso!')
  }

  /** Can be taken back for a while. */
  deleteListWithUndo = ({ idList, defaultList }: FavoritesListModel) => {
    if (defaultList) return void showWarning('A lista padrão não pode ser removida')
    const hide = (isHidden: boolean) => {
      if (isHidden) listsBeingRemoved.add(idList)
      else listsBeingRemoved.delete(idList)
      this.notifyListeners()
    }
    hide(true)
    const undo = runUnlessUndone(undoTime, async () => {
      if (!(await this.#removeList({ idList }))) hide(false)
    })
    OurSnackbar.snackBarOf(false, 'Lista removida', {
      seconds: 2,
      action: { label: 'Desfazer', run: () => undo() && hide(false) },
    })
  }

  async #removeList({ idList }: Pick<FavoritesListModel, 'idList'>) {
    const isGone = await deleteFavoriteList(idList)
    if (isGone) this.value = this.value?.filter(list => list.idList !== idList)
    else OurSnackbar.snackBarOf(true, 'Falha ao remover lista')
    this.notifyListeners()
    return isGone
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
