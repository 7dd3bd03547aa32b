import { createNewestRequestTracker } from '#/core/ChangeNotifier'
import { Loader } from '#/core/Loader'
import type { ListEntry } from '#/core/models/CartProductModel'
import type { Failure } from '#/core/models/Result'
import { showError } from '#/core/OurSnackbar'
import type { BuildBusinessListProducts, BuildBusinessProduct } from '#/products/models/business/BuildBusinessListProducts'
import type { BusinessGroup } from '#/products/models/business/BusinessGroup'
import type { BusinessKit } from '#/products/models/business/BusinessKit'
import * as ProductRepository from '#/products/repository/ProductRepository'
import { addEntriesToCart } from '../favorites/addListToCart'
import { shareListLink } from '../favorites/shareListLink'

type Price = Awaited<ReturnType<typeof ProductRepository.getPriceTotalProducts>>

/**
 * The page of one kind of business, such as a carpentry, with its kits of products. The customer selects a kit, and can remove
 * products from it and change their quantities.
 */
export class BusinessPageController extends Loader<{ group: BusinessGroup; kits: BusinessKit[] }> {
  /** The products of the selected kit by category. A product may be in several categories. */
  listProducts: BuildBusinessListProducts[] = []
  isLoadingProducts = false
  productsFailure?: Failure

  /** The total price of the kit. Undefined while it loads, and if it can't be loaded. */
  price: Price
  isLoadingPrice = false
  isAddingToCart = false
  isSharing = false

  #startRequest = createNewestRequestTracker()

  constructor(
    readonly id: number,
    /**
     * The code of the selected kit. When the group has loaded, its first kit replaces a missing or unknown code. Undefined if the
     * group has no kits.
     */
    public kit?: number,
  ) {
    super(async () => {
      const detail = await ProductRepository.getGroupDetail(id)
      if (detail.failure) return detail
      const { kits } = detail.value
      const requestedKit = kits.find(({ code }) => code === this.kit)
      // an old link may contain a kit that the group no longer has
      const selectedKit = requestedKit ?? kits[0]
      this.kit = selectedKit?.code
      void this.loadKitProducts()
      return detail
    })
  }

  selectKit(kit: number) {
    if (kit === this.kit) return
    this.kit = kit
    this.listProducts = []
    this.price = undefined
    void this.loadKitProducts()
  }

  loadKitProducts = async () => {
    if (this.kit === undefined) return
    const isNewest = this.#startRequest()
    this.isLoadingProducts = true
    this.notifyListeners()
    const { value: categories, failure } = await ProductRepository.productsListGroup(this.kit)
    if (!isNewest()) return
    this.isLoadingProducts = false
    this.productsFailure = failure
    this.listProducts = categories ?? []
    await this.#redrawAndLoadPrice()
  }

  /** Loads the total price of the kit. */
  getPriceTotalProducts = () => this.#redrawAndLoadPrice()

  async #redrawAndLoadPrice() {
    const { listProducts } = this
    this.price = undefined
    const codesWithQuantities = this.#kitProducts.map(({ idProduct, qtdSelected }) => `${idProduct}-${qtdSelected}`)
    const hasProducts = codesWithQuantities.length > 0 // otherwise there is no price to load
    this.isLoadingPrice = hasProducts
    this.notifyListeners()
    if (!hasProducts) return
    const price = await ProductRepository.getPriceTotalProducts(codesWithQuantities).catch(() => undefined)
    const haveProductsChanged = this.listProducts !== listProducts // then this method runs again for the new ones
    if (haveProductsChanged) return
    this.price = price
    this.isLoadingPrice = false
    this.notifyListeners()
  }

  get #kitProducts() {
    return this.listProducts.flatMap(({ products }) => products)
  }

  get totalProducts() {
    return this.#kitProducts.length
  }

  /** Sets the quantity of a product, from 1 to `limit`, in each category that contains the product. */
  setQuantity({ idProduct, qtdSelected, limit }: BuildBusinessProduct, requested: number) {
    const quantity = Math.min(Math.max(1, requested), limit)
    const isAboveLimit = requested > limit
    if (isAboveLimit) showError(`Quantidade disponível: ${limit}`)
    if (quantity === qtdSelected) return
    const changeQuantity = (product: BuildBusinessProduct) =>
      product.idProduct === idProduct ? { ...product, qtdSelected: quantity } : product
    this.#updateProductsAndPrice(products => products.map(changeQuantity))
  }

  removeProduct({ idProduct }: BuildBusinessProduct) {
    this.#updateProductsAndPrice(products => products.filter(product => product.idProduct !== idProduct))
  }

  /** Changes the products of every category, and removes empty categories. Then loads the new price. */
  #updateProductsAndPrice(change: (products: BuildBusinessProduct[]) => BuildBusinessProduct[]) {
    const categories = this.listProducts.map(category => ({ ...category, products: change(category.products) }))
    this.listProducts = categories.filter(({ products }) => products.length > 0)
    void this.#redrawAndLoadPrice()
  }

  /** Adds the products of the selected kit to the cart, except those that are sold out. */
  addCart = () =>
    this.runWithFlag('isAddingToCart', async () => {
      const availableProducts = this.#kitProducts.filter(({ isSoldOut }) => !isSoldOut)
      // `kit` is set, because the page shows the button that calls `addCart` only if it has loaded a kit's products
      await addEntriesToCart(this.kit!, availableProducts.map(toListEntry))
    })

  shareKit = () => this.runWithFlag('isSharing', () => shareListLink(this.kit!))
}

const toListEntry = ({ codItem, idProduct, qtdSelected, name, billetPrice }: BuildBusinessProduct): ListEntry => ({
  codItem,
  cashPrice: billetPrice,
  product: {
    idProduct,
    quantity: qtdSelected,
    title: name,
    // the products of a kit have neither an extended warranty nor an exclusive price
    idWarranty: 0,
    ppl: null,
    // analytics counts all products of kits under this category
    category: '0',
  },
})
