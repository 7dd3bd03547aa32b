import { OurSnackbar } from '#/core/OurSnackbar'
import { type FetchPage, PagedProducts, type ProductPage } from '#/core/PagedProducts'
import { openDialog } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { callFavoritesService } from '#/user/controllers/favorites/callFavoritesService'
import { getFavoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { copyProductList, moveProductList, productsListFavorite, removeFavorite } from '#/user/repository/favorites'
import { sendAndVerify } from '#/user/repository/outcome'
import { addListToCart } from './addListToCart'
import { editListInDialog } from './editListInDialog'
import type { ListMode } from './FavoriteListsController'

const pageSize = 20
const maxParallelRemovals = 5

/** The products of one favourite list. The customer can select some, to remove them or add them to the cart. */
export class ListProductsController extends PagedProducts<FavoriteProductModel> {
  /** What the customer is selecting products for. Undefined while they aren't selecting any. */
  mode: ListMode | undefined
  /** The selected entries by their `codItem`. */
  selectedItems: number[] = []
  isAddingToCart = false
  isRemoving = false
  /**
   * The removed entries by their `codItem`. The answer to an earlier request may still contain them, so they are filtered out.
   */
  #removedItems = new Set<number>()

  constructor(public list: FavoritesListModel) {
    super()
    void this.load()
  }

  /**
   * Loads the list when its page opens, and each time the customer returns to it. Then it loads as many pages as before at once,
   * so that the customer keeps their scroll position.
   */
  load = async () => {
    const pageCount = this.page
    const answer = await this.loadFirstPage(page =>
      page > 1 ? this.#fetchNextProducts(page) : this.#fetchProducts(1, pageCount * pageSize),
    )
    if (!answer) return
    this.page = pageCount
    this.notifyListeners()
  }

  renameList = async () => {
    this.list = (await editListInDialog(this.list, 'Falha ao renomear a lista de desejo')) ?? this.list
    this.notifyListeners()
  }

  // Selecting products

  /** Lets the customer select products to remove them or add them to the cart. `undefined` ends this. */
  checkOptionProductFavorite = (mode: ListMode | undefined) => {
    this.mode = mode
    this.selectedItems = []
    this.notifyListeners()
  }

  /** A product that is sold out can be removed, but not added to the cart. */
  canSelect = ({ stock }: FavoriteProductModel) => this.mode === 'remove' || (this.mode === 'cart' && stock >= 1)

  /** True if all products that can be selected are selected. */
  get selectAll() {
    const selectable = this.#selectableProducts
    return selectable.length > 0 && selectable.length === this.selectedItems.length
  }

  selectAllProducts = (areSelected: boolean) => {
    this.selectedItems = areSelected ? this.#selectableProducts.map(({ codItem }) => codItem) : []
    this.notifyListeners()
  }

  /** Selects a product, or deselects it. */
  checkProducts = (product: FavoriteProductModel) => {
    const { codItem } = product
    if (!this.canSelect(product)) return
    this.selectedItems = this.selectedItems.includes(codItem)
      ? this.selectedItems.filter(selected => selected !== codItem)
      : [...this.selectedItems, codItem]
    this.notifyListeners()
  }

  /** Removes the selected products or adds them to the cart, depending on `mode`. */
  removeOrAddSelected = () => (this.mode === 'remove' ? this.#deleteSelectedProducts() : this.#addProductsCart())

  get #selectableProducts() {
    return this.products?.filter(this.canSelect) ?? []
  }

  get #selectedProducts() {
    return this.#selectableProducts.filter(({ codItem }) => this.selectedItems.includes(codItem))
  }

  #addProductsCart = () =>
    this.runWithFlag('isAddingToCart', async () => {
      const products = this.#selectedProducts
      if (products.length) await addListToCart(products)
      else OurSnackbar.snackBarOf(true, 'Selecione o(s) produto(s) que deseja adicionar no carrinho')
      this.checkOptionProductFavorite(undefined)
    })

  #deleteSelectedProducts = () =>
    this.runWithFlag('isRemoving', async () => {
      const products = this.#selectedProducts
      if (!products.length) return OurSnackbar.snackBarOf(true, 'Selecione o(s) produto(s) que deseja remover')
      const areAllRemoved = await this.#removeProducts(products)
      this.checkOptionProductFavorite(undefined)
      const successText = products.length > 1 ? 'Produtos removidos com sucesso' : 'Produto removido com sucesso'
      OurSnackbar.snackBarOf(!areAllRemoved, areAllRemoved ? successText : 'Alguns produtos não foram removidos')
    })

  /**
   * Removes products, and returns whether all are gone. It sends only a few requests at a time: of hundreds, many would time out
   * while they wait for the others.
   */
  async #removeProducts(products: FavoriteProductModel[]) {
    let removedCount = 0
    for (let i = 0; i < products.length; i += maxParallelRemovals) {
      const results = await Promise.all(products.slice(i, i + maxParallelRemovals).map(this.#removeProduct))
      const successCount = results.filter(Boolean).length
      // If none of them succeeded, the service is probably down.
      if (!successCount) break
      removedCount += successCount
    }
    return removedCount === products.length
  }

  // One product

  /** Removes a product after the customer has confirmed it in a dialog. */
  deleteProductFavorite = async (product: FavoriteProductModel) => {
    let isRemoved: boolean | undefined
    await openDialog('AppAlertDialog', {
      title: 'Tem certeza que deseja remover?',
      confirmLabel: 'Confirmar',
      onConfirm: async () => {
        isRemoved = await this.#removeProduct(product)
      },
    })
    const isCancelled = isRemoved === undefined
    if (isCancelled) return
    OurSnackbar.snackBarOf(!isRemoved, isRemoved ? 'Produto removido com sucesso' : 'Falha ao produto da lista')
  }

  copyProductList = (product: FavoriteProductModel) =>
    this.#chooseListAndTransfer(product, {
      title: 'Duplicar Produto',
      send: copyProductList,
      successText: 'Produto duplicado com sucesso',
      failureText: 'Falha ao duplicar este produto',
    })

  moveProductList = async (product: FavoriteProductModel) => {
    const isMoved = await this.#chooseListAndTransfer(product, {
      title: 'Mover Produto',
      send: moveProductList,
      successText: 'Produto foi movido com sucesso',
      failureText: 'Falha ao mover este produto',
    })
    if (isMoved) this.#hideRemovedProduct(product)
  }

  /** Lets the customer choose another list, and copies or moves the product there. Returns whether it worked. */
  async #chooseListAndTransfer(product: FavoriteProductModel, transfer: Transfer) {
    const { title, failureText } = transfer
    const openPageId = stack.top?.id
    const lists = await callFavoritesService((repository, customer) => repository.fetchFavoritesListClient(customer))
    const hasLeftPage = stack.top?.id !== openPageId
    if (!lists?.value?.length || hasLeftPage) return showError(failureText)
    const targetList = await openDialog('DuplicateProductWidget', { title, lists: lists.value, openList: this.list.idList })
    const isCancelled = targetList === undefined
    if (isCancelled) return false
    if (targetList === null) return showError('Selecione uma lista ou crie uma nova')
    return this.#transferToList(product, targetList, transfer)
  }

  async #transferToList(product: FavoriteProductModel, targetList: number, { send, successText, failureText }: Transfer) {
    const isMove = send === moveProductList
    let isRefusedCopy = false
    const { isDone, message } = await sendAndVerify({
      queue: `entry ${product.codItem}`,
      send: async () => {
        const outcome = await send(product.codItem, targetList)
        isRefusedCopy = outcome?.response === false && !isMove
        return outcome
      },
      // A copy is refused if the product was in the other list before, so finding it there proves nothing. A move may be refused
      // because an earlier try has arrived, so that is worth a look.
      isApplied: async () => !isRefusedCopy && this.#verifyTransfer(product, targetList, isMove),
      failureText,
    })
    if (!isDone) return showError(message)
    OurSnackbar.snackBarOf(false, successText)
    return true
  }

  /**
   * Checks with the service whether the other list contains the product now. A moved product must also be gone from this list.
   */
  async #verifyTransfer(product: FavoriteProductModel, targetList: number, isMove: boolean) {
    const listIds = await this.#fetchListIdsOfProduct(product)
    const isStillHere = listIds?.includes(this.list.idList)
    return !!listIds?.includes(targetList) && !(isMove && isStillHere)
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
      send: () => removeFavorite(product.codItem),
      isApplied: async () => (await this.#fetchListIdsOfProduct(product))?.includes(this.list.idList) === false,
    })
    if (isDone) this.#hideRemovedProduct(product)
    return isDone
  }

  #hideRemovedProduct({ codItem, productId }: FavoriteProductModel) {
    this.#removedItems.add(codItem)
    // A product that was marked before the sign-in is also on the phone, which would add it to the default list again.
    if (this.list.defaultList) void getFavoritesController().removeGuestFavorite(productId)
    this.products = this.products?.filter(product => product.codItem !== codItem)
    this.notifyListeners()
    const hasMorePages = this.page < this.maxPages
    if (!this.products?.length && hasMorePages) void this.load()
  }

  /**
   * Loads the next page. After a removal, the service moves all later products up, some of them to pages that were loaded before.
   * So this starts with the first page that can contain a product that isn't shown yet.
   */
  async #fetchNextProducts(page: number) {
    const shownItems = new Set(this.products?.map(({ codItem }) => codItem))
    const firstPage = Math.min(page, Math.floor(shownItems.size / pageSize) + 1)
    const pageNumbers = Array.from({ length: page - firstPage + 1 }, (_, i) => firstPage + i)
    const pages = await Promise.all(pageNumbers.map(number => this.#fetchProducts(number, pageSize)))
    const failedPage = pages.find(({ failure }) => failure)
    if (failedPage) return failedPage
    const products = pages.flatMap(({ value }) => value!.products).filter(({ codItem }) => !shownItems.has(codItem))
    return { value: { products, maxPages: pages[0]!.value!.maxPages } }
  }

  async #fetchProducts(page: number, size: number): ReturnType<FetchPage<ProductPage<FavoriteProductModel>>> {
    const { value: answer, failure } = await productsListFavorite(this.list.idList, page, size)
    if (failure) return { failure }
    const shownProducts = new Map(this.products?.map(product => [product.codItem, product]))
    const products = answer.products
      .filter(({ codItem }) => !this.#removedItems.has(codItem))
      // Keep the object of an unchanged product, so that its row isn't drawn again: there may be hundreds.
      .map(product => {
        const shownProduct = shownProducts.get(product.codItem)
        return JSON.stringify(shownProduct) === JSON.stringify(product) ? shownProduct! : product
      })
    return { value: { products, maxPages: Math.ceil(answer.totalProducts / pageSize) } }
  }
}

/** What differs between copying a product to another list and moving it there. */
interface Transfer {
  /** The title of the dialog that asks for the list. */
  title: string
  send: typeof copyProductList
  successText: string
  failureText: string
}

/** Returns false, so that a caller can show an error and report its failure in one line. */
function showError(text: string) {
  OurSnackbar.snackBarOf(true, text)
  return false
}
