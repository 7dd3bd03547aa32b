import { scope } from '#/appConfig/scope'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import type { Failure } from '#/core/models/Result'
import type { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import type { FreightDetailModel } from '#/products/models/FreightDetailModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { ProductUnavailableModel } from '#/products/models/ProductUnavailableModel'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'

export interface ProductDetailParams {
  /** 0 if only the code of an exclusive price is known: the service finds the product by that code. */
  productId: number
  pplCode?: string | null
  partner?: string | null
  /** True if the customer has come from an outlet offer that has ended. */
  outletExpired?: boolean
}

/** The state of a product's page. A card in a list uses it too, to add its product to the cart without opening the page. */
export class ProductDetailController extends ChangeNotifier {
  productId: number
  /** The code of an exclusive price. Becomes null if the store refuses it. */
  pplCode: string | null
  readonly partner: string | null

  product: ProductDetailModel | undefined
  /** The product with the price for one unit, whatever quantity is selected. */
  singleUnitProduct: ProductDetailModel | undefined
  /** Set if the store no longer sells the product, but has enough similar ones to recommend. */
  unavailable:
    | { productUnavailable: ProductUnavailableModel; similarProduct: SimilarProductModel; similarProducts: SimilarProductModel[] }
    | undefined
  isLoading = false
  /** Why the product couldn't be loaded. The page then shows a retry button. */
  failure: Failure | undefined
  readonly startRequest = createNewestRequestTracker()

  quantity = 1
  /** The quantity at which the shown price per unit is valid. It differs from `quantity` while a new price is loading. */
  pricedQuantity = 1
  isLoadingPrice = false

  /** The extended warranty that is selected on this page, 0 for none. While undefined, the page shows the one in the cart. */
  selectedWarrantyId: number | undefined

  isConfirmingVoltage = false
  isAddingToCart = false
  isCartSheetOpen = false

  /** The offer "Compre junto": the product itself, then the products offered with it. Empty if there is no offer. */
  buyTogetherItems: (ProductDetailModel | BuyTogetherModel)[] = []
  isAddingBuyTogether = false

  freightDetail: FreightDetailModel | undefined
  /** Tells the customer why the freight couldn't be calculated. Empty if it could. */
  freightError = ''
  isCalculatingShipping = false
  /** The latest request for the freight. The same request isn't sent twice, unless it has failed: then this is undefined. */
  lastFreightRequest: { zipCode: string; quantity: number } | undefined

  /** True if the outlet offer has ended. The page says so, and sells the product at its regular price. */
  outletExpired: boolean
  /** True if the customer can talk to a specialist about the product. */
  showAttendant = false

  /** True if a card uses this controller. Then it doesn't load data that only the product's page shows. */
  readonly isForCard: boolean

  constructor(
    { productId, pplCode = null, partner = null, outletExpired = false }: ProductDetailParams,
    { isForCard = false }: { isForCard?: boolean } = {},
  ) {
    super()
    this.isForCard = isForCard
    this.productId = productId
    this.pplCode = pplCode
    this.partner = partner
    this.outletExpired = outletExpired
  }

  get isInStock() {
    return !!this.product?.isInStock
  }

  /** The voltage of the shown product. Undefined unless the product is sold in several voltages. */
  get selectedVoltage() {
    return this.product?.voltages.find(voltage => voltage.id === this.product?.productId)
  }

  /** The most units that one customer may buy. */
  get allowedQuantity() {
    return Math.max(1, Math.trunc(this.product?.stockAllowedSale ?? 0))
  }

  get points() {
    return (this.product?.points ?? 0) * this.quantity
  }

  /** True if the page shows how much the customer saves. The product must be in stock, and the saving at least 5 %. */
  get showValueOf() {
    return this.isInStock && this.product!.discountPromotion >= 5 && this.product!.priceOf > 0
  }

  /** The extended warranty that is selected on the product's page, or else the one in the cart. 0 for none. */
  get warrantyId() {
    const cartLine = scope.checkoutController.cartProducts.find(line => line.idProduct === this.productId)
    return this.selectedWarrantyId ?? cartLine?.idWarranty ?? 0
  }

  get checkedItems() {
    return this.buyTogetherItems.filter(item => item.isCheckedBuyTogether)
  }

  get buyTogetherCount() {
    return this.checkedItems.length
  }

  get buyTogetherTotal() {
    return this.checkedItems.reduce((sum, item) => sum + item.value, 0)
  }

  /** True while a tap on "Comprar" must do nothing. */
  get isBusy() {
    return this.isLoading || this.isConfirmingVoltage || this.isAddingToCart || this.isCartSheetOpen || this.isAddingBuyTogether
  }
}
