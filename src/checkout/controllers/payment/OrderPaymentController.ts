import { scope } from '#/appConfig/scope'
import type { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import type { Payment } from '#/checkout/models/Payment'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { Failure } from '#/core/models/Result'
import { showError, showInfo } from '#/core/OurSnackbar'
import { diagnoseError } from '#/core/repository/http'
import { formatMoney, formatPoints, parseMoney, roundToCents } from '#/core/utils/money'
import { openDialog } from '#/routes/dialogs'
import { push, stack } from '#/routes/stack'
import { updateCards } from '#/user/controllers/customerLoaders'
import { checkCurrentDate as showDialogIfTooLateForExpress } from '../expressCutOff'
import { goBackToStep } from '../goBackToStep'
import { findStepToRedo } from '../operations/deliveryChoice'
import { takeDateChange } from '../operations/deliveryDates'
import { removeCoupon as sendCouponRemoval, setPointsPayment } from '../operations/discounts'
import { removePayment } from '../operations/removePayment'
import { loadTotalsForDelivery } from '../operations/resume'
import { getNoReplyMessage } from './getNoReplyMessage'
import { isCoveredByVoucher, openReviewOrInvoiceForm, setPaymentAndOpenReview } from './setPaymentAndOpenReview'

const minimumPoints = 100
/** Pass this screen's name to `loadTotalsForDelivery` to remove the payment that the service has saved for the cart. */
const screenThatRemovesPayment = 'opcoes-pagamento'

/** The payment step: how the customer pays, and which discounts they use. */
export class OrderPaymentController extends ChangeNotifier {
  isLoading = false
  /** The latest load of the totals. A tap on a payment method waits for it. */
  #pendingLoad: Promise<void> | undefined
  /** Why the latest load of the totals has failed. The page may then still show older totals. */
  failure?: Failure
  /** True after the customer has given up the express delivery, which can't be paid by billet. False once it is restored. */
  #hasLostExpress = false

  constructor() {
    super()
    void updateCards() // the customer may have added or removed cards on another phone
  }

  /** Runs when the customer comes back from another page. If the cart or the address has changed, opens the step to redo. */
  reloadOrGoBackToChangedStep = () => {
    const { checkoutController: checkout } = scope
    const changedStep = findStepToRedo(checkout)
    if (!changedStep) return this.load()
    const isSameCart = checkout.deliveryChoice?.checkoutId === checkout.checkoutId
    const haveProductsChanged = changedStep === 'cart' && isSameCart // otherwise it may be another cart
    // Changed products may change the delivery, so the customer has to check it. They needn't go back as far as the cart.
    if (haveProductsChanged) void goBackToStep('delivery', 'Seu carrinho mudou. Confira a entrega antes de pagar.')
    else void goBackToStep(changedStep)
  }

  load = () =>
    this.runWithFlag('isLoading', () => {
      this.#pendingLoad = this.#loadTotals() // taps wait for this
      return this.#pendingLoad
    })

  /** Returns a handler for a tap that runs `work` as soon as the totals are loaded. */
  #createTapHandler<Args extends unknown[]>(work: (...args: Args) => unknown) {
    return async (...args: Args) => {
      // Restore the express delivery. The service offers none while a payment by billet is saved. `load` removes that payment.
      if (this.#hasLostExpress) void this.load() // the next lines wait for it
      const canContinue = !this.isLoading || (await this.#canContinueAfterLoading())
      if (canContinue) await work(...args)
    }
  }

  /** Returns false if the totals can't be loaded, if the customer leaves the page, or if an earlier tap isn't finished yet. */
  async #canContinueAfterLoading() {
    const { checkoutController: checkout } = scope
    const isEarlierTapRunning = checkout.loading // true while a tap waits for the totals or saves something
    if (isEarlierTapRunning) return false
    const page = stack.top?.id
    await checkout.runWithFlag('loading', async () => this.#pendingLoad)
    const isPageOnTop = stack.top?.id === page
    return isPageOnTop && !this.failure
  }

  #loadTotals = async () => {
    const { checkoutController: checkout } = scope
    // To restore the express delivery, remove the saved payment by billet. The service doesn't allow both together.
    const mustRemoveBillet = this.#hasLostExpress
    const screen = mustRemoveBillet ? screenThatRemovesPayment : 'resumeOrder'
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

  payByPix = this.#createTapHandler(() => setPaymentAndOpenReview('PX'))

  get isCardRequired() {
    const { totalValue: cashPrice, totalValueDeadline: priceInInstalments } = scope.checkoutController
    // The price in instalments, which cards pay, is higher than the cash price. So a discount may leave nothing to pay by PIX or
    // billet, but still something by card.
    return roundToCents(cashPrice) <= 0 && roundToCents(priceInInstalments) > 0
  }

  /** Pays by billet, a payment slip. That is too slow for the express delivery, so the customer must accept the ordinary one. */
  payByBillet = this.#createTapHandler(async () => {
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
  continueWithVoucher = this.#createTapHandler(async () => {
    const isTooLateForExpress = showDialogIfTooLateForExpress()
    if (isTooLateForExpress) return // the dialog leads back to the delivery step
    const { checkoutController: checkout } = scope
    const step = findStepToRedo(checkout) ?? (takeDateChange() ? 'delivery' : undefined)
    if (step) void goBackToStep(step)
    else await checkout.runWithFlag('loading', () => this.#setVoucherPaymentAndOpenReview())
  })

  async #setVoucherPaymentAndOpenReview() {
    const { checkoutController: checkout } = scope
    const page = stack.top?.id
    const isRemoved = await removePayment(checkout) // a payment that was saved before the voucher would also be charged
    const isPageOnTop = stack.top?.id === page
    if (!isPageOnTop || !this.isCoveredByVoucher) return
    // The service may also fail if it has no payment to remove. So ignore the failure if this purchase has sent no payment.
    // Otherwise ask the customer to try again. If the second try fails too, let them continue.
    const mustTryAgain = !isRemoved && checkout.paymentAtService === 'sent'
    if (mustTryAgain) {
      checkout.paymentAtService = 'possible' // lets the next tap continue, even if the removal fails again
      return showError('Falha ao gravar pagamento, tente novamente')
    }
    const paymentByVoucher: Payment = { type: 'CP', cards: [] }
    checkout.payment = paymentByVoucher
    checkout.isPaymentValid = true
    openReviewOrInvoiceForm()
  }

  payByNewCard = this.#createTapHandler(() => void push('NewCardPage'))

  payBySavedCard = this.#createTapHandler((card: CreditCartModel) => {
    const cardWithoutCode = CreditCartModel.create({ ...card, cvvCard: '' })
    void push('SelectInstallmentsPage', { card: cardWithoutCode })
  })

  /** Opens the page of coupons and vouchers, or offers to remove the one in use. */
  addOrRemoveCoupon = this.#createTapHandler(async () => {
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
  confirmAndSwitchPoints = this.#createTapHandler(async () => {
    const { resumeOrderModel: resume, usesPoints } = scope.checkoutController
    if (!resume) return
    const { quantityTotalPointsCustomer: balance, valueCouponValueDeadline: coupon } = resume
    // Points in use can always be removed, because the customer can't use a coupon before that.
    const errorMessage = usesPoints ? undefined : getPointsErrorKey(balance, coupon)
    const pointsData = {
      saldo: formatPoints(balance),
      pontosDisponiveis: formatPoints(resume.quantityTotalPointsBalanceOrder),
      valorDesconto: formatMoney(parseMoney(resume.quantityTotalValuePointsBalanceOrder)),
    }
    const isAgreed = await openDialog('BottomDialogDiscount', { isPoints: true, isRemove: usesPoints, errorMessage, pointsData })
    if (isAgreed && !errorMessage) await this.setPoints(!usesPoints)
  })

  /** Uses the customer's points for this order, or stops using them. */
  setPoints = (willUsePoints = !scope.checkoutController.usesPoints) => {
    const { checkoutController: checkout } = scope
    return this.#changeDiscountAndShowNotice({
      send: () => setPointsPayment(checkout, willUsePoints),
      isApplied: () => checkout.usesPoints === willUsePoints,
      successText: `Pontos ${willUsePoints ? 'aplicados' : 'removidos'} com sucesso`,
      showSuccess: willUsePoints ? showInfo : showError, // red if the points are removed, although nothing has failed
    })
  }

  async #changeDiscountAndShowNotice(change: DiscountChange) {
    const { successText, showSuccess = showInfo } = change
    const outcome = await scope.checkoutController.runWithFlag('loading', () => this.#sendDiscountChange(change))
    const isOtherChangeRunning = !outcome // `runWithFlag` then did nothing
    if (isOtherChangeRunning) return
    const isTooLateForExpress = showDialogIfTooLateForExpress()
    if (isTooLateForExpress) return // the dialog leads back to the delivery step
    if (outcome.isDone) showSuccess(successText)
    else showError(outcome.errorText)
  }

  async #sendDiscountChange({ send, isApplied }: DiscountChange) {
    let reply = ''
    try {
      reply = await send()
    } catch {
      await this.#loadTotals() // without a reply, the totals show whether the change was made
    }
    if (isApplied()) return { isDone: true, errorText: '' } // the totals tell this, whatever the reply says
    return { isDone: false, errorText: reply || (await getNoReplyMessage()) } // the reply says why the service refuses the change
  }
}

interface DiscountChange {
  /** Returns the service's reply: a confirmation, or the reason why the service refuses the change. */
  send: () => Promise<string>
  /** Returns true if the checkout shows the change. It then counts as done, whatever `send` has returned. */
  isApplied: () => boolean
  successText: string
  showSuccess?: (text: string) => void
}

function askToAcceptOrdinaryDelivery({ optionValue: shippingPrice, deliveries }: DeliveryOptionsResumeOrderModel) {
  const days = deliveries[0]?.workingDays ?? 0 // the dialog mentions only the first delivery
  return openDialog('WarningChangeShippingMethod', { shipping: shippingPrice, days })
}

function findOrdinaryOrAlternativeOption(options: DeliveryOptionsResumeOrderModel[]) {
  const withoutExpress = options.filter(({ optionZuno: isExpress }) => !isExpress)
  const ordinaryOption = withoutExpress.find(option => !option.isAlternativeOption)
  return ordinaryOption ?? withoutExpress.at(-1) // without an ordinary option, only alternative ones are left
}

function getPointsErrorKey(balance: number, couponValue: number) {
  // The dialog `BottomDialogDiscount` has a text for each of these keys.
  if (balance < minimumPoints) return 'Kudora insuficientes'
  if (couponValue > 0) return 'Kudora usados' // points can't be combined with a coupon
}
