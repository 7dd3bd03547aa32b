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
import { sendAndVerify } from '#/user/repository/outcome'
import { addListToCart } from './addListToCart'
import { editListInDialog } from './editListInDialog'
import type { ListMode } from './FavoriteListsController'
import { removeAfterConfirmation } from './removeAfterConfirmation'

const pageSize = 20
const maxParallelRemovals = 5

export class ListProductsController extends PagedProducts<FavoriteProductModel> {
  /** What the customer is selecting products for. Undefined while they aren't selecting any. */
  mode: ListMode | undefined
  /** The `codItem` of each selected entry. */
  selectedItems: number[] = []
  isAddingToCart = false
  isRemoving = false
  /** The `codItem` of each removed entry. The answer to an earlier request may still contain them. */
  #removedItems = new Set<number>()

  constructor(public list: FavoritesListModel) {
    super()
    void this.load()
  }

  /** Loads the list. If it is called again, it loads all shown pages with one request, so that the scroll position stays. */
  load = async () => {
    const shownPages = this.page
    const fetchShownPages = () => this.#fetchProducts(1, shownPages * pageSize)
    // Page 1 stands for all shown pages. `loadMore` calls this function later, for the pages after them.
    const fetchPage = (page: number) => (page === 1 ? fetchShownPages() : this.#fetchNextProducts(page))
    const loadedPages = await this.loadFirstPage(fetchPage)
    if (!loadedPages) return
    // `loadFirstPage` has set `page` to 1, but all the earlier pages are still shown
    this.page = shownPages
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

  /** Removes a few products at a time, because hundreds of requests would time out. Returns whether all are gone. */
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
    this.#chooseListAndTransfer(product, {
      kind: 'copy',
      title: 'Duplicar Produto',
      send: favorites.copyProductList,
      successText: 'Produto duplicado com sucesso',
      failureText: 'Falha ao duplicar este produto',
    })

  moveProductList = async (product: FavoriteProductModel) => {
    const isMoved = await this.#chooseListAndTransfer(product, {
      kind: 'move',
      title: 'Mover Produto',
      send: favorites.moveProductList,
      successText: 'Produto foi movido com sucesso',
      failureText: 'Falha ao mover este produto',
    })
    if (isMoved) this.#hideRemovedProduct(product)
  }

  /** Copies or moves the product. Returns whether it worked. */
  async #chooseListAndTransfer(product: FavoriteProductModel, transfer: Transfer) {
    const targetListId = await this.#chooseTargetList(transfer)
    return targetListId !== undefined && this.#transferToList(product, targetListId, transfer)
  }

  /** Returns undefined if the customer cancels, or if this shows an error. */
  async #chooseTargetList({ title, failureText }: Transfer) {
    const pageIdAtTap = stack.top?.id
    const answer = await callFavoritesService((repository, customer) => repository.fetchFavoritesListClient(customer))
    const lists = answer?.value ?? []
    if (!lists.length) return showError(failureText)
    // the dialog must not open on another page, so only tell the customer there that the product wasn't copied or moved
    const hasLeftPage = stack.top?.id !== pageIdAtTap
    if (hasLeftPage) return showError(failureText)
    const targetListId = await openDialog('DuplicateProductWidget', { title, lists, openList: this.list.idList })
    const isNoneSelected = targetListId === null // it is undefined if the customer has cancelled
    if (isNoneSelected) return showError('Selecione uma lista ou crie uma nova')
    return targetListId
  }

  async #transferToList(product: FavoriteProductModel, targetListId: number, transfer: Transfer) {
    const customer = scope.userController.code
    let isRefused = false
    const { isDone, message } = await sendAndVerify({
      queue: `entry ${product.codItem}`,
      send: async () => {
        const outcome = await transfer.send(product.codItem, targetListId)
        isRefused = outcome?.isAccepted === false
        return outcome
      },
      isApplied: async () => {
        // check this even if the service has refused: an earlier try may have moved the product, although its answer got lost
        if (transfer.kind === 'move') return this.#isProductMovedTo(targetListId, product, customer)
        // the service refuses a copy if the target list already contains the product, so finding it there proves nothing
        if (isRefused) return false
        return this.#isInList(targetListId, product, customer)
      },
      failureText: transfer.failureText,
    })
    if (isDone) showInfo(transfer.successText)
    else showError(message)
    return isDone
  }

  async #isInList(listId: number, product: FavoriteProductModel, customer: number | undefined) {
    const listIds = await this.#fetchListIdsOfProduct(product, customer)
    return listIds?.includes(listId) // undefined if the service doesn't answer
  }

  async #isProductMovedTo(targetListId: number, product: FavoriteProductModel, customer: number | undefined) {
    const listIds = await this.#fetchListIdsOfProduct(product, customer)
    if (!listIds) return undefined // the service doesn't answer
    return listIds.includes(targetListId) && !listIds.includes(this.list.idList)
  }

  /** `customer` is the one who has changed the lists: somebody else may have signed in since. Undefined without an answer. */
  async #fetchListIdsOfProduct({ productId }: FavoriteProductModel, customer: number | undefined) {
    if (!customer) return
    const { value: lists } = await favorites.favoritesListProduct(customer, productId)
    return lists?.filter(({ holdsProduct }) => holdsProduct).map(({ idList }) => idList)
  }

  /** Returns whether the product is gone. */
  #removeProduct = async (product: FavoriteProductModel) => {
    const customer = scope.userController.code
    const { isDone } = await sendAndVerify({
      queue: `entry ${product.codItem}`, // changes of the same entry wait for each other
      send: () => favorites.removeFavorite(product.codItem),
      isApplied: async () => {
        const listIds = await this.#fetchListIdsOfProduct(product, customer)
        if (!listIds) return undefined // the service doesn't answer
        return !listIds.includes(this.list.idList)
      },
    })
    if (isDone) this.#hideRemovedProduct(product)
    return isDone
  }

  #hideRemovedProduct({ codItem, productId }: FavoriteProductModel) {
    this.#removedItems.add(codItem)
    // Favourites that a guest has saved on this phone are later added to the default list. Remove the product from them too,
    // otherwise it would come back.
    if (this.list.defaultList) void getFavoritesController().removeGuestFavorite(productId)
    this.products = this.products?.filter(product => product.codItem !== codItem)
    this.notifyListeners()
    const mustLoadRest = !this.products?.length && this.page < this.maxPages
    if (mustLoadRest) void this.load() // later products have moved up to the first pages
  }

  async #fetchNextProducts(page: number) {
    const shownItems = new Set(this.products?.map(({ codItem }) => codItem))
    // After removals, later products have moved up to earlier pages, so fetch these again. For example, if only 37 products are
    // left of two pages with 20 each, page 2 now contains new ones.
    const firstIncompletePage = Math.floor(shownItems.size / pageSize) + 1
    const firstPageToFetch = Math.min(page, firstIncompletePage)
    const requests = []
    for (let number = firstPageToFetch; number <= page; number++) {
      requests.push(this.#fetchProducts(number, pageSize))
    }
    const answers = await Promise.all(requests)
    const failedAnswer = answers.find(({ failure }) => failure)
    if (failedAnswer) return failedAnswer
    const pages = answers.map(({ value }) => value!)
    const newProducts = pages.flatMap(({ products }) => products).filter(({ codItem }) => !shownItems.has(codItem))
    return { value: { products: newProducts, maxPages: pages[0]!.maxPages } }
  }

  async #fetchProducts(page: number, size: number): Promise<Result<ProductPage<FavoriteProductModel>>> {
    const { value: answer, failure } = await favorites.productsListFavorite(this.list.idList, page, size)
    if (failure) return { failure }
    const remainingProducts = answer.products.filter(({ codItem }) => !this.#removedItems.has(codItem))
    const products = this.#keepUnchangedObjects(remainingProducts)
    // not divided by `size`, which is larger if this request loads all shown pages at once: later pages have the usual size
    const maxPages = Math.ceil(answer.totalProducts / pageSize)
    return { value: { products, maxPages } }
  }

  #keepUnchangedObjects(products: FavoriteProductModel[]) {
    const shownProducts = new Map(this.products?.map(product => [product.codItem, product]))
    return products.map(product => {
      const shownProduct = shownProducts.get(product.codItem)
      const isUnchanged = JSON.stringify(shownProduct) === JSON.stringify(product)
      // with the same object as before, the product's row isn't drawn again
      return shownProduct && isUnchanged ? shownProduct : product
    })
  }
}

/** What differs between copying a product to another list and moving it there. */
interface Transfer {
  kind: 'copy' | 'move'
  /** The title of the dialog in which the customer chooses the target list. */
  title: string
  send: typeof favorites.copyProductList
  successText: string
  failureText: string
}
