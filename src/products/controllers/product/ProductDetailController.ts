import { scope } from '#/appConfig/scope'
import { ChangeNotifier, newestOnly, ValueNotifier } from '#/core/ChangeNotifier'
import type { ShippingMessage } from '#/core/models/ShippingMessage'
import { masked, masks } from '#/core/utils/masks'
import type { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import type { FreightDetailModel } from '#/products/models/FreightDetailModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { ProductUnavailableModel } from '#/products/models/ProductUnavailableModel'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'
import { addToCart, verifyVolts } from './addToCart'
import { addToCartBuyTogether, changeBuyTogether } from './buyTogether'
import { calculateShipping } from './calculateShipping'
import { changeQuantity, lessProduct, moreProduct } from './changeQuantity'
import { fetchProduct } from './fetchProduct'
import { saveReceiveOffers } from './saveReceiveOffers'
import { shareProduct } from './shareProduct'

interface Opening {
  /** 0 when the code of an exclusive price stands for the product. */
  productId: number
  pplCode?: string | null
  partner?: string | null
  /** The outlet offer that led here has ended. */
  outletExpired?: boolean
}

/** One product on its way into the cart: the state of its page, or of a card that adds it without one. */
export class ProductDetailController extends ChangeNotifier {
  productId: number
  /** Of an exclusive price. Dropped when the store refuses it. */
  pplCode: string | null
  readonly partner: string | null

  product: ProductDetailModel | undefined
  /** What the page shows of a product that the store no longer sells, if there is enough to offer in its place. */
  unavailable:
    | { productUnavailable: ProductUnavailableModel; similarProduct: SimilarProductModel; similarProducts: SimilarProductModel[] }
    | undefined
  isLoading = false
  /** Why the product couldn't be had, in words for the customer: the page offers to try again. */
  failure = ''
  readonly newestLoad = newestOnly()

  /** What the customer chose, and what the shown prices are for: they part while a new price is on its way. */
  quantity = 1
  pricedQuantity = 1
  isPricing = false

  /** 0 for none. */
  warrantyId = 0
  isWarrantyOpen = false

  isConfirmingVoltage = false
  isAddingToCart = false
  isCartSheetOpen = false

  /** The product itself, then its companions; no answer means no offer. */
  buyTogetherAnswer: { products: BuyTogetherModel[] } | undefined
  buyTogetherItems: (ProductDetailModel | BuyTogetherModel)[] = []
  isAddingBuyTogether = false

  /** The masked text of its field. */
  readonly zipCode = new ValueNotifier('')
  #knownZipCode = ''
  #forgetCustomer: (() => void) | undefined
  freightDetail: FreightDetailModel | undefined
  /** Why there is no freight, in words for the field. */
  freightError = ''
  isCalculatingShipping = false

  readonly alertName = new ValueNotifier('')
  readonly alertEmail = new ValueNotifier('')
  receiveOffers = false
  alertErrorMessage = ''
  isSavingStockAlert = false

  showOutlet = true
  outletExpired: boolean
  showAttendant = false
  imageIndex = 0

  /** Loads the product at once, unless it works for a card. */
  constructor(
    { productId, pplCode = null, partner = null, outletExpired = false }: Opening,
    readonly isFromSearchScreen = false,
  ) {
    super()
    this.productId = productId
    this.pplCode = pplCode
    this.partner = partner
    this.outletExpired = outletExpired
    if (isFromSearchScreen) return
    this.#forgetCustomer = scope.userController.addListener(this.getZipCode)
    void this.init()
  }

  override dispose() {
    this.#forgetCustomer?.()
    super.dispose()
  }

  /** For a card, which waits for `init`, then adds. */
  static fromSearchScreen(productId: number) {
    return new ProductDetailController({ productId }, true)
  }

  /** The first load, and every retry. */
  init = async () => {
    this.getZipCode()
    await this.fetchProduct()
    this.getZipCode()
  }

  fetchProduct = (options?: { load?: boolean; qtd?: number }) => fetchProduct(this, options)

  // What follows from the product

  get isInStock() {
    return !!this.product && this.product.stock >= 1
  }

  /** The variant on show, when the product comes in several voltages. */
  get selectedVoltage() {
    return this.product?.voltages.find(voltage => voltage.id === this.product?.productId)
  }

  /** The most that this customer may buy. */
  get allowedQuantity() {
    return Math.max(1, Math.trunc(this.product?.stockAllowedSale ?? 0))
  }

  /** Loyalty points of the chosen quantity. */
  get points() {
    return (this.product?.points ?? 0) * this.quantity
  }

  /** The saving is worth a line. */
  get showValueOf() {
    return this.isInStock && this.product!.discountPromotion >= 5 && this.product!.priceOf > 0
  }

  get inFreeShipping() {
    return this.isInStock && !!this.product!.freeShipping
  }

  get isAffiliate() {
    return !!scope.userController.user?.isAffiliate
  }

  shareProduct = () => shareProduct(this)

  // Into the cart

  /** While one of these runs, a tap on "Comprar" does nothing. */
  get isBusy() {
    return (
      this.isLoading ||
      this.isConfirmingVoltage ||
      this.isAddingToCart ||
      this.isCartSheetOpen ||
      this.isAddingBuyTogether ||
      this.isSavingStockAlert
    )
  }

  moreProduct = () => moreProduct(this)
  lessProduct = () => lessProduct(this)
  changeQuantity = (quantity: number) => changeQuantity(this, quantity)

  /** What "Comprar" does. */
  verifyVolts = () => verifyVolts(this)

  /** True when the chosen quantity is in the cart now; of all else the customer has been told. */
  addToCart = () => addToCart(this)

  warrantyOpen = () => {
    this.isWarrantyOpen = !this.isWarrantyOpen
    this.notifyListeners()
  }

  changeWarranty = (warrantyId: number) => {
    this.warrantyId = warrantyId
    scope.checkoutController.warrantyOfferAnswered = true
    this.notifyListeners()
  }

  get buyTogetherCount() {
    return this.buyTogetherItems.filter(item => item.isCheckedBuyTogether).length
  }

  get buyTogetherTotal() {
    return this.buyTogetherItems.reduce((sum, item) => (item.isCheckedBuyTogether ? sum + item.value : sum), 0)
  }

  changeBuyTogether = (productId: number, isChecked: boolean) => changeBuyTogether(this, productId, isChecked)
  addToCartBuyTogether = () => addToCartBuyTogether(this)

  // Freight

  /** Fills the field with what is known of the customer, who may come later or be another one; what was typed stays. */
  getZipCode = () => {
    if (this.zipCode.value !== this.#knownZipCode) return
    const { user } = scope.userController
    const own = user?.typePerson === 'F' ? user.mainAddress : user?.mainCompany?.address
    this.#knownZipCode = masked(scope.checkoutController.zipCodeShippingSimulator || (own?.zipCode ?? ''), masks.zipCode)
    this.zipCode.value = this.#knownZipCode
  }

  calculateShipping = () => calculateShipping(this)

  /** The normal delivery's forecast. */
  get freightMessage(): ShippingMessage | undefined {
    return this.freightDetail?.shippingMessage
  }

  /** The hour of the express delivery has passed: what was promised holds no more. */
  refreshAfterCutOff = async () => {
    await this.fetchProduct({ load: false, qtd: this.quantity })
    await calculateShipping(this, { isOutdated: true })
  }

  // The alert for a sold-out product

  get hasAlertError() {
    return !!this.alertErrorMessage
  }

  setReceiveOffers = () => {
    this.receiveOffers = !this.receiveOffers
    this.notifyListeners()
  }

  saveReceiveOffers = () => saveReceiveOffers(this)

  // Outlet and gallery

  /** The outlet's countdown has run out; the page then loads the product anew. */
  hiddenOutlet = () => {
    this.showOutlet = false
    this.outletExpired = true
    this.notifyListeners()
  }

  /** Which picture is shown decides on the seal. */
  setImageSelo = (index: number) => {
    this.imageIndex = index
    this.notifyListeners()
  }
}
