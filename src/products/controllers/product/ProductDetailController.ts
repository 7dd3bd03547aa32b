import { scope } from '#/appConfig/scope'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import type { Failure } from '#/core/models/Result'
import type { BuyTogetherModel } from '#/products/models/BuyTogetherModel'
import type { FreightDetailModel } from '#/products/models/FreightDetailModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import type { ProductUnavailableModel } from '#/products/models/ProductUnavailableModel'
import type { SimilarProductModel } from '#/products/models/SimilarProductModel'

export interface ProductDetailParams {
  /** 0 when the code of an exclusive price stands for the product. */
  productId: number
  pplCode?: string | null
  partner?: string | null
  /** The outlet offer that led here has ended. */
  outletExpired?: boolean
}

/** One product on its way into the cart: what its page shows, or what a card needs that adds it without one. */
export class ProductDetailController extends ChangeNotifier {
  productId: number
  /** Of an exclusive price. Dropped when the store refuses it. */
  pplCode: string | null
  readonly partner: string | null

  product: ProductDetailModel | undefined
  /** The same, priced for one unit. */
  singleUnitProduct: ProductDetailModel | undefined
  /** What the page shows of a product that the store no longer sells, if there is enough to offer in its place. */
  unavailable:
    | { productUnavailable: ProductUnavailableModel; similarProduct: SimilarProductModel; similarProducts: SimilarProductModel[] }
    | undefined
  isLoading = false
  /** Why the product couldn't be had: the page offers to try again. */
  failure: Failure | undefined
  readonly startRequest = trackNewestRequest()

  /** What the customer chose, and what the shown prices are for: they part while a new price is on its way. */
  quantity = 1
  pricedQuantity = 1
  isLoadingPrice = false

  /** The extended warranty that was ticked here, 0 for none; until then the cart's own holds. */
  selectedWarrantyId: number | undefined

  isConfirmingVoltage = false
  isAddingToCart = false
  isCartSheetOpen = false

  /** The product itself, then its companions; empty without an offer. */
  buyTogetherItems: (ProductDetailModel | BuyTogetherModel)[] = []
  isAddingBuyTogether = false

  freightDetail: FreightDetailModel | undefined
  /** Why there is no freight, in words for the field. */
  freightError = ''
  isCalculatingShipping = false
  /** What was asked last, as long as its answer counts. */
  lastFreightRequest: { zipCode: string; quantity: number } | undefined

  /** The outlet offer is over; the page offers the product at its regular price. */
  outletExpired: boolean
  showAttendant = false

  constructor(
    { productId, pplCode = null, partner = null, outletExpired = false }: ProductDetailParams,
    /** A card has no page that could show more. */
    readonly isForCard = false,
  ) {
    super()
    this.productId = productId
    this.pplCode = pplCode
    this.partner = partner
    this.outletExpired = outletExpired
  }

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

  /** 0 for none. */
  get warrantyId() {
    const held = scope.checkoutController.cartProducts.find(line => line.idProduct === this.productId)
    return this.selectedWarrantyId ?? held?.idWarranty ?? 0
  }

  get buyTogetherCount() {
    return this.buyTogetherItems.filter(item => item.isCheckedBuyTogether).length
  }

  get buyTogetherTotal() {
    return this.buyTogetherItems.reduce((sum, item) => (item.isCheckedBuyTogether ? sum + item.value : sum), 0)
  }

  /** While one of these runs, a tap on "Comprar" does nothing. */
  get isBusy() {
    return this.isLoading || this.isConfirmingVoltage || this.isAddingToCart || this.isCartSheetOpen || this.isAddingBuyTogether
  }
}
