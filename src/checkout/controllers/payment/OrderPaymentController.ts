import { scope } from '#/appConfig/scope'
import type { DeliveryOptionsResumeOrderModel } from '#/checkout/models/DeliveryOptionsResumeOrderModel'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { Failure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { diagnoseError } from '#/core/repository/http'
import { formatMoney, formatPoints, parseMoney } from '#/core/utils/money'
import { openDialog } from '#/routes/dialogs'
import { push, stack } from '#/routes/stack'
import { updateCards } from '#/user/controllers/customerLoaders'
import { checkCurrentDate } from '../expressCutOff'
import { goBackToStep } from '../goBackToStep'
import { findStepToRedo } from '../operations/deliveryChoice'
import { removeCoupon, setPointsPayment } from '../operations/discounts'
import { removePayment } from '../operations/removePayment'
import { loadTotalsForDelivery } from '../operations/resume'
import { getNoReplyMessage } from './getNoReplyMessage'
import { isCoveredByVoucher, openReviewOrInvoiceForm, setPaymentAndOpenReview } from './setPaymentAndOpenReview'

const minimumPoints = 100

/** The payment step: how the customer pays, and which discounts they use. */
export class OrderPaymentController extends ChangeNotifier {
  isLoading = false
  #pendingLoad: Promise<void> | undefined
  /** Why the totals couldn't be loaded. Those on the page may be outdated. */
  failure?: Failure
  /** True after the customer has given up the express delivery for a billet, until the service has restored it. */
  #hasLostExpress = false

  constructor() {
    super()
    // The customer may have added or removed cards on another phone.
    void updateCards()
  }

  /** Runs when the customer comes back from another page. If they have changed the cart there, they only check the delivery. */
  onReturn = () => {
    const { checkoutController: checkout } = scope
    const step = findStepToRedo(checkout)
    if (!step) return this.load()
    const isSameCart = checkout.deliveryChoice?.checkoutId === checkout.checkoutId
    if (step === 'cart' && isSameCart)
      return void goBackToStep('delivery', 'Seu carrinho mudou. Confira a entrega antes de pagar.')
    void goBackToStep(step)
  }

  load = () =>
    this.runWithFlag('isLoading', () => {
      this.#pendingLoad = this.#loadTotals()
      return this.#pendingLoad
    })

  /**
   * Returns a handler for a tap that runs `work` as soon as the totals are loaded. If a billet has replaced the express delivery,
   * it loads them first, because that restores the express delivery.
   */
  #delayUntilLoaded<Args extends unknown[]>(work: (...args: Args) => unknown) {
    return async (...args: Args) => {
      if (this.#hasLostExpress) void this.load()
      if (!this.isLoading) return void (await work(...args))
      const { checkoutController: checkout } = scope
      const page = stack.top?.id
      if (checkout.loading) return
      await checkout.runWithFlag('loading', async () => this.#pendingLoad)
      if (!this.failure && stack.top?.id === page) await work(...args)
    }
  }

  #loadTotals = async () => {
    const { checkoutController: checkout } = scope
    // The screen 'opcoes-pagamento' also removes the saved billet, which would otherwise keep the delivery ordinary.
    const screen = this.#hasLostExpress ? 'opcoes-pagamento' : 'resumeOrder'
    this.failure = await loadTotalsForDelivery(checkout, checkout.deliveryChoice, screen).then(() => undefined, diagnoseError)
    if (!this.failure) this.#hasLostExpress = false
    checkout.notifyListeners()
  }

  get isCoveredByVoucher() {
    return isCoveredByVoucher(scope.checkoutController)
  }

  payByPix = this.#delayUntilLoaded(() => setPaymentAndOpenReview('PX'))

  /** True if the discount covers the cash price but not the price in instalments. Only a card can pay the rest. */
  get isCardRequired() {
    const { totalValue, totalValueDeadline } = scope.checkoutController
    return totalValue <= 0 && totalValueDeadline > 0
  }

  /** Pays by billet. That takes too long for the express delivery, so the customer first has to agree to the ordinary one. */
  payByBillet = this.#delayUntilLoaded(async () => {
    const { resumeOrderModel: resume } = scope.checkoutController
    const ordinary = resume && findOrdinaryOption(resume.deliveryOptions)
    if (resume?.isZunoDelivery && ordinary) {
      const { optionValue: shipping, deliveries } = ordinary
      const isAgreed = await openDialog('WarningChangeShippingMethod', { shipping, days: deliveries[0]?.workingDays ?? 0 })
      if (!isAgreed) return
      this.#hasLostExpress = true
    }
    await setPaymentAndOpenReview('B')
    // The payment was refused, so the customer is still here and gets the express delivery back.
    if (this.#hasLostExpress && stack.top?.name === 'Paymentpage') await this.load()
  })

  /** Opens the review without another payment, because a voucher covers the whole order. */
  continueWithVoucher = this.#delayUntilLoaded(async () => {
    if (checkCurrentDate()) return
    const { checkoutController: checkout } = scope
    const step = findStepToRedo(checkout)
    if (step) return void goBackToStep(step)
    const page = stack.top?.id
    await checkout.runWithFlag('loading', async () => {
      // A payment that was saved before the voucher would also be charged. It may exist even if its answer got lost.
      const isRemoved = await removePayment(checkout)
      if (stack.top?.id !== page || !this.isCoveredByVoucher) return
      if (!isRemoved && checkout.paymentToRemove === 'sent') {
        // The next tap continues in any case, because the service may also fail if there is nothing to remove.
        checkout.paymentToRemove = 'possible'
        return OurSnackbar.snackBarOf(true, 'Falha ao gravar pagamento, tente novamente')
      }
      checkout.payment = { type: 'CP', cards: [] }
      checkout.isPaymentValid = true
      openReviewOrInvoiceForm()
    })
  })

  payByNewCard = this.#delayUntilLoaded(() => void push('NewCardPage'))

  payBySavedCard = this.#delayUntilLoaded(
    (card: CreditCartModel) => void push('SelectInstallmentsPage', { card: CreditCartModel.create({ ...card, cvvCard: '' }) }),
  )

  /** Opens the page of coupons and vouchers, or offers to remove the one in use. They can't be combined with points. */
  addOrRemoveCoupon = this.#delayUntilLoaded(async () => {
    const { resumeOrderModel, hasVoucherOrCoupon } = scope.checkoutController
    if (!resumeOrderModel || resumeOrderModel.isUsesPoints) {
      await openDialog('BottomDialogDiscount', { isPoints: false, errorMessage: 'Cupons usados' })
      return
    }
    if (!hasVoucherOrCoupon) return void push('CouponPage')
    if (await openDialog('BottomDialogDiscount', { isPoints: false, isRemove: true })) await this.removeCoupon()
  })

  removeCoupon = async () => {
    const { checkoutController: checkout } = scope
    const name = checkout.isVoucher ? 'Vale' : 'Cupom'
    const refusal = await this.#changeDiscountAndGetRefusal(
      () => removeCoupon(checkout),
      () => !checkout.hasVoucherOrCoupon,
    )
    if (refusal !== undefined) OurSnackbar.snackBarOf(!!refusal, refusal || `${name} removido com sucesso`)
  }

  /** Offers to use the customer's points, or to stop using them. Says why if they can't be used. */
  confirmAndSwitchPoints = this.#delayUntilLoaded(async () => {
    const { resumeOrderModel: resume, usesPoints } = scope.checkoutController
    if (!resume) return
    const { quantityTotalPointsCustomer: balance, valueCouponValueDeadline: coupon } = resume
    const errorMessage = getPointsError(balance, coupon)
    const pointsData = {
      saldo: formatPoints(balance),
      pontosDisponiveis: formatPoints(resume.quantityTotalPointsBalanceOrder),
      valorDesconto: formatMoney(parseMoney(resume.quantityTotalValuePointsBalanceOrder)),
    }
    const isAgreed = await openDialog('BottomDialogDiscount', { isPoints: true, isRemove: usesPoints, errorMessage, pointsData })
    if (isAgreed && !errorMessage) await this.setPoints()
  })

  setPoints = async () => {
    const { checkoutController: checkout } = scope
    const willUsePoints = !checkout.usesPoints
    const refusal = await this.#changeDiscountAndGetRefusal(
      () => setPointsPayment(checkout, willUsePoints),
      () => checkout.usesPoints === willUsePoints,
    )
    if (refusal === undefined) return
    const successText = `Pontos ${willUsePoints ? 'aplicados' : 'removidos'} com sucesso`
    // The notice about removed points is red too.
    OurSnackbar.snackBarOf(!!refusal || !willUsePoints, refusal || successText)
  }

  /**
   * Returns why the discount hasn't changed, or an empty text if it has. Returns undefined if no notice is needed: another change
   * is still running, or a dialog says that the time for the express delivery is over.
   */
  async #changeDiscountAndGetRefusal(change: () => Promise<string>, isDone: () => boolean) {
    const { checkoutController: checkout } = scope
    const refusal = await checkout.runWithFlag('loading', async () => {
      const reply = await change().catch(() => undefined)
      // If the answer got lost, don't send the change again: the totals show whether it was made.
      if (reply === undefined) await this.#loadTotals()
      return isDone() ? '' : reply || (await getNoReplyMessage())
    })
    if (refusal === undefined || checkCurrentDate()) return
    return refusal
  }
}

/** Returns the ordinary delivery, or else any other that isn't the express one. */
function findOrdinaryOption(options: DeliveryOptionsResumeOrderModel[]) {
  const others = options.filter(option => !option.optionZuno)
  return others.find(option => !option.isAlternativeOption) ?? others.at(-1)
}

function getPointsError(balance: number, couponValue: number) {
  if (balance < minimumPoints) return 'Kudora insuficientes'
  if (couponValue > 0) return 'Kudora usados'
}
