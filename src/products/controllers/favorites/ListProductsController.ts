import { OurSnackbar } from '#/core/OurSnackbar'
import { type FetchPage, PagedProducts, type ProductPage } from '#/core/PagedProducts'
import { open } from '#/routes/dialogs'
import { stack } from '#/routes/stack'
import { callFavoritesService } from '#/user/controllers/favorites/callFavoritesService'
import { favoritesController } from '#/user/controllers/favorites/FavoritesController'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { copyProductList, moveProductList, productsListFavorite, removeFavorite } from '#/user/repository/favorites'
import { sendAndVerify } from '#/user/repository/outcome'
import { addListToCart } from './addListToCart'
import type { ListMode } from './FavoriteListsController'
import { renameList } from './renameList'

const pageSize = 20
const maxParallelRemovals = 5

/** The products of one list, and those that the customer picks out of it. Each page has one of its own. */
export class ListProductsController extends PagedProducts<FavoriteProductModel> {
  /** What the picked products are for; none while none can be picked. */
  mode: ListMode | undefined
  /** Codes of the entries. */
  selectedItems: number[] = []
  isAddingToCart = false
  isRemoving = false
  /** Codes of the entries that have left: an answer that was on the way may still have them. */
  #removedItems = new Set<number>()

  constructor(public list: FavoritesListModel) {
    super()
    void this.load()
  }

  /** On opening and each time the customer comes back: then as many pages as were there, so that they keep their place. */
  load = async () => {
    const pages = this.page
    const answer = await this.loadFirstPage(page =>
      page > 1 ? this.#fetchNextProducts(page) : this.#fetchProducts(1, pages * pageSize),
    )
    if (!answer) return
    this.page = pages
    this.notifyListeners()
  }

  renameList = async () => {
    this.list = (await renameList(this.list, 'Falha ao renomear a lista de desejo')) ?? this.list
    this.notifyListeners()
  }

  // Picking

  checkOptionProductFavorite = (mode: ListMode | undefined) => {
    this.mode = mode
    this.selectedItems = []
    this.notifyListeners()
  }

  /** What has sold out can leave the list, but not come into the cart. */
  canSelect = ({ stock }: FavoriteProductModel) => this.mode === 'remove' || (this.mode === 'cart' && stock >= 1)

  get selectAll() {
    const choice = this.#selectableProducts
    return choice.length > 0 && choice.length === this.selectedItems.length
  }

  selectAllProducts = (isOn: boolean) => {
    this.selectedItems = isOn ? this.#selectableProducts.map(({ codItem }) => codItem) : []
    this.notifyListeners()
  }

  checkProducts = (product: FavoriteProductModel) => {
    const { codItem } = product
    if (!this.canSelect(product)) return
    this.selectedItems = this.selectedItems.includes(codItem)
      ? this.selectedItems.filter(each => each !== codItem)
      : [...this.selectedItems, codItem]
    this.notifyListeners()
  }

  /** Does with the picked products what they were picked for. */
  confirmSelection = () => (this.mode === 'remove' ? this.#deleteSelected() : this.#addProductsCart())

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

  #deleteSelected = () =>
    this.runWithFlag('isRemoving', async () => {
      const products = this.#selectedProducts
      if (!products.length) return OurSnackbar.snackBarOf(true, 'Selecione o(s) produto(s) que deseja remover')
      const isDone = await this.#removeProducts(products)
      this.checkOptionProductFavorite(undefined)
      const done = products.length > 1 ? 'Produtos removidos com sucesso' : 'Produto removido com sucesso'
      OurSnackbar.snackBarOf(!isDone, isDone ? done : 'Alguns produtos não foram removidos')
    })

  /** A few at a time: hundreds at once would wait for each other until their time is up. */
  async #removeProducts(products: FavoriteProductModel[]) {
    let left = products.length
    for (let i = 0; i < products.length; i += maxParallelRemovals) {
      const gone = (await Promise.all(products.slice(i, i + maxParallelRemovals).map(this.#removeProduct))).filter(Boolean)
      left -= gone.length
      // nobody answers any more
      if (!gone.length) break
    }
    return left === 0
  }

  // One product

  /** Asks first. */
  deleteProductFavorite = async (product: FavoriteProductModel) => {
    let isGone: boolean | undefined
    await open('AppAlertDialog', {
      title: 'Tem certeza que deseja remover?',
      confirmLabel: 'Confirmar',
      onConfirm: async () => {
        isGone = await this.#removeProduct(product)
      },
    })
    if (isGone === undefined) return
    OurSnackbar.snackBarOf(!isGone, isGone ? 'Produto removido com sucesso' : 'Falha ao produto da lista')
  }

  copyProductList = (product: FavoriteProductModel) =>
    this.#copyOrMoveProduct(product, {
      ...{ title: 'Duplicar Produto', send: copyProductList },
      ...{ successText: 'Produto duplicado com sucesso', failureText: 'Falha ao duplicar este produto' },
    })

  moveProductList = async (product: FavoriteProductModel) => {
    const isDone = await this.#copyOrMoveProduct(product, {
      ...{ title: 'Mover Produto', send: moveProductList },
      ...{ successText: 'Produto foi movido com sucesso', failureText: 'Falha ao mover este produto' },
    })
    if (isDone) this.#clearRemovedProduct(product)
  }

  /** Asks for the other list first. Whether the product is there now. */
  async #copyOrMoveProduct(product: FavoriteProductModel, { title, send, successText, failureText }: Transfer) {
    const page = stack.top?.id
    const lists = await callFavoritesService((repository, customer) => repository.fetchFavoritesListClient(customer))
    // whoever has gone on is asked nothing
    if (!lists?.value?.length || stack.top?.id !== page) return showError(failureText)
    const target = await open('DuplicateProductWidget', { title, lists: lists.value, openList: this.list.idList })
    if (target === undefined) return false
    if (target === null) return showError('Selecione uma lista ou crie uma nova')
    const isMove = send === moveProductList
    let wasThere = false
    const { isDone, message } = await sendAndVerify({
      queue: `entry ${product.codItem}`,
      send: async () => {
        const outcome = await send(product.codItem, target)
        // a move may be refused because an earlier try was heard, a copy is because it was there before
        wasThere = outcome?.response === false && !isMove
        return outcome
      },
      isApplied: async () => !wasThere && this.#isInTargetList(product, target, isMove),
      failureText,
    })
    if (!isDone) return showError(message)
    OurSnackbar.snackBarOf(false, successText)
    return true
  }

  /** The lists themselves tell. What was moved has left this one. */
  async #isInTargetList(product: FavoriteProductModel, target: number, isMoved: boolean) {
    const holders = await this.#fetchListsWithProduct(product)
    return !!holders?.includes(target) && !(isMoved && holders.includes(this.list.idList))
  }

  /** Codes of the lists that hold the product; none when the service doesn't tell. */
  async #fetchListsWithProduct({ productId }: FavoriteProductModel) {
    const lists = await callFavoritesService((repository, customer) => repository.favoritesListProduct(customer, productId))
    return lists?.value?.filter(({ holdsProduct }) => holdsProduct).map(({ idList }) => idList)
  }

  /** Whether the product has left the list. */
  #removeProduct = async (product: FavoriteProductModel) => {
    const { isDone } = await sendAndVerify({
      queue: `entry ${product.codItem}`,
      send: () => removeFavorite(product.codItem),
      isApplied: async () => (await this.#fetchListsWithProduct(product))?.includes(this.list.idList) === false,
    })
    if (isDone) this.#clearRemovedProduct(product)
    return isDone
  }

  #clearRemovedProduct({ codItem, productId }: FavoriteProductModel) {
    this.#removedItems.add(codItem)
    if (this.list.defaultList) void favoritesController().removeGuestFavorite(productId)
    this.products = this.products?.filter(each => each.codItem !== codItem)
    this.notifyListeners()
    if (!this.products?.length && this.page < this.maxPages) void this.load()
  }

  /** What has left the list made the service's pages move up: the ones before may hold something new. */
  async #fetchNextProducts(page: number) {
    const known = new Set(this.products?.map(({ codItem }) => codItem))
    const first = Math.min(page, Math.floor(known.size / pageSize) + 1)
    const pages = await Promise.all(Array.from({ length: page - first + 1 }, (_, i) => this.#fetchProducts(first + i, pageSize)))
    const failed = pages.find(({ failure }) => failure)
    if (failed) return failed
    const products = pages.flatMap(({ value }) => value!.products).filter(({ codItem }) => !known.has(codItem))
    return { value: { products, maxPages: pages[0]!.value!.maxPages } }
  }

  async #fetchProducts(page: number, size: number): ReturnType<FetchPage<ProductPage<FavoriteProductModel>>> {
    const { value: answer, failure } = await productsListFavorite(this.list.idList, page, size)
    if (failure) return { failure }
    const known = new Map(this.products?.map(each => [each.codItem, each]))
    const products = answer.products
      .filter(({ codItem }) => !this.#removedItems.has(codItem))
      // the same record is not drawn again: there may be hundreds
      .map(each => {
        const before = known.get(each.codItem)
        return JSON.stringify(before) === JSON.stringify(each) ? before! : each
      })
    return { value: { products, maxPages: Math.ceil(answer.totalProducts / pageSize) } }
  }
}

interface Transfer {
  title: string
  send: typeof copyProductList
  successText: string
  failureText: string
}

function showError(text: string) {
  OurSnackbar.snackBarOf(true, text)
  return false
}
