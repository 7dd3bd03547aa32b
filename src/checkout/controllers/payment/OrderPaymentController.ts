import { scope } from '#/appConfig/scope'
import type { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import type { Payment } from '#/checkout/models/Payment'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { Failure } from '#/core/models/Result'
import { OurSnackbar, showError } from '#/core/OurSnackbar'
import { diagnoseError } from '#/core/repository/http'
import { formatMoney, formatPoints, parseMoney } from '#/core/utils/money'
import { openDialog } from '#/routes/dialogs'
import { push, stack } from '#/routes/stack'
import { updateCards } from '#/user/controllers/customerLoaders'
import { checkCurrentDate } from '../expressCutOff'
import { goBackToStep } from '../goBackToStep'
import { findStepToRedo } from '../operations/deliveryChoice'
import { removeCoupon as sendCouponRemoval, setPointsPayment } from '../operations/discounts'
import { removePayment } from '../operations/removePayment'
import { loadTotalsForDelivery } from '../operations/resume'
import { getNoReplyMessage } from './getNoReplyMessage'
import { isCoveredByVoucher, openReviewOrInvoiceForm, setPaymentAndOpenReview } from './setPaymentAndOpenReview'

const minimumPoints = 100

/** The payment step: how the customer pays, and which discounts they use. */
export class OrderPaymentController extends ChangeNotifier {
  isLoading = false
  /** The latest load of the totals. A tap on a payment method waits for it. */
  #pendingLoad: Promise<void> | undefined
  /** Why the totals couldn't be loaded. Those on the page may be outdated. */
  failure?: Failure
  /** True after the customer has switched to the ordinary delivery to pay by billet, until the express one is restored. */
  #hasLostExpress = false

  constructor() {
    super()
    // The customer may have added or removed cards on another phone.
    void updateCards()
  }

  /** Runs when the customer comes back from another page. If the cart or the address has changed, opens the step to redo. */
  reloadOrGoBackToStep = () => {
    const { checkoutController: checkout } = scope
    const step = findStepToRedo(checkout)
    if (!step) return this.load()
    // The step is 'cart' if the customer has another cart now, or the same one with other products. If only the products have
    // changed, the customer has to check the delivery, but needn't see the cart again.
    const isSameCart = checkout.deliveryChoice?.checkoutId === checkout.checkoutId
    const haveOnlyProductsChanged = step === 'cart' && isSameCart
    if (haveOnlyProductsChanged) void goBackToStep('delivery', 'Seu carrinho mudou. Confira a entrega antes de pagar.')
    else void goBackToStep(step)
  }

  load = () =>
    this.runWithFlag('isLoading', () => {
      this.#pendingLoad = this.#loadTotals()
      return this.#pendingLoad
    })

  /** Returns a handler for a tap that runs `work` as soon as the totals are loaded. */
  #createHandlerAfterLoad<Args extends unknown[]>(work: (...args: Args) => unknown) {
    return async (...args: Args) => {
      // The service offers no express delivery while a payment by billet is saved. `load` removes that payment. It also sets
      // `isLoading`, so that `#waitForTotals` waits for it.
      if (this.#hasLostExpress) void this.load()
      const canContinue = !this.isLoading || (await this.#waitForTotals())
      if (canContinue) await work(...args)
    }
  }

  /**
   * Returns true once the totals are loaded. Returns false if they can't be loaded, if the customer leaves the page, or if an
   * earlier tap is already waiting for the totals.
   */
  async #waitForTotals() {
    const { checkoutController: checkout } = scope
    const isEarlierTapRunning = checkout.loading
    if (isEarlierTapRunning) return false
    const page = stack.top?.id
    await checkout.runWithFlag('loading', async () => this.#pendingLoad)
    const isPageOnTop = stack.top?.id === page
    return isPageOnTop && !this.failure
  }

  #loadTotals = async () => {
    const { checkoutController: checkout } = scope
    // While a payment by billet is saved for this cart, the service allows no express delivery. The screen 'opcoes-pagamento'
    // makes `loadTotalsForDelivery` remove that payment first.
    const mustRemoveBillet = this.#hasLostExpress
    const screen = mustRemoveBillet ? 'opcoes-pagamento' : 'resumeOrder'
    try {
      await loadTotalsForDelivery(checkout, checkout.deliveryChoice, screen)
      this.failure = undefined
      this.#hasLostExpress = false
    } catch (error) {
      this.failure = await diagnoseError(error)
    }
    checkout.notifyListeners()
  }

  get isCoveredByVoucher() {
    return isCoveredByVoucher(scope.checkoutController)
  }

  payByPix = this.#createHandlerAfterLoad(() => setPaymentAndOpenReview('PX'))

  get isCardRequired() {
    const { totalValue: cashPrice, totalValueDeadline: priceInInstalments } = scope.checkoutController
    // The price in instalments, which cards pay, is higher than the cash price. So a discount may leave nothing to pay by PIX or
    // billet, but still something by card.
    return cashPrice <= 0 && priceInInstalments > 0
  }

  /** Pays by billet, a payment slip. That is too slow for the express delivery, so the customer must accept the ordinary one. */
  payByBillet = this.#createHandlerAfterLoad(async () => {
    const { resumeOrderModel: resume } = scope.checkoutController
    const ordinaryOption = resume && findOrdinaryOrAlternativeOption(resume.deliveryOptions)
    if (resume?.isZunoDelivery && ordinaryOption) {
      const isAgreed = await askToAcceptOrdinaryDelivery(ordinaryOption)
      if (!isAgreed) return
      this.#hasLostExpress = true
    }
    await setPaymentAndOpenReview('B')
    // If the payment was refused, the customer is still here. Restore the express delivery, which they gave up to pay by billet.
    const isStillHere = stack.top?.name === 'Paymentpage'
    if (this.#hasLostExpress && isStillHere) await this.load()
  })

  /** Opens the order review without another payment, because a voucher covers the whole order. */
  continueWithVoucher = this.#createHandlerAfterLoad(async () => {
    // If it is too late for the express delivery, this opens a dialog that leads back to the delivery step.
    if (checkCurrentDate()) return
    const { checkoutController: checkout } = scope
    const step = findStepToRedo(checkout)
    if (step) void goBackToStep(step)
    else await checkout.runWithFlag('loading', () => this.#setVoucherPaymentAndOpenReview())
  })

  async #setVoucherPaymentAndOpenReview() {
    const { checkoutController: checkout } = scope
    const page = stack.top?.id
    // Remove a payment that was saved before the voucher was used, because it would also be charged.
    const isRemoved = await removePayment(checkout)
    const isPageOnTop = stack.top?.id === page
    if (!isPageOnTop || !this.isCoveredByVoucher) return
    // 'sent' means that this purchase has sent a payment. The service may have saved it, even without an answer.
    const mayPaymentBeLeft = !isRemoved && checkout.paymentAtService === 'sent'
    if (mayPaymentBeLeft) {
      // The service may also fail if there is no payment to remove, which is harmless. So stop the customer only once: 'possible'
      // lets their next tap continue, even if the removal fails again.
      checkout.paymentAtService = 'possible'
      return showError('Falha ao gravar pagamento, tente novamente')
    }
    const paymentByVoucher: Payment = { type: 'CP', cards: [] }
    checkout.payment = paymentByVoucher
    checkout.isPaymentValid = true
    openReviewOrInvoiceForm()
  }

  payByNewCard = this.#createHandlerAfterLoad(() => void push('NewCardPage'))

  payBySavedCard = this.#createHandlerAfterLoad((card: CreditCartModel) => {
    const cardWithoutCode = CreditCartModel.create({ ...card, cvvCard: '' })
    void push('SelectInstallmentsPage', { card: cardWithoutCode })
  })

  /** Opens the page of coupons and vouchers, or offers to remove the one in use. */
  addOrRemoveCoupon = this.#createHandlerAfterLoad(async () => {
    const { resumeOrderModel: resume, hasVoucherOrCoupon } = scope.checkoutController
    const canUseCoupon = !!resume && !resume.isUsesPoints
    if (!canUseCoupon) {
      await openDialog('BottomDialogDiscount', { isPoints: false, errorMessage: 'Cupons usados' })
    } else if (hasVoucherOrCoupon) {
      const isConfirmed = await openDialog('BottomDialogDiscount', { isPoints: false, isRemove: true })
      if (isConfirmed) await this.removeCoupon()
    } else void push('CouponPage')
  })

  removeCoupon = () => {
    const { checkoutController: checkout } = scope
    const name = checkout.isVoucher ? 'Vale' : 'Cupom'
    return this.#changeDiscountAndShowNotice({
      send: () => sendCouponRemoval(checkout),
      isApplied: () => !checkout.hasVoucherOrCoupon,
      successText: `${name} removido com sucesso`,
    })
  }

  /** Offers to use the customer's points, or to stop using them. Says why if they can't be used. */
  confirmAndSwitchPoints = this.#createHandlerAfterLoad(async () => {
    const { resumeOrderModel: resume, usesPoints } = scope.checkoutController
    if (!resume) return
    const { quantityTotalPointsCustomer: balance, valueCouponValueDeadline: coupon } = resume
    const errorMessage = getPointsErrorKey(balance, coupon)
    const pointsData = {
      saldo: formatPoints(balance),
      pontosDisponiveis: formatPoints(resume.quantityTotalPointsBalanceOrder),
      valorDesconto: formatMoney(parseMoney(resume.quantityTotalValuePointsBalanceOrder)),
    }
    const isAgreed = await openDialog('BottomDialogDiscount', { isPoints: true, isRemove: usesPoints, errorMessage, pointsData })
    if (isAgreed && !errorMessage) await this.setPoints()
  })

  /** Uses the customer's points for this order, or stops using them. */
  setPoints = () => {
    const { checkoutController: checkout } = scope
    const willUsePoints = !checkout.usesPoints
    return this.#changeDiscountAndShowNotice({
      send: () => setPointsPayment(checkout, willUsePoints),
      isApplied: () => checkout.usesPoints === willUsePoints,
      successText: `Pontos ${willUsePoints ? 'aplicados' : 'removidos'} com sucesso`,
      isNoticeRed: !willUsePoints,
    })
  }

  async #changeDiscountAndShowNotice(change: DiscountChange) {
    const { successText, isNoticeRed = false } = change
    const outcome = await scope.checkoutController.runWithFlag('loading', () => this.#sendDiscountChange(change))
    const isOtherChangeRunning = !outcome // `runWithFlag` then did nothing
    if (isOtherChangeRunning) return
    // If it is too late for the express delivery, this opens a dialog that leads back to the delivery step.
    if (checkCurrentDate()) return
    if (outcome.isDone) OurSnackbar.snackBarOf(isNoticeRed, successText)
    else showError(outcome.errorText)
  }

  async #sendDiscountChange({ send, isApplied }: DiscountChange) {
    const reply = await send().catch(() => undefined) // if the service refuses the change, the reply says why
    const isAnswerMissing = reply === undefined
    // Don't send the change again: the totals show whether it was made.
    if (isAnswerMissing) await this.#loadTotals()
    if (isApplied()) return { isDone: true, errorText: '' }
    return { isDone: false, errorText: reply || (await getNoReplyMessage()) }
  }
}

interface DiscountChange {
  /** Returns the service's reply. If the service refuses the change, the reply says why. */
  send: () => Promise<string>
  /** Returns true if the totals already include the change that `send` asks for. */
  isApplied: () => boolean
  successText: string
  /** True if the points were removed: that notice is red, although nothing has failed. */
  isNoticeRed?: boolean
}

function askToAcceptOrdinaryDelivery({ optionValue: shipping, deliveries }: DeliveryOptionsResumeOrderModel) {
  const days = deliveries[0]?.workingDays ?? 0
  return openDialog('WarningChangeShippingMethod', { shipping, days })
}

function findOrdinaryOrAlternativeOption(options: DeliveryOptionsResumeOrderModel[]) {
  const withoutExpress = options.filter(({ optionZuno: isExpress }) => !isExpress)
  const ordinaryOption = withoutExpress.find(option => !option.isAlternativeOption)
  return ordinaryOption ?? withoutExpress.at(-1) // without an ordinary option, only the alternative one is left
}

function getPointsErrorKey(balance: number, couponValue: number) {
  // The dialog `BottomDialogDiscount` has a text for each of these keys.
  if (balance < minimumPoints) return 'Kudora insuficientes'
  if (couponValue > 0) return 'Kudora usados' // points can't be combined with a coupon
}
