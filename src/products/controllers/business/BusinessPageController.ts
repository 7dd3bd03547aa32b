import { scope } from '#/appConfig/scope'
import { trackNewestRequest } from '#/core/ChangeNotifier'
import { Loader } from '#/core/Loader'
import type { Failure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { share } from '#/platform/share'
import type { BuildBusinessListProducts, BuildBusinessProduct } from '#/products/models/business/BuildBusinessListProducts'
import type { BusinessGroup, BusinessKit } from '#/products/models/business/BusinessGroup'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { push } from '#/routes/stack'
import { shareList } from '#/user/repository/favorites'
import { showCartRefusal } from '../product/addUnitsToCart'

type Price = Awaited<ReturnType<typeof ProductRepository.getPriceTotalProducts>>

/** One kind of business with its kits; of one of them the products, their quantities and what they cost. */
export class BusinessPageController extends Loader<{ group: BusinessGroup; kits: BusinessKit[] }> {
  /** Of the chosen kit. */
  listProducts: BuildBusinessListProducts[] = []
  isLoadingList = false
  listFailure?: Failure

  /** None while it isn't known. */
  price: Price
  isLoadingPrice = false
  isAddingToCart = false
  isSharing = false

  #startListRequest = trackNewestRequest()
  #startPriceRequest = trackNewestRequest()

  constructor(
    readonly id: number,
    /** The code of the chosen kit; the first one of the group by default. None when it has no kits. */
    public kit?: number,
  ) {
    super(async () => {
      const detail = await ProductRepository.getGroupDetail(id)
      if (detail.failure) return detail
      const { kits } = detail.value
      // an old link may name a kit that the group no longer has
      this.kit = (kits.find(({ code }) => code === this.kit) ?? kits[0])?.code
      void this.loadList()
      return detail
    })
  }

  /** Shows another kit of the group. */
  selectKit(kit: number) {
    if (kit === this.kit) return
    this.kit = kit
    this.listProducts = []
    this.price = undefined
    void this.loadList()
  }

  loadList = async () => {
    if (this.kit === undefined) return
    const isNewest = this.#startListRequest()
    this.isLoadingList = true
    this.notifyListeners()
    const { value: list, failure } = await ProductRepository.productsListGroup(this.kit)
    if (!isNewest()) return
    this.isLoadingList = false
    this.listFailure = failure
    this.listProducts = list ?? []
    await this.getPriceTotalProducts()
  }

  /** The store reckons it: the answer to the last question counts. */
  getPriceTotalProducts = async () => {
    const isNewest = this.#startPriceRequest()
    this.price = undefined
    const products = this.#products.map(({ idProduct, qtdSelected }) => `${idProduct}-${qtdSelected}`)
    this.isLoadingPrice = products.length > 0
    this.notifyListeners()
    if (!products.length) return
    const price = await ProductRepository.getPriceTotalProducts(products).catch(() => undefined)
    if (!isNewest()) return
    this.price = price
    this.isLoadingPrice = false
    this.notifyListeners()
  }

  get #products() {
    return this.listProducts.flatMap(({ products }) => products)
  }

  get totalProducts() {
    return this.#products.length
  }

  /** One for a 0 or an emptied field, and never more than may be bought. */
  setQuantity({ idProduct, qtdSelected, limit }: BuildBusinessProduct, wanted: number) {
    const quantity = Math.min(Math.max(1, wanted), limit)
    if (quantity < wanted) OurSnackbar.snackBarOf(true, `Quantidade disponível: ${limit}`)
    if (quantity === qtdSelected) return
    this.#updateProducts(products =>
      products.map(product => (product.idProduct === idProduct ? { ...product, qtdSelected: quantity } : product)),
    )
  }

  removeProduct({ idProduct }: BuildBusinessProduct) {
    this.#updateProducts(products => products.filter(product => product.idProduct !== idProduct))
  }

  #updateProducts(change: (products: BuildBusinessProduct[]) => BuildBusinessProduct[]) {
    this.listProducts = this.listProducts
      .map(category => ({ ...category, products: change(category.products) }))
      .filter(({ products }) => products.length)
    void this.getPriceTotalProducts()
  }

  addCart = () =>
    this.runWithFlag('isAddingToCart', async () => {
      const entries = this.#products
        .filter(({ isSoldOut }) => !isSoldOut)
        .map(({ codItem, idProduct, qtdSelected: quantity, name: title, billetPrice: cashPrice }) => ({
          codItem,
          cashPrice,
          product: { idProduct, quantity, title, idWarranty: 0, ppl: null, category: '0' },
        }))
      if (!(await scope.checkoutController.addListProductsToCart(this.kit ?? 0, entries)))
        return showCartRefusal('Falha ao adicionar os produtos no carrinho')
      const action = { label: 'ir para o carrinho', run: () => push('CartPage') }
      OurSnackbar.snackBarOf(false, 'Lista adicionada', { action })
    })

  shareKit = () =>
    this.runWithFlag('isSharing', async () => {
      const place = this.kit && (await shareList(this.kit).catch(() => undefined))
      if (!place) return OurSnackbar.snackBarOf(true, 'Falha ao compartilhar lista')
      await share(`${Environment.storeWebAddress}/${place.replace(/^\//, '')}`)
    })
}
