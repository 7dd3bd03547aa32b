import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { newestOnly } from '#/core/ChangeNotifier'
import { undoable } from '#/core/functions/undoable'
import { Loaded } from '#/core/Loaded'
import { OurSnackbar } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { share } from '#/platform/share'
import { open } from '#/routes/dialogs'
import { createList, warn } from '#/user/controllers/favorites/createList'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { deleteFavoriteList, fetchFavoritesListClient, productsListFavorite, shareList } from '#/user/repository/favorites'
import { listToCart } from './listToCart'
import { renameList } from './renameList'

/** What the rows offer all at once. */
export type ListMode = 'cart' | 'remove'

interface Preview {
  /** The first four at most. */
  products: FavoriteProductModel[]
  totalProducts: number
}

/** Milliseconds in which a removal can be taken back. */
const patience = 2400

/** Lists that are about to go, whichever page shows them. */
const leaving = new Set<number>()

/** The page of a customer's lists. */
export class FavoriteListsController extends Loaded<FavoritesListModel[]> {
  /** The products of a list are on their way into the cart. */
  isAddingToCart = false
  mode: ListMode | undefined
  /** By the list's code. */
  previews = new Map<number, Preview>()

  #newestPreviews = newestOnly()
  #hasBrought = Data.favorites.length > 0
  #forget: () => void

  constructor(readonly customer: number) {
    super(async () => {
      const lists = await fetchFavoritesListClient(customer)
      if (lists.value) this.#preview(lists.value)
      return lists
    })
    // what a guest has brought along lands in a list some time after the sign-in
    this.#forget = favoritesController().addListener(() => {
      const hadBrought = this.#hasBrought
      this.#hasBrought = Data.favorites.length > 0
      if (hadBrought && !this.#hasBrought) void this.load()
    })
  }

  override dispose() {
    this.#forget()
    super.dispose()
  }

  get favoriteLists() {
    return this.value?.filter(({ idList }) => !leaving.has(idList)) ?? []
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
    this.during('isAddingToCart', async () => {
      const { value: answer } = await productsListFavorite(idList, 1, 1000)
      // the cart may be somebody else's by now
      if (scope.userController.code !== this.customer) return
      if (answer) await listToCart(answer.products)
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
        isGone = await this.#delete(list)
      },
    })
    if (isGone) OurSnackbar.snackBarOf(false, 'A lista foi removida com sucesso!')
  }

  /** Can be taken back for a while. */
  deleteListAtOnce = ({ idList, defaultList }: FavoritesListModel) => {
    if (defaultList) return void warn('A lista padrão não pode ser removida')
    const hide = (isHidden: boolean) => {
      if (isHidden) leaving.add(idList)
      else leaving.delete(idList)
      this.notifyListeners()
    }
    hide(true)
    const undo = undoable(patience, async () => {
      if (!(await this.#delete({ idList }))) hide(false)
    })
    OurSnackbar.snackBarOf(false, 'Lista removida', {
      seconds: 2,
      action: { label: 'Desfazer', run: () => undo() && hide(false) },
    })
  }

  async #delete({ idList }: Pick<FavoritesListModel, 'idList'>) {
    const isGone = await deleteFavoriteList(idList)
    if (isGone) this.value = this.value?.filter(list => list.idList !== idList)
    else OurSnackbar.snackBarOf(true, 'Falha ao remover lista')
    this.notifyListeners()
    return isGone
  }

  #preview(lists: FavoritesListModel[]) {
    const isNewest = this.#newestPreviews()
    for (const { idList } of lists) {
      void productsListFavorite(idList, 1, 4).then(({ value: preview }) => {
        if (!preview || !isNewest()) return
        this.previews.set(idList, preview)
        this.notifyListeners()
      })
    }
  }
}
