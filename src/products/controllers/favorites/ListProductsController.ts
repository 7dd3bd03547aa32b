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
  /** The selected entries by their `codItem`. */
  selectedItems: number[] = []
  isAddingToCart = false
  isRemoving = false
  /** The removed entries by their `codItem`. The answer to an earlier request may still contain them. */
  #removedItems = new Set<number>()

  constructor(public list: FavoritesListModel) {
    super()
    void this.load()
  }

  /** Loads the list. Later, loads all shown pages again with one request, so that the customer keeps their scroll position. */
  load = async () => {
    const shownPages = this.page
    const fetchShownPages = () => this.#fetchProducts(1, shownPages * pageSize)
    // `loadFirstPage` keeps this function, and `loadMore` calls it later for the pages that aren't shown yet
    const fetchPage = (page: number) => (page === 1 ? fetchShownPages() : this.#fetchNextProducts(page))
    const loadedPages = await this.loadFirstPage(fetchPage)
    if (!loadedPages) return
    // the same pages are shown as before, but `loadFirstPage` has set this to 1
    this.page = shownPages
    this.notifyListeners()
  }

  renameList = async () => {
    const renamedList = await editListInDialog(this.list, 'Falha ao renomear a lista de desejo')
    if (!renamedList) return
    this.list = renamedList
    this.notifyListeners()
  }

  // Actions for several products, which the customer selects

  /** Lets the customer select products to remove them or add them to the cart. Pass `undefined` to end the selection. */
  checkOptionProductFavorite = (mode: ListMode | undefined) => {
    this.mode = mode
    this.selectedItems = []
    this.notifyListeners()
  }

  startSelection = (mode: ListMode) => this.checkOptionProductFavorite(mode)

  endSelection = () => this.checkOptionProductFavorite(undefined)

  /** A product that is sold out can be removed, but not added to the cart. */
  canSelect = ({ stock }: FavoriteProductModel) => {
    if (this.mode === 'cart') return stock >= 1
    return this.mode === 'remove'
  }

  /** True if all products that can be selected are selected. */
  get selectAll() {
    const selectable = this.#selectableProducts
    return selectable.length > 0 && selectable.every(({ codItem }) => this.selectedItems.includes(codItem))
  }

  /** Selects all products that can be selected, or deselects them. */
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
      this.endSelection()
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

  // Actions for one product

  deleteProductFavorite = async (product: FavoriteProductModel) => {
    const outcome = await removeAfterConfirmation('Confirmar', () => this.#removeProduct(product))
    if (outcome === 'removed') showInfo('Produto removido com sucesso')
    if (outcome === 'failed') showError('Falha ao produto da lista')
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

  /** Moves the product to another list, which the customer chooses. */
  moveProductList = async (product: FavoriteProductModel) => {
    const isMoved = await this.#chooseListAndTransfer(product, {
      kind: 'move',
      title: 'Mover Produto',
      send: favorites.moveProductList,
      successText: 'Produto foi movido com sucesso',
      failureText: 'Falha ao mover este produto',
    })
    if (isMoved) this.#dropRemovedProduct(product)
  }

  /** Lets the customer choose another list, and copies or moves the product there. Returns whether it worked. */
  async #chooseListAndTransfer(product: FavoriteProductModel, transfer: Transfer) {
    const { title, failureText } = transfer
    const pageIdAtTap = stack.top?.id
    const answer = await callFavoritesService((repository, customer) => repository.fetchFavoritesListClient(customer))
    const lists = answer?.value ?? []
    if (!lists.length) return showErrorAndReturnFalse(failureText)
    // the dialog must not open on another page, so only tell the customer there that the product wasn't copied or moved
    const hasLeftPage = stack.top?.id !== pageIdAtTap
    if (hasLeftPage) return showErrorAndReturnFalse(failureText)
    const targetListId = await openDialog('DuplicateProductWidget', { title, lists, openList: this.list.idList })
    const isCancelled = targetListId === undefined
    if (isCancelled) return false
    const isNoneSelected = targetListId === null
    if (isNoneSelected) return showErrorAndReturnFalse('Selecione uma lista ou crie uma nova')
    return this.#transferToList(product, targetListId, transfer)
  }

  async #transferToList(product: FavoriteProductModel, targetListId: number, transfer: Transfer) {
    /** True if the service has refused the transfer. For a copy, `isApplied` must know this. */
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
        if (transfer.kind === 'move') return this.#isMovedTo(targetListId, product)
        // The service refuses a copy if the target list already contains the product. So after a refusal, no copy was made, even
        // if the product is found there.
        return !isRefused && this.#isInList(targetListId, product)
      },
      failureText: transfer.failureText,
    })
    if (!isDone) return showErrorAndReturnFalse(message)
    showInfo(transfer.successText)
    return true
  }

  async #isInList(listId: number, product: FavoriteProductModel) {
    const listIds = await this.#fetchListIdsOfProduct(product)
    return listIds?.includes(listId) // undefined if the service doesn't answer
  }

  async #isMovedTo(targetListId: number, product: FavoriteProductModel) {
    const listIds = await this.#fetchListIdsOfProduct(product)
    if (!listIds) return undefined // the service doesn't answer
    return listIds.includes(targetListId) && !listIds.includes(this.list.idList)
  }

  /** Returns the ids of all lists that contain the product. Undefined if the service doesn't answer. */
  async #fetchListIdsOfProduct({ productId }: FavoriteProductModel) {
    const lists = await callFavoritesService((repository, customer) => repository.favoritesListProduct(customer, productId))
    return lists?.value?.filter(({ holdsProduct }) => holdsProduct).map(({ idList }) => idList)
  }

  /** Removes a product from the list, and returns whether it is gone. */
  #removeProduct = async (product: FavoriteProductModel) => {
    const { isDone } = await sendAndVerify({
      queue: `entry ${product.codItem}`,
      send: () => favorites.removeFavorite(product.codItem),
      isApplied: async () => {
        const listIds = await this.#fetchListIdsOfProduct(product)
        if (!listIds) return undefined // the service doesn't answer
        return !listIds.includes(this.list.idList)
      },
    })
    if (isDone) this.#dropRemovedProduct(product)
    return isDone
  }

  #dropRemovedProduct({ codItem, productId }: FavoriteProductModel) {
    this.#removedItems.add(codItem)
    // Favourites that a guest has saved on this phone are later added to the default list. Remove the product from them too,
    // otherwise it would come back.
    if (this.list.defaultList) void getFavoritesController().removeGuestFavorite(productId)
    this.products = this.products?.filter(product => product.codItem !== codItem)
    this.notifyListeners()
    const mustLoadRest = !this.products?.length && this.page < this.maxPages
    if (mustLoadRest) void this.load()
  }

  /** Fetches the next page. After removals, also fetches earlier pages again, because later products have moved up to them. */
  async #fetchNextProducts(page: number) {
    const shownItems = new Set(this.products?.map(({ codItem }) => codItem))
    // with 20 products a page, if 37 are shown, page 2 is the first one that can contain another product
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
    const products = this.#reuseShownProducts(remainingProducts)
    // `size` is larger if this request loads all shown pages at once, but the pages after them have the usual size
    const maxPages = Math.ceil(answer.totalProducts / pageSize)
    return { value: { products, maxPages } }
  }

  #reuseShownProducts(products: FavoriteProductModel[]) {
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

function showErrorAndReturnFalse(text: string) {
  showError(text)
  return false
}
