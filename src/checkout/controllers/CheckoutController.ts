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

/** Returns a text that differs if the products or quantities of two carts differ. */
const toQuantitiesKey = (lines: Pick<CartProductModel, 'idProduct' | 'quantity'>[]) =>
  lines
    .map(({ idProduct, quantity }) => `${idProduct}: ${quantity}`)
    .sort()
    .join()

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
  /** True if the totals include the freight of a delivery that can be ordered. */
  shippingCalculated = false
  /** True if the totals include a freight that was only tried out, on the cart's page or with "Simule o Frete". */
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

  /** How the customer pays. An outdated payment stays until they choose another one, because the review still shows it. */
  payment: Payment | undefined
  /**
   * True if the service has accepted `payment` for the cart as it is now. A change of the cart sets it to false before the request
   * is sent, because the answer may get lost.
   */
  isPaymentValid = false

  orderInProgress: Promise<FinishOrderResult> | undefined
  /** The service's reason for refusing the last change of the cart's lines, written for the customer. Empty if there is none. */
  refusalMessage = ''

  /** Makes running requests for the totals outdated. Returns a function that tells whether a new request is still the newest. */
  readonly supersedeResumeRequests = createNewestRequestTracker()
  /**
   * Whether the service holds a payment for this cart. It is removed when the customer goes back to an earlier step.
   *
   * - "sent": this purchase has sent one.
   * - "possible": one may be left from before, for example from the last run of the app.
   * - "none": there is none, or one is being sent right now and must not be removed.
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

  /** The customer who was signing in at the last change of `userController`. */
  #lastCustomerSigningIn: number | undefined
  /** The customer who was signed in at the last change of `userController`. */
  #lastCustomer = scope.userController?.code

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
    const hasChanged = customerSigningIn !== this.#lastCustomerSigningIn
    this.#lastCustomerSigningIn = customerSigningIn
    if (!hasChanged || !customerSigningIn) return
    // If this fails, the delivery step assigns the cart.
    importCartOwner()
      .then(({ assignCart }) => assignCart(this, customerSigningIn))
      .catch(() => undefined)
  }

  /** Clears what one customer has chosen and ordered, so that the next one neither sees nor uses it. */
  #handleCustomerChange() {
    const { code: customer } = scope.userController
    if (customer === this.#lastCustomer) return
    const wasSignedIn = this.#lastCustomer !== undefined
    this.#lastCustomer = customer
    const { hasDiscount } = this.cart
    if (wasSignedIn) {
      clearCustomerChoices(this)
      clearCustomerData(this)
    }
    // A sign-out removes the customer's discount. If that fails, the cart keeps it, and the next sign-in tries again.
    if (hasDiscount) {
      importDiscounts()
        .then(({ removeDiscountsOfCustomer }) => removeDiscountsOfCustomer(this))
        .catch(() => undefined)
    }
    this.#switchAndResolveSentOrder(customer).catch(() => undefined)
  }

  /**
   * Puts away the order of a customer who signs out before it is confirmed. When they sign in again, finds out what became of it, and
   * tells them.
   */
  async #switchAndResolveSentOrder(customer: number | undefined) {
    await durableStorage.restore()
    const order = sentOrder.get()
    // An unconfirmed order isn't settled even if it is the customer's own. If they have signed out and in again at once, the call for
    // the sign-out is about to put it away, and this call has to restore it.
    const isOrderSettled = !order || (!!order.orderId && order.customer === customer)
    const hasStoredOrders = !!ordersOfSignedOutCustomers.get()
    if (isOrderSettled && !hasStoredOrders) return
    const { switchSentOrder } = await importLeftOrders()
    const isOrderRestored = switchSentOrder(this, customer)
    if (!isOrderRestored) return
    const { resolvePendingOrder } = await importPendingOrder()
    await resolvePendingOrder(this)
  }

  /** The cart. Each change is also saved on the phone. */
  get cart() {
    return this.#cart
  }

  set cart(cart) {
    this.#cart = cart
    const isSignedIn = !!scope.userController?.code
    // While nobody is signed in, the phone keeps no customer's code.
    phoneCart.set(isSignedIn ? cart : { ...cart, customer: null })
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
        // Also after a failed request: perhaps the service has changed the cart, and only its answer got lost.
        this.cartVersion++
      }
    })
  }

  /** The last order that the customer has sent. After a start it counts as theirs until it is known who is signed in. */
  get sentOrder() {
    const order = sentOrder.get() ?? null
    const { code, isSignInResolved } = scope.userController ?? {}
    const isOwnOrder = order?.customer === code
    const isCustomerUnknown = code === undefined && !isSignInResolved
    return isOwnOrder || isCustomerUnknown ? order : null
  }

  set sentOrder(order) {
    sentOrder.set(order)
  }

  /** True if an order was sent, but it isn't known yet whether it arrived. The customer then reads "Estamos confirmando seu pedido". */
  get isConfirmingOrder() {
    const order = this.sentOrder
    const isPlaced = !!order?.orderId
    return !!order && !isPlaced
  }

  /** True while an order is being placed, and until it is known whether it arrived. */
  get isOrderPending() {
    return !!this.orderInProgress || this.isConfirmingOrder
  }

  /** True if `resumeOrderModel` has the same products and quantities as the cart. */
  get isResumeCurrent() {
    if (!this.resumeOrderModel) return false
    const rows = this.resumeOrderModel.items.map(({ productId: idProduct, quantity }) => ({ idProduct, quantity }))
    const lines = mergeLinesByProduct(rows)
    return toQuantitiesKey(lines) === toQuantitiesKey(this.cartProducts)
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
    const isPaidByCard = this.paymentCards.length > 0
    if (isPaidByCard) return this.paymentCards.reduce((sum, card) => sum + card.total, 0)
    return this.#payableOrder?.totalValue ?? 0
  }

  /** The discount for the chosen payment. It is no instalment, in spite of the name. */
  get paymentInstallmentValue() {
    return this.paymentCards.at(-1)?.discountParc ?? this.#payableOrder?.discountValue ?? 0
  }

  /** The totals of the order. Undefined without a payment, and if a voucher covers the whole order: nothing is left to pay then. */
  get #payableOrder() {
    const isCoveredByVoucher = this.payment?.type === 'CP'
    return this.payment && !isCoveredByVoucher ? this.totalsForDelivery : undefined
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
    if (resume?.isUsesPoints) return parseMoney(resume.quantityTotalValuePointsBalanceOrder)
    return resume?.valueCouponValueDeadline ?? 0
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
    const itemsWithWarranty = this.resumeOrderModel?.items.filter(item => item.warrantyId) ?? []
    return itemsWithWarranty.reduce((sum, item) => sum + item.quantity, 0)
  }

  get hasProductWithoutZuno() {
    const items = this.resumeOrderModel?.items ?? []
    const isEmpty = !items.length
    return isEmpty || items.some(item => !item.zunoDelivery)
  }

  get hasProductWithZuno() {
    return !!this.resumeOrderModel?.items.some(item => item.zunoDelivery)
  }

  get showWarningZuno() {
    if (!Data.genericConfig.habilitaEntregaZuno) return false
    const deliveries = this.resumeOrderModel?.deliveries ?? []
    const isSplit = deliveries.length > 1
    return isSplit || (this.hasProductWithZuno && this.hasProductWithoutZuno)
  }

  /**
   * Puts a product into the cart. Returns true if the cart now has it in the given quantity. It never throws: without a connection it
   * returns false. To add units to those in the cart, pass a function: it gets the lines as they are when all earlier changes are done.
   */
  async addProductToCart(product: CartProductModel | ((lines: CartProductModel[]) => CartProductModel)) {
    return importLines().then(
      ({ addOrUpdateProduct }) => addOrUpdateProduct(this, product),
      // The module can't be loaded, for example without a connection.
      () => false,
    )
  }

  /** Like `addProductToCart`, for a favourite list or a kit. Products that are already in the cart keep their warranty and price. */
  async addListProductsToCart(listCode: number | null, entries: ListEntry[]) {
    return importLines().then(
      ({ addListProductsToCart }) => addListProductsToCart(this, listCode, entries),
      // The module can't be loaded, for example without a connection.
      () => false,
    )
  }

  /** Replaces the cart with the products of a past order. Returns false if that fails. The cart then stays as it was. */
  async remakeOrder(orderId: string, clientId: string) {
    const { remakeOrder } = await importPastOrder()
    return remakeOrder(this, orderId, clientId)
  }

  /** Restores the cart that was last used on this phone. */
  async recoverCart(customer: UserModel | undefined) {
    const { restoreAndMergeCart } = await importSavedCart()
    return restoreAndMergeCart(this, customer)
  }

  /** Remembers the partner of the link that has opened the app. If the link has none, the earlier partner stays. */
  validateDeepLinks() {
    const { recoverProductId: openedLink } = Data
    const partner = parsePartnerLink(openedLink)
    if (partner.length) this.setAndSavePartnerLink(partner)
  }

  /** Remembers the partner who has led the customer here, so that they earn on an order that follows soon. */
  setAndSavePartnerLink(partner: CheckoutController['partnerLink']) {
    this.partnerLink = partner
    void this.getDeeplinkSaved(scope.userController?.user).catch(() => undefined)
  }

  /** Saves the partner of a new link at the service. Without one, restores the partner of an earlier visit. */
  async getDeeplinkSaved(customer: UserModel | undefined) {
    const { saveOrRestorePartner } = await importPartner()
    return saveOrRestorePartner(this, customer)
  }

  /**
   * Empties the checkout after an order, or if this version of the app is too old. If it isn't known yet whether the order arrived,
   * its cart stays, because the customer may need it again.
   */
  reseteAll() {
    const isCartBeingOrdered = this.isConfirmingOrder && this.sentOrder?.checkoutId === this.checkoutId
    if (!isCartBeingOrdered) resetCheckout(this)
  }
}
