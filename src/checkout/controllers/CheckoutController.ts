import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { PaymentReply } from '#/checkout/repository/payment'
import { readSentOrder } from '#/checkout/repository/sentOrder'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import type { CartProductModel } from '#/core/models/CartProductModel'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import type { UserModel } from '#/core/models/UserModel'
import type { CreditCartModel } from '#/user/models/CreditCartModel'
import { oneByOne } from './oneByOne'
import type { FinishedOrder } from './operations/order'
import { partnerOfLink } from './operations/partnerOfLink'
import { reset } from './operations/reset'
import type { Outcome } from './operations/sentOrder'

// What the checkout does comes with its first use: the start of the app only counts products.
const lines = () => import('./operations/lines')
const resume = () => import('./operations/resume')
const savedCart = () => import('./operations/savedCart')
const partner = () => import('./operations/partner')
const discounts = () => import('./operations/discounts')
const payment = () => import('./operations/payment')
const order = () => import('./operations/order')
const pastOrder = () => import('./operations/pastOrder')

/** The one checkout in progress. */
export class CheckoutController extends ChangeNotifier {
  /** The server's cart; none until the first product. */
  checkoutId: number | null = null
  cartProducts: CartProductModel[] = []
  /** Customer of the last resume, 0 for a guest. */
  clientId = 0
  /** A partner's code and the time of the click, "yyyy-MM-dd HH:mm:ss"; or nothing. */
  partnerLink: [] | [code: string, clickedAt: string] = []
  loading = false

  /** The server's last view of the cart, and what the screens read of it. */
  resumeOrderModel: ResumeOrderModel | null = null
  totalValue = 0
  totalValueDeadline = 0
  subTotalValue = 0
  subTotalValueDeadline = 0
  totalGuaranteeValue = 0
  installmentValueMaximumQuantity = 0
  installments: InstallmentsModel[] = []
  marketplaceItemsCount = 0
  warrantyItemsQuantity = 0
  showExtendedWarrantyModal = false
  warrantyOfferAnswered = false

  /** Postal code of the last resume, digits only, and the one typed to simulate the freight. */
  zipCode = ''
  zipCodeShippingSimulator = ''
  shippingCalculated = false
  shippingSimulated = false
  shippingValue = 0
  /** Working days. */
  deliveryTime: number | null = null
  deliveryOptionSelected = false
  deliveryZunoStartedCutOffDate: Date | null = null

  alternativeOption = false
  totalValueOptional = 0
  totalValueDeadlineOptional = 0
  optionalShippingValue = 0
  installmentValueMaximumQuantityOptional = 0

  pickupSelected = false
  pickupEstablishments: EstablishmentsPickupModel[] = []
  establishmentPickup: EstablishmentsPickupModel | null = null
  /** The chosen store is no longer on offer. */
  pickupUnavailable = false

  /** The code of a coupon, or of a voucher when `isVoucher`. */
  voucherCode: string | null = null
  isVoucher = false
  hasVoucherOrCoupon = false
  usesPoints = false
  /** What coupon, voucher or points take off. */
  appliedDiscountValue = 0

  /** "C" card, "B" billet, "PX" PIX, "CP" a voucher that covers the order, "" none. */
  paymentType: '' | 'C' | 'B' | 'PX' | 'CP' = ''
  paymentDefined = false
  /** The card, or the two cards, of the payment. */
  paymentCards: CreditCartModel[] = []
  /** The cards that were saved with the last payment, enciphered. */
  paymentEntries: Record<string, string>[] = []
  paymentTotalValue = 0
  /** Discount of the chosen payment. */
  paymentInstallmentValue = 0

  luckyNumber = 0

  /** The order is placed, and the bank's answer about the card is awaited. */
  loadingCard = false
  sentOrder = readSentOrder()
  /** An order was sent and nobody knows yet whether it arrived: "Estamos confirmando seu pedido". */
  isConfirmingOrder = !!this.sentOrder && !this.sentOrder.orderId
  ordering: Promise<FinishedOrder> | undefined
  confirmation: Promise<Outcome> | undefined

  /** Changes of the cart run one after another: each sees what the one before has left. */
  readonly inTurn = oneByOne()
  readonly newestResume = newestOnly()
  /** The server may hold a payment for this cart. */
  mayHavePayment = false
  /** The service has told whether this phone left a cart behind. */
  isLastCartKnown = false
  /** The cart whose number the saved-cart record holds. */
  savedCartId: number | null = null

  /** The longest plan without interest. */
  get #interestFree() {
    return this.installments.findLast(option => option.exibirDetalhesParcela)
  }

  /** An amount, whatever its name says: one instalment of that plan. */
  get maximumNumberOfInterestFreeInstallments() {
    return this.#interestFree?.valorParcela ?? this.installmentValueMaximumQuantity
  }

  get maximumNumberOfInstallments() {
    return this.#interestFree?.quantidadeParcelas ?? this.resumeOrderModel?.maximumNumberOfInstallments ?? 0
  }

  totalInterestFreeInstallmentAmount(otherwise: number) {
    return this.#interestFree?.valorTotal ?? otherwise
  }

  get totalQuantity() {
    return this.cartProducts.reduce((sum, line) => sum + line.quantity, 0)
  }

  get hasProductWithoutZuno() {
    const items = this.resumeOrderModel?.items ?? []
    return !items.length || items.some(item => !item.zunoDelivery)
  }

  get hasProductWithZuno() {
    return !!this.resumeOrderModel?.items.some(item => item.zunoDelivery)
  }

  get hasDeliveries() {
    return (this.resumeOrderModel?.deliveries.length ?? 0) > 1
  }

  get showWarningZuno() {
    if (!Data.genericConfig.habilitaEntregaZuno) return false
    return (this.hasProductWithZuno && this.hasProductWithoutZuno) || this.hasDeliveries
  }

  setLoading(loading: boolean) {
    this.loading = loading
    this.notifyListeners()
  }

  setLoadingCard(loadingCard: boolean) {
    this.loadingCard = loadingCard
    this.notifyListeners()
  }

  setZipCodeShippingSimulator(zipCode: string) {
    this.zipCodeShippingSimulator = zipCode
    this.notifyListeners()
  }

  setDeliveryZunoStartedCutOffDate(date: Date) {
    this.deliveryZunoStartedCutOffDate = date
    this.notifyListeners()
  }

  /** Whether the product is in the cart now. Never fails: without a connection the answer is no. */
  async addProductToCart(product: CartProductModel) {
    return lines().then(
      each => each.addProductToCart(this, product),
      () => false,
    )
  }

  /** Like `addProductToCart`, for a whole favourite list or kit. */
  async addListProductsToCart(listCode: number | null, products: CartProductModel[]) {
    return lines().then(
      each => each.addListProductsToCart(this, listCode, products),
      () => false,
    )
  }

  /** Saves the quantity and the warranty of the item given, a changed copy of the resume's; whether the server took them. */
  async incrementProduct(item: ItensProductResumeOrderModel) {
    return (await lines()).incrementProduct(this, item)
  }

  async decrementProduct(item: ItensProductResumeOrderModel) {
    return (await lines()).incrementProduct(this, { ...item, quantity: item.quantity - 1 })
  }

  async removeProduct(item: ItensProductResumeOrderModel) {
    return (await lines()).removeProduct(this, item)
  }

  async getResumeOrder(
    clientId: number,
    establishmentId: number | null,
    isPickup: boolean,
    screen: string,
    calculatesShipping: boolean,
    isSimulation: boolean,
    zipCode: string,
    options: { saveOptionZuno?: boolean; step?: string } = {},
  ) {
    const request = { clientId, establishmentId, isPickup, screen, calculatesShipping, isSimulation, zipCode, ...options }
    return (await resume()).getResumeOrder(this, request)
  }

  /** Applies the `voucherCode`; gives what the service says about it. */
  async setCoupon() {
    return (await discounts()).setCoupon(this)
  }

  async removeCoupon() {
    return (await discounts()).removeCoupon(this)
  }

  async setPointsPayment(use: boolean) {
    return (await discounts()).setPointsPayment(this, use)
  }

  /** Takes coupon and points off, when there are any; on a restored cart in any case. */
  async removePointsAndCoupon({ isRecoverCart = false } = {}) {
    return (await discounts()).removePointsAndCoupon(this, isRecoverCart)
  }

  /** Sends the chosen payment. Whatever goes wrong is a refusal; the error may speak of the card, so it goes nowhere. */
  async setPayment(): Promise<PaymentReply> {
    const reply = await payment()
      .then(each => each.setPayment(this))
      .catch(() => undefined)
    return reply ?? { response: false, message: 'Falha ao gravar pagamento, tente novamente' }
  }

  async getFlagCreditCard(cardNumber: string) {
    return (await payment()).getFlagCreditCard(cardNumber)
  }

  /** Places the order once, however often it is called. */
  async finishOrder(user: UserModel) {
    return (await order()).finishOrder(this, user)
  }

  /** Clears up what became of an order whose answer never came; gives nothing when there is none. */
  async confirmPendingOrder() {
    return (await savedCart()).confirmPendingOrder(this)
  }

  async getLucyNumber() {
    return (await order()).getLucyNumber(this)
  }

  /** Whether the products of that order are now the cart. Otherwise the cart stays as it was. */
  async remakeOrder(orderId: string, clientId: string) {
    return (await pastOrder()).remakeOrder(this, orderId, clientId)
  }

  /** Fits the cart to what the shop has now, after an order was refused for some products. */
  async updateProductsCartFinishOrder(updatePrices: boolean) {
    return (await pastOrder()).updateProductsCartFinishOrder(this, updatePrices)
  }

  /** Brings back the cart that was left on this phone, unless it belongs to another customer. */
  async recoverCart(token: string, customer: UserModel | undefined) {
    return this.inTurn(async () => (await savedCart()).recoverCart(this, token, customer))
  }

  /** Notes the partner whose link was opened; a link without one takes nothing from the partner before. */
  validateDeepLinks() {
    const partner = partnerOfLink(Data.recoverProductId)
    if (!partner.length) return
    this.partnerLink = partner
    void this.getDeeplinkSaved(scope.userController?.user).catch(() => undefined)
  }

  /** Stores that partner for the customer, or recalls the one of an earlier visit. */
  async getDeeplinkSaved(customer: UserModel | undefined) {
    return (await partner()).getDeeplinkSaved(this, customer)
  }

  /** After an order, or when the app is locked. A cart that nobody knows to be ordered yet may still be needed: it stays. */
  reseteAll() {
    if (this.sentOrder?.checkoutId === this.checkoutId && !this.sentOrder.orderId) return
    reset(this)
  }
}
