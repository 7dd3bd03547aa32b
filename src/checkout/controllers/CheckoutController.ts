import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import type { Payment } from '#/checkout/models/Payment'
import type { ResumeOrderModel } from '#/checkout/models/ResumeOrderModel'
import { ordersOfSignedOutCustomers, type PhoneCart, phoneCart, sentOrder as storedOrder } from '#/checkout/repository/phoneCart'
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
import { emptyCart, forgetConfirmedOrdersAndCartOwner, resetCheckout, resetForNextCustomer } from './operations/reset'

// These modules load when they are first used, so that the app starts sooner.
const importLinesModule = () => import('./operations/lines')
const importSavedCartModule = () => import('./operations/savedCart')
const importPartnerModule = () => import('./operations/partner')
const importDiscountsModule = () => import('./operations/discounts')
const importPastOrderModule = () => import('./operations/pastOrder')
const importOrderSwitchModule = () => import('./operations/switchToOrderOfCustomer')
const importCartOwnerModule = () => import('./operations/cartOwner')

/** Two carts have the same key if they have the same products, quantities and warranties. */
const toCartKey = (lines: Pick<CartProductModel, 'idProduct' | 'quantity' | 'idWarranty'>[]) =>
  lines
    .map(({ idProduct, quantity, idWarranty }) => `${idProduct}: ${quantity} ${idWarranty}`)
    .sort()
    .join()

/** Holds the cart and the purchase in progress. The files in `operations/` change them. */
export class CheckoutController extends ChangeNotifier {
  #cart: PhoneCart = emptyCart
  /**
   * The id of the customer, or of the company for which they buy, in the latest request for the totals. 0 for a guest. Also 0
   * after a change of the cart, because the service expects the next request without a customer.
   */
  clientId = 0
  /** The partner whose link the customer has opened, such as `['OFICINAJA', '2026-05-10 15:30:00']`. Empty without a partner. */
  partnerLink: [] | [code: string, clickedAt: string] = []
  /** The partner whose link the customer opened on an earlier visit, loaded from the service. */
  earlierPartnerLink?: CheckoutController['partnerLink']
  /** True while a payment or a discount is being saved, and while a tap at the payment step waits for the totals. */
  loading = false

  /** The cart's rows and totals. Any page may load them, so the totals may be for another delivery than the chosen one. */
  resumeOrderModel: ResumeOrderModel | null = null
  warrantyOfferAnswered = false

  deliveryChoice: DeliveryChoice | undefined
  totalsForDelivery: ResumeOrderModel | undefined
  /** The changes of delivery dates that the customer was told about. `takeDateChange` adds them. */
  readonly shownDateChanges = new Set<string>()

  /** The postal code in the latest request for the totals, digits only. */
  zipCode = ''
  /** True if the totals include the freight of a real delivery, and not only of a simulation. */
  shippingCalculated = false
  /** True if the totals include a freight that was only simulated, on the cart's page or on the page "Simule o Frete". */
  shippingSimulated = false
  /** Until when the express delivery can be ordered, as loaded by the delivery step. Null if it was too late, or unknown. */
  deliveryZunoStartedCutOffDate: Date | null = null

  establishmentPickup: EstablishmentsPickupModel | null = null
  /** True if the customer has chosen a store, but the order can't be picked up there any more. */
  pickupUnavailable = false

  /** The code of a coupon, or of a voucher if `isVoucher` is true. */
  voucherCode: string | null = null
  isVoucher = false
  hasVoucherOrCoupon = false

  /** How the customer pays. An outdated payment stays until they choose again, because the order review still shows it. */
  payment: Payment | undefined
  /** True if the service has accepted `payment` for the cart as it is now. */
  isPaymentValid = false

  orderInProgress: Promise<FinishOrderResult> | undefined
  /** Why the service has refused the latest change of the cart, in words for the customer. Empty if it gave no reason. */
  refusalMessage = ''

  /**
   * Call this when you start a request for the totals: answers to earlier requests are then ignored. The returned function tells
   * whether yours is still the newest.
   */
  readonly supersedeResumeRequests = createNewestRequestTracker()
  /**
   * Whether the service has a payment for this cart. When the customer goes back to an earlier step, the payment is removed.
   *
   * - "none": the service has no payment.
   * - "sending": a payment is being sent right now. It must not be removed.
   * - "sent": this purchase has sent a payment.
   * - "possible": the service may have a payment from before, for example from an earlier run of the app.
   */
  paymentAtService: 'none' | 'sending' | 'sent' | 'possible' = 'none'
  /** Increases after each change of the cart. An answer to a request from an earlier version may be outdated. */
  cartVersion = 0
  /** False while the app has to ask the service for the cart's products: after a start, or if the answer to a change got lost. */
  areLinesConfirmed = true
  /** Resolves when the service has answered all changes that were made on the cart's page. */
  pendingLineChanges: Promise<unknown> | undefined
  savedCartMerge: Promise<void> | undefined

  #previousCustomerSigningIn: number | undefined
  #previousCustomer = scope.userController?.code

  constructor() {
    super()
    scope.userController?.addListener(() => {
      this.#assignCartAtSignIn().catch(() => undefined) // the delivery step then assigns the cart
      this.#handleCustomerChange()
    })
  }

  /** Assigns the cart to the customer while their record is still loading, so that the delivery step needn't do it first. */
  async #assignCartAtSignIn() {
    const { customerSigningIn } = scope.userController
    const isAlreadyAssigned = customerSigningIn === this.#previousCustomerSigningIn
    this.#previousCustomerSigningIn = customerSigningIn
    if (!customerSigningIn || isAlreadyAssigned) return
    const { assignCartToCustomer } = await importCartOwnerModule()
    assignCartToCustomer(this, customerSigningIn)
  }

  /** After a sign-out or a sign-in, clears the earlier customer's data, and restores the new customer's unconfirmed order. */
  #handleCustomerChange() {
    const { code: customer } = scope.userController
    if (customer === this.#previousCustomer) return
    const previousCustomer = this.#previousCustomer
    this.#previousCustomer = customer
    // Read this before the lines below, because they change `hasDiscount`.
    const customerWithDiscount = this.cart.hasDiscount === true ? previousCustomer : undefined
    if (previousCustomer !== undefined) {
      resetForNextCustomer(this)
      forgetConfirmedOrdersAndCartOwner(this)
    }
    // Do this at a sign-in too, because the removal at the sign-out may have failed, and because a customer who is back must be
    // told that their discount is gone.
    const mustRemoveOrTell = this.cart.hasDiscount || this.cart.customerWithLostDiscount
    if (mustRemoveOrTell) this.#removeDiscountsOfCustomer(customerWithDiscount).catch(() => undefined)
    this.#switchToUnconfirmedOrderOf(customer).catch(() => undefined)
  }

  async #removeDiscountsOfCustomer(customerWithDiscount: number | undefined) {
    const { removeDiscountsOfCustomer } = await importDiscountsModule()
    await removeDiscountsOfCustomer(this, customerWithDiscount)
  }

  /** Stores the unconfirmed order of the customer who has signed out, and restores the one that `customer` left earlier. */
  async #switchToUnconfirmedOrderOf(customer: number | undefined) {
    await durableStorage.restore()
    if (!mayHaveToSwitchToOrderOf(customer)) return
    const { switchOrderAndShowOutcome } = await importOrderSwitchModule()
    await switchOrderAndShowOutcome(this, customer)
  }

  /** Assigning a new cart also saves it on the phone. */
  get cart() {
    return this.#cart
  }

  set cart(cart) {
    this.#cart = cart
    const { code, customerSigningIn } = scope.userController ?? {}
    const isSignedIn = !!(code ?? customerSigningIn) // the cart is assigned to a customer before their sign-in has ended
    // After a sign-out, the service still names the customer who had this cart. Don't keep their code on the phone.
    phoneCart.set(isSignedIn ? cart : { ...cart, customer: null })
  }

  get isPartnerFromEarlierVisit() {
    return this.partnerLink === this.earlierPartnerLink
  }

  /** The id of the cart at the service. Null if there is no cart, or if the app hasn't restored the last one since its start. */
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

  /** Runs changes of the cart one after another. `work` must not wait for another call of this function, or neither ever ends. */
  withCartLock<R>(work: () => Promise<R>) {
    return runInQueue('cart', async () => {
      try {
        return await work()
      } finally {
        // Do this after a failed request too, because the service may have changed the cart, and only its answer got lost.
        this.cartVersion++
      }
    })
  }

  /** The latest order that this phone sent. Null if it belongs to another customer than the current one. */
  get sentOrder() {
    const order = storedOrder.get()
    if (!order) return null
    const { code: currentCustomer, isSignInResolved } = scope.userController ?? {}
    // Until the app knows who is signed in, return the order, because it may be theirs. Without it, they could order twice.
    const isCustomerKnown = currentCustomer !== undefined || isSignInResolved
    const belongsToOther = isCustomerKnown && order.customer !== currentCustomer
    return belongsToOther ? null : order
  }

  set sentOrder(order) {
    storedOrder.set(order)
  }

  /** True if an order was sent, but it isn't known yet whether it was placed. */
  get isConfirmingOrder() {
    const hasNoNumberYet = this.sentOrder?.orderId === ''
    return hasNoNumberYet
  }

  get isOrderPending() {
    return !!this.orderInProgress || this.isConfirmingOrder
  }

  /** True if `resumeOrderModel` has the same products, quantities and warranties as the cart. */
  get areTotalsFresh() {
    if (!this.resumeOrderModel) return false
    const rows = this.resumeOrderModel.items.map(({ productId, quantity, warrantyId }) => ({
      idProduct: productId,
      quantity,
      idWarranty: warrantyId,
    }))
    // A product that comes in several deliveries has a row in each of them, but only one line in `cartProducts`.
    const lines = mergeLinesByProduct(rows)
    return toCartKey(lines) === toCartKey(this.cartProducts)
  }

  get totalQuantity() {
    return this.cartProducts.reduce((sum, line) => sum + line.quantity, 0)
  }

  get paymentType() {
    return this.payment?.type ?? ''
  }

  get paymentCards() {
    return this.payment?.cards ?? []
  }

  get paymentTotalValue() {
    const isPaidByCard = this.paymentCards.length > 0
    // Each card's total is that of its chosen instalments, which may include interest.
    if (isPaidByCard) return this.paymentCards.reduce((sum, card) => sum + card.total, 0)
    return this.#totalsToPay?.totalValue ?? 0
  }

  /** The discount for the chosen payment. It is no instalment, in spite of the name. */
  get paymentInstallmentValue() {
    return this.paymentCards.at(-1)?.discountParc ?? this.#totalsToPay?.discountValue ?? 0
  }

  /** Undefined if the customer hasn't chosen how to pay, or has nothing to pay. */
  get #totalsToPay() {
    if (!this.payment) return undefined // not chosen yet
    const isCoveredByVoucher = this.payment.type === 'CP'
    return isCoveredByVoucher ? undefined : this.totalsForDelivery
  }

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
    const totals = this.resumeOrderModel
    if (!totals) return 0
    if (totals.isUsesPoints) return parseMoney(totals.quantityTotalValuePointsBalanceOrder) // a text such as "12,50"
    return totals.valueCouponValueDeadline // the discount of a coupon or a voucher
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
    return !!this.resumeOrderModel?.items.some(item => !item.zunoDelivery)
  }

  get hasProductWithZuno() {
    return !!this.resumeOrderModel?.items.some(item => item.zunoDelivery)
  }

  /** In spite of its name, true only if the order comes in two or more deliveries. */
  get hasDeliveries() {
    return (this.resumeOrderModel?.deliveries ?? []).length > 1
  }

  /** True if the order can't get express delivery: it comes in several deliveries, or only some of its products allow express. */
  get showWarningZuno() {
    if (!Data.genericConfig.habilitaEntregaZuno) return false
    return this.hasDeliveries || (this.hasProductWithZuno && this.hasProductWithoutZuno)
  }

  /**
   * Adds or updates a product. Returns whether the cart now has the product in this quantity. It never throws. Pass a function if
   * the product's new line depends on the current lines: it is called when all earlier changes are saved.
   */
  async addProductToCart(productOrBuilder: CartProductModel | ((currentLines: CartProductModel[]) => CartProductModel)) {
    const linesModule = await importLinesModule().catch(() => undefined)
    if (!linesModule) return false // without a connection, the module can't be loaded
    return linesModule.addOrUpdateProduct(this, productOrBuilder)
  }

  /** Like `addProductToCart`, for a favourite list or a kit. Products that the cart already has keep their warranty and price. */
  async addListProductsToCart(listCode: number | null, entries: ListEntry[]) {
    const linesModule = await importLinesModule().catch(() => undefined)
    if (!linesModule) return false
    return linesModule.addListProductsToCart(this, listCode, entries)
  }

  /** Replaces the cart with the products of a past order. If that fails, returns false, and the cart stays. */
  async remakeOrder(orderId: string, clientId: string) {
    const pastOrderModule = await importPastOrderModule().catch(() => undefined)
    if (!pastOrderModule) return false
    return pastOrderModule.replaceCartWithPastOrder(this, orderId, clientId)
  }

  /** Restores the cart that was last used on this phone. If the customer has started a new one, adds the old products to it. */
  async recoverCart(customer: UserModel | undefined) {
    const { restoreAndMergeCarts } = await importSavedCartModule()
    return restoreAndMergeCarts(this, customer)
  }

  /** Saves the partner of the link that has opened the app. If the link has none, the earlier partner stays. */
  validateDeepLinks() {
    const openedLinkParts = Data.recoverProductId
    const partner = parsePartnerLink(openedLinkParts)
    if (partner) this.setAndSavePartnerLink(partner)
  }

  /** Saves the partner who led the customer here. The partner earns on orders within an agreed time. */
  setAndSavePartnerLink(partnerLink: [code: string, clickedAt: string]) {
    this.partnerLink = partnerLink
    const customer = scope.userController?.user
    importPartnerModule()
      .then(({ savePartner }) => savePartner(this, customer))
      .catch(() => undefined)
  }

  /** If a partner's link has opened the app, saves that partner at the service. Otherwise restores an earlier partner. */
  async getDeeplinkSaved(customer: UserModel | undefined) {
    const { saveOrRestorePartner } = await importPartnerModule()
    return saveOrRestorePartner(this, customer)
  }

  /** Empties the checkout, unless an order of this cart is being confirmed: if that order fails, the cart is still needed. */
  reseteAll() {
    const isCartBeingOrdered = this.isConfirmingOrder && this.sentOrder?.checkoutId === this.checkoutId
    if (!isCartBeingOrdered) resetCheckout(this)
  }
}

/** Returns false if `switchToOrderOfCustomer` certainly has nothing to do, so that its module needn't be loaded. */
function mayHaveToSwitchToOrderOf(customer: number | undefined) {
  if (ordersOfSignedOutCustomers.get()) return true
  const latestOrder = storedOrder.get()
  if (!latestOrder) return false
  const belongsToOther = latestOrder.customer !== customer
  // If the customer signs in again quickly, their sign-out may still be about to move the unconfirmed order to
  // `ordersOfSignedOutCustomers`. So return true: `switchToOrderOfCustomer` then moves the order back.
  const isUnconfirmed = latestOrder.orderId === ''
  return belongsToOther || isUnconfirmed
}
