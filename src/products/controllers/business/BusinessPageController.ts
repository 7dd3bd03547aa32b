import { scope } from '#/appConfig/scope'
import { newestOnly } from '#/core/ChangeNotifier'
import { Loaded } from '#/core/Loaded'
import type { Failure } from '#/core/models/Found'
import { OurSnackbar } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { share } from '#/platform/share'
import type { BuildBusinessListProducts, BuildBusinessProduct } from '#/products/models/business/BuildBusinessListProducts'
import type { BusinessGroup, BusinessKit } from '#/products/models/business/BusinessGroup'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { push } from '#/routes/stack'
import { shareList } from '#/user/repository/favorites'
import { tellRefusal } from '../product/putIntoCart'

type Price = Awaited<ReturnType<typeof ProductRepository.getPriceTotalProducts>>

/** One kind of business with its kits; of one of them the products, their quantities and what they cost. */
export class BusinessPageController extends Loaded<{ group: BusinessGroup; kits: BusinessKit[] }> {
  /** Of the chosen kit. */
  listProducts: BuildBusinessListProducts[] = []
  isLoadingList = false
  listFailure?: Failure

  /** None while it isn't known. */
  price: Price
  isPricing = false
  isAddingToCart = false
  isSharing = false

  #newestList = newestOnly()
  #newestPrice = newestOnly()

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
  choose(kit: number) {
    if (kit === this.kit) return
    this.kit = kit
    this.listProducts = []
    this.price = undefined
    void this.loadList()
  }

  loadList = async () => {
    if (this.kit === undefined) return
    const isNewest = this.#newestList()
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
    const isNewest = this.#newestPrice()
    this.price = undefined
    const products = this.#products.map(({ idProduct, qtdSelected }) => `${idProduct}-${qtdSelected}`)
    this.isPricing = products.length > 0
    this.notifyListeners()
    if (!products.length) return
    const price = await ProductRepository.getPriceTotalProducts(products).catch(() => undefined)
    if (!isNewest()) return
    this.price = price
    this.isPricing = false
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
    this.#change(products =>
      products.map(product => (product.idProduct === idProduct ? { ...product, qtdSelected: quantity } : product)),
    )
  }

  removeProduct({ idProduct }: BuildBusinessProduct) {
    this.#change(products => products.filter(product => product.idProduct !== idProduct))
  }

  #change(change: (products: BuildBusinessProduct[]) => BuildBusinessProduct[]) {
    this.listProducts = this.listProducts
      .map(category => ({ ...category, products: change(category.products) }))
      .filter(({ products }) => products.length)
    void this.getPriceTotalProducts()
  }

  addCart = () =>
    this.during('isAddingToCart', async () => {
      const entries = this.#products
        .filter(({ isSoldOut }) => !isSoldOut)
        .map(({ codItem, idProduct, qtdSelected: quantity, name: title, billetPrice: cashPrice }) => ({
          codItem,
          cashPrice,
          product: { idProduct, quantity, title, idWarranty: 0, ppl: null, category: '0' },
        }))
      if (!(await scope.checkoutController.addListProductsToCart(this.kit ?? 0, entries)))
        return tellRefusal('Falha ao adicionar os produtos no carrinho')
      const action = { label: 'ir para o carrinho', run: () => push('CartPage') }
      OurSnackbar.snackBarOf(false, 'Lista adicionada', { action })
    })

  share = () =>
    this.during('isSharing', async () => {
      const place = this.kit && (await shareList(this.kit).catch(() => undefined))
      if (!place) return OurSnackbar.snackBarOf(true, 'Falha ao compartilhar lista')
      await share(`${Environment.storeWebAddress}/${place.replace(/^\//, '')}`)
    })
}
