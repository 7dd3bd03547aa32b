import { scope } from '#/appConfig/scope'
import type { Result } from '#/core/models/Result'
import { showError, showInfo } from '#/core/OurSnackbar'
import { PagedProducts, type ProductPage } from '#/core/PagedProducts'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { callFavoritesService } from '#/user/controllers/favorites/callFavoritesService'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import * as favorites from '#/user/repository/favorites'
import { ignoreEmptyList, sendAndVerify } from '#/user/repository/outcome'
import { addListToCart } from './addListToCart'
import { editListInDialog } from './editListInDialog'
import type { ListMode } from './FavoriteListsController'
import { removeAfterConfirmation } from './removeAfterConfirmation'

type FetchedProducts = Result<ProductPage<FavoriteProductModel>>

const pageSize = 20
const maxParallelRemovals = 5

export class ListProductsController extends PagedProducts<FavoriteProductModel> {
  /** What the customer is selecting products for. Undefined while they aren't selecting any. */
  mode: ListMode | undefined
  /** The `codItem` of each selected product. */
  selectedItems: number[] = []
  isAddingToCart = false
  isRemoving = false
  /** The `codItem` of each removed product. If an outdated answer still contains one, it is left out. */
  #removedItems = new Set<number>()

  constructor(public list: FavoritesListModel) {
    super()
    void this.load()
  }

  load = () => this.#loadShownPages()

  /** Loads the first page or, if the list is loaded again, all shown pages at once, so that the scroll position stays. */
  async #loadShownPages() {
    const shownPages = this.page
    // For page 1, one request loads all pages that are shown now. `loadMore` later loads each further page.
    const fetchPage = (page: number) =>
      page === 1 ? this.#fetchProducts(1, shownPages * pageSize) : this.#fetchNextProducts(page)
    const isLoaded = !!(await this.loadFirstPage(fetchPage))
    if (!isLoaded) return
    this.page = shownPages // `loadFirstPage` has set it to 1
    this.notifyListeners()
  }

  renameList = async () => {
    const renamedList = await editListInDialog(this.list, 'Falha ao renomear a lista de desejo')
    if (!renamedList) return
    this.list = renamedList
    this.notifyListeners()
  }

  /** Lets the customer select products to remove them or add them to the cart. Pass `undefined` to end the selection. */
  checkOptionProductFavorite = (mode: ListMode | undefined) => {
    this.mode = mode
    this.selectedItems = []
    this.notifyListeners()
  }

  startSelection = (mode: ListMode) => this.checkOptionProductFavorite(mode)

  endSelection = () => this.checkOptionProductFavorite(undefined)

  /** A sold-out product can be selected to remove it from the list, but not to add it to the cart. */
  canSelect = ({ stock }: FavoriteProductModel) => {
    if (this.mode === 'cart') return stock >= 1
    return this.mode === 'remove'
  }

  /** True if all products that can be selected are selected. */
  get selectAll() {
    const selectable = this.#selectableProducts
    return selectable.length > 0 && selectable.every(({ codItem }) => this.selectedItems.includes(codItem))
  }

  selectAllProducts = (areSelected: boolean) => {
    this.selectedItems = areSelected ? this.#selectableProducts.map(({ codItem }) => codItem) : []
    this.notifyListeners()
  }

  /** Selects a product, or deselects it. */
  checkProducts = (product: FavoriteProductModel) => {
    const { codItem } = product
    if (!this.canSelect(product)) return
    const isSelected = this.selectedItems.includes(codItem)
    this.selectedItems = isSelected
      ? this.selectedItems.filter(selected => selected !== codItem)
      : [...this.selectedItems, codItem]
    this.notifyListeners()
  }

  removeOrAddSelected = () => (this.mode === 'remove' ? this.#removeSelectedProducts() : this.#addSelectedToCart())

  get #selectableProducts() {
    return this.products?.filter(this.canSelect) ?? []
  }

  get #selectedProducts() {
    return this.#selectableProducts.filter(({ codItem }) => this.selectedItems.includes(codItem))
  }

  #addSelectedToCart = () =>
    this.runWithFlag('isAddingToCart', async () => {
      const products = this.#selectedProducts
      if (products.length) await addListToCart(products)
      else showError('Selecione o(s) produto(s) que deseja adicionar no carrinho')
      this.endSelection() // also if nothing was selected
    })

  #removeSelectedProducts = () =>
    this.runWithFlag('isRemoving', async () => {
      const products = this.#selectedProducts
      if (!products.length) return showError('Selecione o(s) produto(s) que deseja remover')
      const areAllRemoved = await this.#removeProducts(products)
      this.endSelection()
      if (!areAllRemoved) return showError('Alguns produtos não foram removidos')
      showInfo(products.length > 1 ? 'Produtos removidos com sucesso' : 'Produto removido com sucesso')
    })

  /** Removes a few products at a time, because hundreds of simultaneous requests would time out. Returns true if all are gone. */
  async #removeProducts(products: FavoriteProductModel[]) {
    let areAllRemoved = true
    for (let start = 0; start < products.length; start += maxParallelRemovals) {
      const batch = products.slice(start, start + maxParallelRemovals)
      const results = await Promise.all(batch.map(this.#removeProduct))
      if (results.includes(false)) areAllRemoved = false
      const isServiceProbablyDown = !results.includes(true)
      if (isServiceProbablyDown) break
    }
    return areAllRemoved
  }

  deleteProductFavorite = async (product: FavoriteProductModel) => {
    const outcome = await removeAfterConfirmation('Confirmar', () => this.#removeProduct(product))
    if (outcome === 'removed') showInfo('Produto removido com sucesso')
    if (outcome === 'failed') showError('Falha ao produto da lista') // the store's own wording
  }

  /** Copies the product to another list, which the customer chooses. */
  copyProductList = (product: FavoriteProductModel) =>
    this.#chooseListAndTransfer({
      title: 'Duplicar Produto',
      sendAndVerify: targetListId => this.#copyToList(product, targetListId),
      successText: 'Produto duplicado com sucesso',
      failureText: 'Falha ao duplicar este produto',
    })

  moveProductList = async (product: FavoriteProductModel) => {
    const isMoved = await this.#chooseListAndTransfer({
      title: 'Mover Produto',
      sendAndVerify: targetListId => this.#moveToList(product, targetListId),
      successText: 'Produto foi movido com sucesso',
      failureText: 'Falha ao mover este produto',
    })
    if (isMoved) this.#updateListAfterRemoval(product)
  }

  /** Copies or moves the product. Returns whether it worked. */
  async #chooseListAndTransfer(transfer: Transfer) {
    const { failureText, successText } = transfer
    const targetListId = await this.#chooseTargetList(transfer)
    if (targetListId === undefined) return false
    const { isDone, message } = await transfer.sendAndVerify(targetListId)
    if (isDone) showInfo(successText)
    else showError(message || failureText)
    return isDone
  }

  /** Returns undefined if the customer cancels, or if no list can be chosen. In the second case, shows an error. */
  async #chooseTargetList({ title, failureText }: Transfer) {
    const pageIdAtTap = stack.top?.id
    const answer = await callFavoritesService((repository, customer) => repository.fetchFavoritesListClient(customer))
    const lists = answer?.value ?? []
    const hasLeftPage = stack.top?.id !== pageIdAtTap // then the dialog would open on another page
    if (!lists.length || hasLeftPage) {
      showError(failureText)
      return undefined
    }
    const targetListId = await openDialog('DuplicateProductWidget', { title, lists, openList: this.list.idList })
    const hasConfirmedWithoutChoice = targetListId === null // it is undefined if the customer has cancelled
    if (hasConfirmedWithoutChoice) showError('Selecione uma lista ou crie uma nova')
    return targetListId ?? undefined
  }

  #copyToList(product: FavoriteProductModel, targetListId: number) {
    const customer = scope.userController.code // read it now, because somebody else may sign in before `isApplied` runs
    let isRefused = false
    return sendAndVerify({
      queue: `entry ${product.codItem}`, // changes of the same entry wait for each other
      send: async () => {
        const outcome = await favorites.copyProductList(product.codItem, targetListId)
        isRefused = outcome?.isAccepted === false
        return outcome
      },
      isApplied: async () => {
        // the service refuses a copy if the list already has the product: finding it there doesn't mean that it was copied
        if (isRefused) return false
        const listIds = await this.#fetchListIdsOfProduct(product, customer)
        return listIds?.includes(targetListId) // undefined if the service doesn't answer
      },
    })
  }

  #moveToList(product: FavoriteProductModel, targetListId: number) {
    return this.#changeEntry(
      product,
      () => favorites.moveProductList(product.codItem, targetListId),
      listIds => listIds.includes(targetListId) && !listIds.includes(this.list.idList),
    )
  }

  /**
   * Moves or removes an entry. Unless the service confirms that, `isApplied` gets the ids of the lists that have the product now.
   */
  #changeEntry(
    product: FavoriteProductModel,
    send: () => ReturnType<typeof favorites.removeFavorite>,
    isApplied: (listIds: number[]) => boolean,
  ) {
    const customer = scope.userController.code // read it now, because somebody else may sign in before `isApplied` runs
    return sendAndVerify({
      queue: `entry ${product.codItem}`, // changes of the same entry wait for each other
      send,
      isApplied: async () => {
        const listIds = await this.#fetchListIdsOfProduct(product, customer)
        return listIds && isApplied(listIds) // undefined if the service doesn't answer
      },
    })
  }

  /** Returns the ids of the customer's lists with the product. Undefined for a guest, or if the lists can't be loaded. */
  async #fetchListIdsOfProduct({ productId }: FavoriteProductModel, customer: number | undefined) {
    if (!customer) return
    const { value: lists } = await favorites.favoritesListProduct(customer, productId)
    return ignoreEmptyList(lists)
      ?.filter(({ holdsProduct }) => holdsProduct)
      .map(({ idList }) => idList)
  }

  /** Removes the product from the list. Returns true if the list no longer contains it. */
  #removeProduct = async (product: FavoriteProductModel) => {
    const { isDone } = await this.#changeEntry(
      product,
      () => favorites.removeFavorite(product.codItem),
      listIds => !listIds.includes(this.list.idList),
    )
    if (isDone) this.#updateListAfterRemoval(product)
    return isDone
  }

  #updateListAfterRemoval({ codItem, productId }: FavoriteProductModel) {
    this.#removedItems.add(codItem)
    // Favourites that the customer saved before signing in may still be on this phone, and are later added to the default list.
    // Remove the product from the phone too, otherwise it would come back.
    if (this.list.defaultList) void getFavoritesController().removeGuestFavorite(productId)
    this.products = this.products?.filter(product => product.codItem !== codItem)
    this.notifyListeners()
  }

  async #fetchNextProducts(page: number) {
    const shownItems = new Set(this.products?.map(({ codItem }) => codItem))
    // After removals, later products have moved up to earlier pages. So start with the first page that isn't completely shown.
    // For example, if only 37 of 40 shown products are left, that is page 2: it now has three products that aren't shown yet.
    const firstIncompletePage = Math.floor(shownItems.size / pageSize) + 1
    const { value: answer, failure } = await this.#fetchPages(Math.min(page, firstIncompletePage), page)
    if (failure) return { failure }
    const newProducts = answer.products.filter(({ codItem }) => !shownItems.has(codItem))
    return { value: { ...answer, products: newProducts } }
  }

  /** Returns the products of several pages together. Fails if one of the pages can't be loaded. */
  async #fetchPages(firstPage: number, lastPage: number): Promise<FetchedProducts> {
    const requests = []
    for (let page = firstPage; page <= lastPage; page++) requests.push(this.#fetchProducts(page, pageSize))
    const answers = await Promise.all(requests)
    const failedAnswer = answers.find(({ failure }) => failure)
    if (failedAnswer) return failedAnswer
    const pages = answers.map(({ value }) => value!)
    return { value: { products: pages.flatMap(({ products }) => products), maxPages: pages[0]!.maxPages } }
  }

  async #fetchProducts(page: number, requestedCount: number): Promise<FetchedProducts> {
    const { value: answer, failure } = await favorites.productsListFavorite(this.list.idList, page, requestedCount)
    if (failure) return { failure }
    const remainingProducts = answer.products.filter(({ codItem }) => !this.#removedItems.has(codItem))
    const products = this.#reuseShownProducts(remainingProducts)
    // count pages of the usual size, because `loadMore` loads these, even if this request was for several pages at once
    const maxPages = Math.ceil(answer.totalProducts / pageSize)
    return { value: { products, maxPages } }
  }

  /** Replaces each unchanged product with the object that is already shown, so that its row isn't drawn again. */
  #reuseShownProducts(products: FavoriteProductModel[]) {
    const shownProducts = new Map(this.products?.map(product => [product.codItem, product]))
    return products.map(product => {
      const shownProduct = shownProducts.get(product.codItem)
      const isUnchanged = JSON.stringify(shownProduct) === JSON.stringify(product)
      return shownProduct && isUnchanged ? shownProduct : product
    })
  }
}

/** What differs between copying a product to another list and moving it there. */
interface Transfer {
  /** The title of the dialog in which the customer chooses the target list. */
  title: string
  sendAndVerify: (targetListId: number) => ReturnType<typeof sendAndVerify>
  successText: string
  failureText: string
}
