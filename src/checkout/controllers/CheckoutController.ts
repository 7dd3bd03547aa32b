import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import type { PaymentReply } from '#/checkout/repository/payment'
import { type PhoneCart, phoneCart, type SentOrder, sentOrder } from '#/checkout/repository/phoneCart'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import type { CartProductModel, ListEntry } from '#/core/models/CartProductModel'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import type { UserModel } from '#/core/models/UserModel'
import { inCartTurn } from './cartTurn'
import type { FinishedOrder } from './operations/order'
import { partnerOfLink } from './operations/partnerOfLink'
import { forgetCart, noCart, reset } from './operations/reset'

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
  #cart: PhoneCart = noCart
  /** What the phone kept when this tab last looked; nothing before it has asked for the cart of the last run. */
  #seen: string | undefined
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
  /** Of the express delivery that the customer was offered at the delivery step. */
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
  #sentOrder: SentOrder | null = null
  ordering: Promise<FinishedOrder> | undefined

  readonly newestResume = newestOnly()
  /** The server may hold a payment for this cart. */
  mayHavePayment = false
  /** Counts the changes of the cart: what was asked before one is out of date after it. */
  turns = 0
  /** False after a start, and after a change whose answer got lost: then the service is asked until it tells. */
  areLinesKnown = true
  /** Changes that the customer made on the cart's page and that are still on their way. */
  settling: Promise<unknown> | undefined
  /** The saved-cart record is being read. */
  joining: Promise<void> | undefined

  constructor() {
    super()
    addEventListener('storage', ({ key }) => {
      if (key === phoneCart.key) this.followPhone()
      if (key === sentOrder.key) this.notifyListeners()
    })
  }

  /** The cart, kept on the phone with every change. */
  get cart() {
    return this.#cart
  }

  set cart(cart) {
    this.#cart = cart
    phoneCart.set(cart)
    this.#seen = phoneCart.text() ?? ''
  }

  /** The server's cart; none until the first product. */
  get checkoutId() {
    return this.#cart.checkoutId
  }

  set checkoutId(checkoutId) {
    this.cart = { ...this.#cart, checkoutId }
  }

  get cartProducts() {
    return this.#cart.lines
  }

  set cartProducts(lines) {
    this.cart = { ...this.#cart, lines }
  }

  /** The cart of the last run or of another tab. From now on this tab goes along with what others make of it. */
  lookAtPhone() {
    this.#seen = phoneCart.text() ?? ''
    return phoneCart.get()
  }

  /** What another tab has done to the cart since this one looked. */
  followPhone() {
    const text = phoneCart.text()
    if (this.#seen === undefined || text === undefined || text === this.#seen) return
    const cart = this.lookAtPhone()
    if (!cart) return
    if (cart.checkoutId !== this.checkoutId) forgetCart(this)
    this.#cart = cart
    this.turns++
    this.notifyListeners()
  }

  /** Changes of the cart run one after another, in all tabs: each sees what the one before has left. */
  inTurn<R>(work: () => Promise<R>) {
    return inCartTurn(async () => {
      this.followPhone()
      try {
        return await work()
      } finally {
        this.turns++
      }
    })
  }

  /** The last order that was sent, in whatever tab. */
  get sentOrder() {
    const kept = sentOrder.get()
    return kept === undefined ? this.#sentOrder : kept
  }

  set sentOrder(order) {
    this.#sentOrder = order
    sentOrder.set(order)
  }

  /** An order was sent and nobody knows yet whether it arrived: "Estamos confirmando seu pedido". */
  get isConfirmingOrder() {
    const order = this.sentOrder
    return !!order && !order.orderId
  }

  /** The resume shows what the cart holds now. */
  get isResumeCurrent() {
    const shown = this.resumeOrderModel?.items.map(item => `${item.productId}: ${item.quantity}`)
    const held = this.cartProducts.map(line => `${line.idProduct}: ${line.quantity}`)
    return String(shown?.sort()) === String(held.sort())
  }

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

  /**
   * Whether the product is in the cart now, in the given quantity. Never fails: without a connection the answer is no.
   * Who wants more of what the cart holds gives a function of the lines that it has by then.
   */
  async addProductToCart(product: CartProductModel | ((lines: CartProductModel[]) => CartProductModel)) {
    return lines().then(
      each => each.addProductToCart(this, product),
      () => false,
    )
  }

  /** Like `addProductToCart`, for a favourite list or a kit. What is there already keeps its warranty and its price. */
  async addListProductsToCart(listCode: number | null, entries: ListEntry[]) {
    return lines().then(
      each => each.addListProductsToCart(this, listCode, entries),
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
    return (await savedCart()).recoverCart(this, token, customer)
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
    if (this.isConfirmingOrder && this.sentOrder?.checkoutId === this.checkoutId) return
    reset(this)
  }
}
