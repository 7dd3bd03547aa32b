import { OurSnackbar } from '#/core/OurSnackbar'
import { PagedProducts } from '#/core/PagedProducts'
import { NoConnection } from '#/core/repository/http'
import { open } from '#/routes/dialogs'
import type { FavoriteProductModel } from '#/user/models/FavoriteProductModel'
import type { FavoritesListModel } from '#/user/models/FavoritesListModel'
import { copyProductList, moveProductList, productsListFavorite, removeFavorite } from '#/user/repository/favorites'
import { askFavorites } from './askFavorites'
import type { ListMode } from './FavoriteListsController'
import { listToCart } from './listToCart'
import { renameList } from './renameList'

const pageSize = 20

/** The products of one list, and those that the customer picks out of it. Each page has one of its own. */
export class ListProductsController extends PagedProducts<FavoriteProductModel> {
  /** What the picked products are for; none while none can be picked. */
  mode: ListMode | undefined
  /** Codes of the entries. */
  selectedItems: number[] = []
  isAddingToCart = false
  isRemoving = false
  /** Codes of the entries that have left: an answer that was on the way may still have them. */
  #gone = new Set<number>()

  constructor(public list: FavoritesListModel) {
    super()
    void this.getMyProductsList()
  }

  /** On opening and each time the customer comes back: then as many pages as were there, so that they keep their place. */
  getMyProductsList = async () => {
    const pages = this.page
    const answer = await this.load(page => (page > 1 ? this.#fetchNext(page) : this.#fetch(1, pages * pageSize)))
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
    const choice = this.#choice
    return choice.length > 0 && choice.length === this.selectedItems.length
  }

  selectAllProducts = (isOn: boolean) => {
    this.selectedItems = isOn ? this.#choice.map(({ codItem }) => codItem) : []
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
  confirm = () => (this.mode === 'remove' ? this.#deleteSelected() : this.#addProductsCart())

  get #choice() {
    return this.products?.filter(this.canSelect) ?? []
  }

  get #selected() {
    return this.#choice.filter(({ codItem }) => this.selectedItems.includes(codItem))
  }

  #addProductsCart = () =>
    this.during('isAddingToCart', async () => {
      const products = this.#selected
      if (products.length) await listToCart(products)
      else OurSnackbar.snackBarOf(true, 'Selecione o(s) produto(s) que deseja adicionar no carrinho')
      this.checkOptionProductFavorite(undefined)
    })

  #deleteSelected = () =>
    this.during('isRemoving', async () => {
      const products = this.#selected
      if (!products.length) return OurSnackbar.snackBarOf(true, 'Selecione o(s) produto(s) que deseja remover')
      const gone = await Promise.all(products.map(this.#remove))
      this.checkOptionProductFavorite(undefined)
      const isDone = gone.every(Boolean)
      const done = products.length > 1 ? 'Produtos removidos com sucesso' : 'Produto removido com sucesso'
      OurSnackbar.snackBarOf(!isDone, isDone ? done : 'Alguns produtos não foram removidos')
    })

  // One product

  /** Asks first. */
  deleteProductFavorite = async (product: FavoriteProductModel) => {
    let isGone: boolean | undefined
    await open('AppAlertDialog', {
      title: 'Tem certeza que deseja remover?',
      confirmLabel: 'Confirmar',
      onConfirm: async () => {
        isGone = await this.#remove(product)
      },
    })
    if (isGone === undefined) return
    OurSnackbar.snackBarOf(!isGone, isGone ? 'Produto removido com sucesso' : 'Falha ao produto da lista')
  }

  copyProductList = (product: FavoriteProductModel) =>
    this.#transfer(product, {
      ...{ title: 'Duplicar Produto', send: copyProductList },
      ...{ done: 'Produto duplicado com sucesso', failure: 'Falha ao duplicar este produto' },
    })

  moveProductList = async (product: FavoriteProductModel) => {
    const isDone = await this.#transfer(product, {
      ...{ title: 'Mover Produto', send: moveProductList },
      ...{ done: 'Produto foi movido com sucesso', failure: 'Falha ao mover este produto' },
    })
    if (isDone) this.#drop(product)
  }

  /** Asks for the other list first. Whether the product is there now. */
  async #transfer(product: FavoriteProductModel, { title, send, done, failure }: Transfer) {
    const lists = await askFavorites((repository, customer) => repository.fetchFavoritesListClient(customer))
    if (!lists?.length) return refuse(failure)
    const target = await open('DuplicateProductWidget', { title, lists, openList: this.list.idList })
    if (target === undefined) return false
    if (target === null) return refuse('Selecione uma lista ou crie uma nova')
    const outcome = await send(product.codItem, target)
    const isDone = outcome?.response ?? (await isIn(target, product))
    if (!isDone) return refuse(outcome?.message || failure)
    OurSnackbar.snackBarOf(false, done)
    return true
  }

  /** Whether the product has left the list. */
  #remove = async (product: FavoriteProductModel) => {
    const outcome = await removeFavorite(product.codItem)
    // only the reply may be lost: asked again the service may know no such entry
    const isGone = outcome ? outcome.response : !!(await removeFavorite(product.codItem))
    if (isGone) this.#drop(product)
    return isGone
  }

  #drop({ codItem }: FavoriteProductModel) {
    this.#gone.add(codItem)
    this.products = this.products?.filter(each => each.codItem !== codItem)
    this.notifyListeners()
    if (!this.products?.length && this.page < this.maxPages) void this.getMyProductsList()
  }

  /** What has left the list made the service's pages move up: the ones before may hold something new. */
  async #fetchNext(page: number) {
    const known = new Set(this.products?.map(({ codItem }) => codItem))
    const first = Math.min(page, Math.floor(known.size / pageSize) + 1)
    const pages = await Promise.all(Array.from({ length: page - first + 1 }, (_, i) => this.#fetch(first + i, pageSize)))
    const products = pages.flatMap(each => each.products).filter(({ codItem }) => !known.has(codItem))
    return { products, maxPages: pages[0]!.maxPages }
  }

  async #fetch(page: number, size: number) {
    const answer = await productsListFavorite(this.list.idList, page, size)
    if (!answer) throw new NoConnection(true)
    const known = new Map(this.products?.map(each => [each.codItem, each]))
    const products = answer.products
      .filter(({ codItem }) => !this.#gone.has(codItem))
      // the same record is not drawn again: there may be hundreds
      .map(each => {
        const before = known.get(each.codItem)
        return JSON.stringify(before) === JSON.stringify(each) ? before! : each
      })
    return { products, maxPages: Math.ceil(answer.totalProducts / pageSize) }
  }
}

interface Transfer {
  title: string
  send: typeof copyProductList
  done: string
  failure: string
}

function refuse(text: string) {
  OurSnackbar.snackBarOf(true, text)
  return false
}

/** The answer was lost: the lists themselves tell. */
async function isIn(target: number, { productId }: FavoriteProductModel) {
  const lists = await askFavorites((repository, customer) => repository.favoritesListProduct(customer, productId))
  return !!lists?.some(({ idList, holdsProduct }) => idList === target && holdsProduct)
}
