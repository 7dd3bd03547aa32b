import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { Payment } from '#/checkout/models/Payment'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { ordersOfSignedOutCustomers, type PhoneCart, phoneCart, sentOrder } from '#/checkout/repository/phoneCart'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CartProductModel, ListEntry } from '#/core/models/CartProductModel'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { UserModel } from '#/core/models/UserModel'
import { parseMoney } from '#/core/utils/money'
import { durableStorage } from '#/platform/durableStorage'
import type { DeliveryChoice } from './operations/deliveryChoice'
import { mergeLinesByProduct } from './operations/mergeLinesByProduct'
import type { FinishOrderResult } from './operations/order'
import { parsePartnerLink } from './operations/parsePartnerLink'
import { clearCustomerChoices, clearCustomerData, emptyCart, resetCheckout } from './operations/reset'

// The start of the app only needs the number of products, so these modules load with their first use.
const importLines = () => import('./operations/lines')
const importPendingOrder = () => import('./operations/pendingOrder')
const importSavedCart = () => import('./operations/savedCart')
const importPartner = () => import('./operations/partner')
const importDiscounts = () => import('./operations/discounts')
const importPastOrder = () => import('./operations/pastOrder')
const importLeftOrders = () => import('./operations/switchSentOrder')
const importCartOwner = () => import('./operations/cartOwner')

const toQuantitiesKey = (lines: Pick<CartProductModel, 'idProduct' | 'quantity'>[]) =>
  String(lines.map(({ idProduct, quantity }) => `${idProduct}: ${quantity}`).sort())

/** Holds the state of the cart and of the purchase in progress. The files in `operations/` work with it. */
export class CheckoutController extends ChangeNotifier {
  #cart: PhoneCart = emptyCart
  /** The customer of the last request for the totals. 0 for a guest, and after a change on the cart's page. */
  clientId = 0
  /** The partner whose link led the customer here, and the time of the click ("yyyy-MM-dd HH:mm:ss"). Empty without a partner. */
  partnerLink: [] | [code: string, clickedAt: string] = []
  /** The partner of an earlier visit, as the service remembers it. If `partnerLink` is the same object, there was no new click. */
  earlierPartnerLink?: CheckoutController['partnerLink']
  /** True while a payment or a discount is being saved. */
  loading = false

  /** The service's latest answer about the cart: its products, totals and deliveries, whichever page asked. */
  resumeOrderModel: ResumeOrderModel | null = null
  warrantyOfferAnswered = false

  /** What the customer has chosen at the delivery step. Requests for the totals never change it. */
  deliveryChoice: DeliveryChoice | undefined
  /** The service's latest answer about the cart with the `deliveryChoice`. */
  totalsForDelivery: ResumeOrderModel | undefined

  /** The postal code of the last request for the totals, digits only. */
  zipCode = ''
  /** The totals include the freight of a delivery that can be ordered. */
  shippingCalculated = false
  /** The totals include a freight that was only tried out, on the cart's page or with "Simule o Frete". */
  shippingSimulated = false
  /** The end of the time for ordering the express delivery, as the delivery step has shown it. Null if it wasn't offered. */
  deliveryZunoStartedCutOffDate: Date | null = null

  establishmentPickup: EstablishmentsPickupModel | null = null
  /** True if the customer has chosen a store, but the order can't be picked up there any more. */
  pickupUnavailable = false

  /** The code of a coupon, or of a voucher if `isVoucher` is true. */
  voucherCode: string | null = null
  isVoucher = false
  hasVoucherOrCoupon = false

  /** How the customer pays. An outdated payment stays, because the review shows it until the customer is led back. */
  payment: Payment | undefined
  /**
   * True if the service has accepted `payment` for the cart as it is now. A change of the cart sets it to false before the request
   * is sent, because the answer may get lost.
   */
  isPaymentValid = false

  orderInProgress: Promise<FinishOrderResult> | undefined
  /** The service's reason for refusing the last change of the cart's lines, written for the customer. Empty if there is none. */
  refusalMessage = ''

  readonly supersedeResumeRequests = createNewestRequestTracker()
  /**
   * Whether the service holds a payment for this cart. It is removed when the customer goes back to an earlier step.
   *
   * - "sent": this purchase has sent one.
   * - "possible": one may be left from before, for example from the last run of the app.
   * - "none": there is none. Also while one is being sent, so that nothing removes it.
   */
  paymentToRemove: 'none' | 'possible' | 'sent' = 'none'
  /** Increases after each change of the cart. An answer to a request from an earlier version may be outdated. */
  cartVersion = 0
  /**
   * False while it isn't known what the service's cart contains: after a start of the app, or if the answer to a change got lost.
   * `refreshLinesInBackground` then asks until the service answers.
   */
  areLinesConfirmed = true
  /** Resolves when the service has answered all changes that were made on the cart's page. */
  pendingLineChanges: Promise<unknown> | undefined
  /** Set while the cart that the saved-cart service remembers is loaded and joined with this one. */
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

  /** Assigns the cart to a customer who is signing in, while their record is still loading. The delivery step then opens sooner. */
  #assignCartAtSignIn() {
    const { customerSigningIn } = scope.userController
    if (customerSigningIn === this.#customerSigningIn) return
    this.#customerSigningIn = customerSigningIn
    if (!customerSigningIn) return
    importCartOwner()
      .then(({ assignCart }) => assignCart(this, customerSigningIn))
      .catch(() => undefined)
  }

  /** Clears what one customer has chosen and ordered, so that the next one neither sees nor uses it. */
  #handleCustomerChange() {
    const { code } = scope.userController
    if (code === this.#customer) return
    const hasLeft = this.#customer !== undefined
    this.#customer = code
    if (hasLeft) clearCustomerChoices(this)
    const { hasDiscount } = this.cart
    if (hasLeft) clearCustomerData(this)
    // A sign-out removes the customer's discount. If that fails, the cart keeps it, and the next sign-in tries again.
    if (hasDiscount)
      importDiscounts()
        .then(({ removeDiscountsOfCustomer }) => removeDiscountsOfCustomer(this))
        .catch(() => undefined)
    this.#switchAndResolveSentOrder(code).catch(() => undefined)
  }

  /**
   * Puts away the order of a customer who signs out before it is confirmed. When they sign in again, finds out what became of it, and
   * tells them.
   */
  async #switchAndResolveSentOrder(customer: number | undefined) {
    await durableStorage.restore()
    const order = sentOrder.get()
    const isOrderSettled = !order || (!!order.orderId && order.customer === customer)
    if (isOrderSettled && !ordersOfSignedOutCustomers.get()) return
    const { switchSentOrder } = await importLeftOrders()
    const hasOrderToResolve = switchSentOrder(this, customer)
    if (hasOrderToResolve) await (await importPendingOrder()).resolvePendingOrder(this)
  }

  /** The cart. Each change is also saved on the phone. */
  get cart() {
    return this.#cart
  }

  set cart(cart) {
    this.#cart = cart
    // While nobody is signed in, the phone keeps no customer's code.
    phoneCart.set(scope.userController?.code ? cart : { ...cart, customer: null })
  }

  /** The number of the service's cart. Null until the first product is added. */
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

  /**
   * Runs changes of the cart one after another, so that each sees the result of the one before. `work` must not wait for another call
   * of this function: neither would ever end.
   */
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
    const isCustomerUnknown = code === undefined && !isSignInResolved
    return order?.customer === code || isCustomerUnknown ? order : null
  }

  set sentOrder(order) {
    sentOrder.set(order)
  }

  /** True if an order was sent, but it isn't known yet whether it arrived. The customer then reads "Estamos confirmando seu pedido". */
  get isConfirmingOrder() {
    const order = this.sentOrder
    return !!order && !order.orderId
  }

  /** True while an order is being placed, and until it is known whether it arrived. */
  get isOrderPending() {
    return !!this.orderInProgress || this.isConfirmingOrder
  }

  /** True if `resumeOrderModel` has the same products and quantities as the cart. */
  get isResumeCurrent() {
    const rows = this.resumeOrderModel?.items.map(({ productId: idProduct, quantity }) => ({ idProduct, quantity }))
    return !!rows && toQuantitiesKey(mergeLinesByProduct(rows)) === toQuantitiesKey(this.cartProducts)
  }

  get totalQuantity() {
    return this.cartProducts.reduce((sum, line) => sum + line.quantity, 0)
  }

  // Values of the payment for the screens

  get paymentType() {
    return this.payment?.type ?? ''
  }

  get paymentCards() {
    return this.payment?.cards ?? []
  }

  get paymentTotalValue() {
    const { paymentCards: cards } = this
    if (cards.length) return cards.reduce((sum, card) => sum + card.total, 0)
    return this.#payableOrder?.totalValue ?? 0
  }

  /** The discount for the chosen payment. It is no instalment, in spite of the name. */
  get paymentInstallmentValue() {
    return this.paymentCards.at(-1)?.discountParc ?? this.#payableOrder?.discountValue ?? 0
  }

  /** The order that has to be paid. Undefined without a payment, and if a voucher covers the whole order ("CP"). */
  get #payableOrder() {
    return this.payment && this.payment.type !== 'CP' ? this.totalsForDelivery : undefined
  }

  // Values of `resumeOrderModel` for the screens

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

  /** How much a coupon, a voucher or points take off the total. */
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

  /** The freight. Negative if nobody delivers to the postal code. */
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
    const isSplit = (this.resumeOrderModel?.deliveries.length ?? 0) > 1
    return isSplit || (this.hasProductWithZuno && this.hasProductWithoutZuno)
  }

  /**
   * Puts a product into the cart. Returns true if the cart now has it in the given quantity. It never throws: without a connection it
   * returns false. To add units to those in the cart, pass a function: it gets the lines as they are when all earlier changes are done.
   */
  async addProductToCart(product: CartProductModel | ((lines: CartProductModel[]) => CartProductModel)) {
    return importLines().then(
      lines => lines.addOrUpdateProduct(this, product),
      () => false,
    )
  }

  /** Like `addProductToCart`, for a favourite list or a kit. Products that are already in the cart keep their warranty and price. */
  async addListProductsToCart(listCode: number | null, entries: ListEntry[]) {
    return importLines().then(
      lines => lines.addListProductsToCart(this, listCode, entries),
      () => false,
    )
  }

  /** Replaces the cart with the products of a past order. Returns false if that fails. The cart then stays as it was. */
  async remakeOrder(orderId: string, clientId: string) {
    return (await importPastOrder()).remakeOrder(this, orderId, clientId)
  }

  /** Restores the cart that was last used on this phone. */
  async recoverCart(customer: UserModel | undefined) {
    return (await importSavedCart()).restoreAndMergeCart(this, customer)
  }

  /** Remembers the partner of the link that has opened the app. If the link has none, the earlier partner stays. */
  validateDeepLinks() {
    const partner = parsePartnerLink(Data.recoverProductId)
    if (partner.length) this.setAndSavePartnerLink(partner)
  }

  /** Remembers the partner who has led the customer here, so that they earn on an order that follows soon. */
  setAndSavePartnerLink(partner: CheckoutController['partnerLink']) {
    this.partnerLink = partner
    void this.getDeeplinkSaved(scope.userController?.user).catch(() => undefined)
  }

  /** Saves the partner of a new link at the service. Without one, restores the partner of an earlier visit. */
  async getDeeplinkSaved(customer: UserModel | undefined) {
    return (await importPartner()).saveOrRestorePartner(this, customer)
  }

  /**
   * Empties the checkout after an order, or if this version of the app may no longer run. If it isn't known yet whether the order
   * arrived, its cart stays: the customer may need it again.
   */
  reseteAll() {
    const isCartBeingOrdered = this.isConfirmingOrder && this.sentOrder?.checkoutId === this.checkoutId
    if (!isCartBeingOrdered) resetCheckout(this)
  }
}
