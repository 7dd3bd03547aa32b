import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { Payment } from '#/checkout/models/Payment'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { leftOrders, type PhoneCart, phoneCart, sentOrder } from '#/checkout/repository/phoneCart'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CartProductModel, ListEntry } from '#/core/models/CartProductModel'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { UserModel } from '#/core/models/UserModel'
import { parseMoney } from '#/core/utils/money'
import { durableStorage } from '#/platform/durableStorage'
import type { DeliveryChoice } from './operations/deliveryChoice'
import { mergeLines } from './operations/mergeLines'
import type { FinishOrderResult } from './operations/order'
import { parsePartnerLink } from './operations/parsePartnerLink'
import { clearCustomerChoices, clearCustomerData, emptyCart, resetCheckout } from './operations/reset'

// What the checkout does comes with its first use: the start of the app only counts products.
const lines = () => import('./operations/lines')
const pendingOrder = () => import('./operations/pendingOrder')
const savedCart = () => import('./operations/savedCart')
const partner = () => import('./operations/partner')
const discounts = () => import('./operations/discounts')
const pastOrder = () => import('./operations/pastOrder')
const leftOrder = () => import('./operations/leftOrders')
const cartOwner = () => import('./operations/cartOwner')

const formatUnits = (lines: Pick<CartProductModel, 'idProduct' | 'quantity'>[]) =>
  String(lines.map(({ idProduct, quantity }) => `${idProduct}: ${quantity}`).sort())

/** The one checkout in progress. */
export class CheckoutController extends ChangeNotifier {
  #cart: PhoneCart = emptyCart
  /** Customer of the last resume, 0 for a guest. */
  clientId = 0
  /** A partner's code and the time of the click, "yyyy-MM-dd HH:mm:ss"; or nothing. */
  partnerLink: [] | [code: string, clickedAt: string] = []
  /** The partner of an earlier visit, as the customer's record tells it: this is no new click. */
  earlierPartnerLink?: CheckoutController['partnerLink']
  loading = false

  /** The server's last view of the cart. */
  resumeOrderModel: ResumeOrderModel | null = null
  warrantyOfferAnswered = false

  /** From the delivery step on; the questions of other steps leave it as it is. */
  deliveryChoice: DeliveryChoice | undefined
  /** The server's last view of that. */
  chosenOrder: ResumeOrderModel | undefined

  /** Postal code of the last resume, digits only. */
  zipCode = ''
  shippingCalculated = false
  shippingSimulated = false
  /** Until when the express delivery can be ordered that the delivery step has offered. */
  deliveryZunoStartedCutOffDate: Date | null = null

  establishmentPickup: EstablishmentsPickupModel | null = null
  /** The chosen store is no longer on offer. */
  pickupUnavailable = false

  /** The code of a coupon, or of a voucher when `isVoucher`. */
  voucherCode: string | null = null
  isVoucher = false
  hasVoucherOrCoupon = false

  /** What the customer pays with. The review shows it until they are led back, though it may be out of date by then. */
  payment: Payment | undefined
  /** It was recorded for the cart as it is now. False as soon as a change is asked for: the answer may get lost. */
  isPaymentValid = false

  orderInProgress: Promise<FinishOrderResult> | undefined
  /** Why the service has refused the last change of the lines, in its own words for the customer. */
  refusalMessage = ''

  readonly supersedeResumeRequests = trackNewestRequest()
  /**
   * Whether the service may hold a payment for this cart, which an earlier step removes. True if this purchase has sent one,
   * "perhaps" if one may be left from before. False while one is being recorded.
   */
  hasPaymentToRemove: boolean | 'perhaps' = false
  /** Counts the changes of the cart: what was asked before one is out of date after it. */
  cartVersion = 0
  /** False after a start, and after a change whose answer got lost: then the service is asked until it tells. */
  areLinesConfirmed = true
  /** Changes that the customer made on the cart's page and that are still on their way. */
  pendingLineChanges: Promise<unknown> | undefined
  /** The saved-cart record is being read. */
  savedCartMerge: Promise<void> | undefined

  #customerSigningIn: number | undefined
  #customer = scope.userController?.code

  constructor() {
    super()
    scope.userController?.addListener(() => {
      this.#assignCartAtSignIn()
      this.#handleCustomerChange()
    })
  }

  /** The service hears whose cart it is while the record of whoever signs in is on its way. */
  #assignCartAtSignIn() {
    const { customerSigningIn } = scope.userController
    if (customerSigningIn === this.#customerSigningIn) return
    this.#customerSigningIn = customerSigningIn
    if (!customerSigningIn) return
    cartOwner()
      .then(each => each.assignCart(this, customerSigningIn))
      .catch(() => undefined)
  }

  /** What one customer has chosen and ordered is not for the next. */
  #handleCustomerChange() {
    const { code } = scope.userController
    if (code === this.#customer) return
    const hasLeft = this.#customer !== undefined
    this.#customer = code
    if (hasLeft) clearCustomerChoices(this)
    const { hasDiscount } = this.cart
    if (hasLeft) clearCustomerData(this)
    // as a customer goes; and once more as the next one comes, where that request has failed
    if (hasDiscount)
      discounts()
        .then(each => each.removeDiscountsOfCustomer(this))
        .catch(() => undefined)
    this.#restoreLeftOrder(code).catch(() => undefined)
  }

  /** Who comes back hears what became of an order that wasn't confirmed yet when they went. */
  async #restoreLeftOrder(customer: number | undefined) {
    await durableStorage.restore()
    const order = sentOrder.get()
    const isSettled = !order || (!!order.orderId && order.customer === customer)
    if (isSettled && !leftOrders.get()) return
    const { switchSentOrder } = await leftOrder()
    if (switchSentOrder(this, customer)) await (await pendingOrder()).resolvePendingOrder(this)
  }

  /** The cart, kept on the phone with every change. */
  get cart() {
    return this.#cart
  }

  set cart(cart) {
    this.#cart = cart
    // while nobody is signed in, the phone keeps no customer's code
    phoneCart.set(scope.userController?.code ? cart : { ...cart, customer: null })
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

  /** Changes of the cart run one after another: each sees what the one before has left. */
  withCartLock<R>(work: () => Promise<R>) {
    return runInQueue('cart', async () => {
      try {
        return await work()
      } finally {
        this.cartVersion++
      }
    })
  }

  /** The last order that the customer has sent. After a start it counts as theirs until it is known who is signed in. */
  get sentOrder() {
    const order = sentOrder.get() ?? null
    const { code, isSignInResolved } = scope.userController ?? {}
    return order?.customer === code || (code === undefined && !isSignInResolved) ? order : null
  }

  set sentOrder(order) {
    sentOrder.set(order)
  }

  /** An order was sent and nobody knows yet whether it arrived: "Estamos confirmando seu pedido". */
  get isConfirmingOrder() {
    const order = this.sentOrder
    return !!order && !order.orderId
  }

  /** An order is under way, or was sent and nobody knows yet whether it arrived. */
  get isOrderPending() {
    return !!this.orderInProgress || this.isConfirmingOrder
  }

  /** The resume shows what the cart holds now. */
  get isResumeCurrent() {
    const shown = this.resumeOrderModel?.items.map(({ productId: idProduct, quantity }) => ({ idProduct, quantity }))
    return !!shown && formatUnits(mergeLines(shown)) === formatUnits(this.cartProducts)
  }

  get totalQuantity() {
    return this.cartProducts.reduce((sum, line) => sum + line.quantity, 0)
  }

  // What the screens read of the payment

  get paymentType() {
    return this.payment?.type ?? ''
  }

  get paymentCards() {
    return this.payment?.cards ?? []
  }

  get paymentTotalValue() {
    const { paymentCards: cards } = this
    return cards.length ? cards.reduce((sum, card) => sum + card.total, 0) : (this.#payableOrder?.totalValue ?? 0)
  }

  /** Discount of the chosen payment. */
  get paymentInstallmentValue() {
    return this.paymentCards.at(-1)?.discountParc ?? this.#payableOrder?.discountValue ?? 0
  }

  /** A voucher that covers the order leaves nothing to pay in cash. */
  get #payableOrder() {
    return this.payment && this.payment.type !== 'CP' ? this.chosenOrder : undefined
  }

  // What the screens read of the server's view

  get totalValue() {
    return this.resumeOrderModel?.totalValue ?? 0
  }

  get totalValueDeadline() {
    return this.resumeOrderModel?.totalValueDeadline ?? 0
  }

  get subTotalValue() {
    return this.resumeOrderModel?.subTotalValue ?? 0
  }

  get subTotalValueDeadline() {
    return this.resumeOrderModel?.subTotalValueDeadline ?? 0
  }

  get totalGuaranteeValue() {
    return this.resumeOrderModel?.totalGuaranteeValue ?? 0
  }

  get usesPoints() {
    return !!this.resumeOrderModel?.isUsesPoints
  }

  /** What coupon, voucher or points take off. */
  get appliedDiscountValue() {
    const resume = this.resumeOrderModel
    return resume?.isUsesPoints
      ? parseMoney(resume.quantityTotalValuePointsBalanceOrder)
      : (resume?.valueCouponValueDeadline ?? 0)
  }

  get pickupSelected() {
    return !!this.resumeOrderModel?.isPickupChecked
  }

  get alternativeOption() {
    return !!this.resumeOrderModel?.isAlternativeOption
  }

  /** Below 0 where nobody delivers. */
  get shippingValue() {
    return this.resumeOrderModel?.customerShippingValue ?? 0
  }

  get installments() {
    return this.resumeOrderModel?.installments ?? []
  }

  get pickupEstablishments() {
    return this.resumeOrderModel?.establishmentsPickup ?? []
  }

  get marketplaceItemsCount() {
    return this.resumeOrderModel?.items.filter(item => item.marketplace).length ?? 0
  }

  get warrantyItemsQuantity() {
    return this.resumeOrderModel?.items.reduce((sum, item) => sum + (item.warrantyId ? item.quantity : 0), 0) ?? 0
  }

  get hasProductWithoutZuno() {
    const items = this.resumeOrderModel?.items ?? []
    return !items.length || items.some(item => !item.zunoDelivery)
  }

  get hasProductWithZuno() {
    return !!this.resumeOrderModel?.items.some(item => item.zunoDelivery)
  }

  get showWarningZuno() {
    if (!Data.genericConfig.habilitaEntregaZuno) return false
    const hasDeliveries = (this.resumeOrderModel?.deliveries.length ?? 0) > 1
    return hasDeliveries || (this.hasProductWithZuno && this.hasProductWithoutZuno)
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

  /** Whether the products of that order are now the cart. Otherwise the cart stays as it was. */
  async remakeOrder(orderId: string, clientId: string) {
    return (await pastOrder()).remakeOrder(this, orderId, clientId)
  }

  /** Brings back the cart that was left on this phone, unless it belongs to another customer. */
  async recoverCart(customer: UserModel | undefined) {
    return (await savedCart()).recoverCart(this, customer)
  }

  /** Notes the partner whose link was opened; a link without one takes nothing from the partner before. */
  validateDeepLinks() {
    const partner = parsePartnerLink(Data.recoverProductId)
    if (partner.length) this.setPartnerLink(partner)
  }

  /** An order that comes soon is credited to whoever led the customer here. */
  setPartnerLink(partner: CheckoutController['partnerLink']) {
    this.partnerLink = partner
    void this.getDeeplinkSaved(scope.userController?.user).catch(() => undefined)
  }

  /** Stores that partner for the customer, or recalls the one of an earlier visit. */
  async getDeeplinkSaved(customer: UserModel | undefined) {
    return (await partner()).getDeeplinkSaved(this, customer)
  }

  /** After an order, or when the app is locked. The cart of an order that is still being confirmed stays: it may be needed again. */
  reseteAll() {
    if (this.isConfirmingOrder && this.sentOrder?.checkoutId === this.checkoutId) return
    resetCheckout(this)
  }
}
