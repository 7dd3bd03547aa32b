import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { Failure } from '#/core/models/Result'
import { OurSnackbar } from '#/core/OurSnackbar'
import { toFailure } from '#/core/repository/http'
import { formatMoney, formatPoints, parseMoney } from '#/core/utils/money'
import { open } from '#/routes/dialogs'
import { push, stack } from '#/routes/stack'
import { updateCards } from '#/user/controllers/customerLoaders'
import { checkCurrentDate } from '../expressCutOff'
import { goBackToStep } from '../goBackToStep'
import { findStepToRedo } from '../operations/deliveryChoice'
import { removeCoupon, setPointsPayment } from '../operations/discounts'
import { removePayment } from '../operations/removePayment'
import { loadChosenOrder } from '../operations/resume'
import { getNoReplyMessage } from './getNoReplyMessage'
import { isCoveredByVoucher, openReview, setPaymentAndOpenReview } from './setPaymentAndOpenReview'

/** Fewer are not taken. */
const minimumPoints = 100

/** The payment step: the ways to pay, and what is taken off before. */
export class OrderPaymentController extends ChangeNotifier {
  isLoading = false
  #loading: Promise<void> | undefined
  /** The amounts may be older than what the service has. */
  failure?: Failure
  /** A billet has turned the express delivery into the ordinary one. */
  #hasLostExpress = false

  constructor() {
    super()
    // saved or removed on another phone
    void updateCards()
  }

  /** The customer is back from another page. Who has bought something there knows of it, and only chooses its delivery. */
  onReturn = () => {
    const { checkoutController: checkout } = scope
    const step = findStepToRedo(checkout)
    if (!step) return this.load()
    if (step === 'cart' && checkout.deliveryChoice?.checkoutId === checkout.checkoutId)
      return void goBackToStep('delivery', 'Seu carrinho mudou. Confira a entrega antes de pagar.')
    void goBackToStep(step)
  }

  /** Also after a change that nobody answered. */
  load = () =>
    this.runWithFlag('isLoading', () => {
      this.#loading = this.#loadTotals()
      return this.#loading
    })

  /** A tap waits for the totals. After a billet they are loaded first, which brings the express delivery back. */
  #afterLoading<Choice extends unknown[]>(work: (...choice: Choice) => unknown) {
    return async (...choice: Choice) => {
      if (this.#hasLostExpress) void this.load()
      if (!this.isLoading) return void (await work(...choice))
      const { checkoutController: checkout } = scope
      const page = stack.top?.id
      if (checkout.loading) return
      await checkout.runWithFlag('loading', async () => this.#loading)
      if (!this.failure && stack.top?.id === page) await work(...choice)
    }
  }

  #loadTotals = async () => {
    const { checkoutController: checkout } = scope
    // only this question takes off the billet that has turned the express delivery into the ordinary one
    const screen = this.#hasLostExpress ? 'opcoes-pagamento' : 'resumeOrder'
    this.failure = await loadChosenOrder(checkout, checkout.deliveryChoice, screen).then(() => undefined, toFailure)
    if (!this.failure) this.#hasLostExpress = false
    checkout.notifyListeners()
  }

  /** Nothing is left to be paid: no other way of payment is needed. */
  get isCoveredByVoucher() {
    return isCoveredByVoucher(scope.checkoutController)
  }

  payByPix = this.#afterLoading(() => setPaymentAndOpenReview('PX'))

  /** In cash the discount pays for everything, in instalments a rest is left: that goes on a card. */
  get isCardRequired() {
    const { totalValue, totalValueDeadline } = scope.checkoutController
    return totalValue <= 0 && totalValueDeadline > 0
  }

  /** A billet is paid too late for the express delivery: the customer agrees to the ordinary one first. */
  payByBillet = this.#afterLoading(async () => {
    const { resumeOrderModel: resume } = scope.checkoutController
    const others = resume?.deliveryOptions.filter(option => !option.optionZuno)
    const normal = others?.find(option => !option.isAlternativeOption) ?? others?.at(-1)
    if (resume?.isZunoDelivery && normal) {
      const shipping = normal.optionValue
      if (!(await open('WarningChangeShippingMethod', { shipping, days: normal.deliveries[0]?.workingDays ?? 0 }))) return
      this.#hasLostExpress = true
    }
    await setPaymentAndOpenReview('B')
    // refused: the customer is still here
    if (this.#hasLostExpress && stack.top?.name === 'Paymentpage') await this.load()
  })

  /** The discount in use has paid for everything. */
  continueWithVoucher = this.#afterLoading(async () => {
    if (checkCurrentDate()) return
    const { checkoutController: checkout } = scope
    const step = findStepToRedo(checkout)
    if (step) return void goBackToStep(step)
    const page = stack.top?.id
    await checkout.runWithFlag('loading', async () => {
      // A payment from before the voucher would be charged as well. It may be there though its answer was lost.
      const isRemoved = await removePayment(checkout)
      if (stack.top?.id !== page || !this.isCoveredByVoucher) return
      if (!isRemoved && checkout.paymentToRemove === 'sent') {
        // The next tap goes on in any case, because a service may also fail if there is nothing to remove.
        checkout.paymentToRemove = 'possible'
        return OurSnackbar.snackBarOf(true, 'Falha ao gravar pagamento, tente novamente')
      }
      checkout.payment = { type: 'CP', cards: [] }
      checkout.isPaymentValid = true
      openReview()
    })
  })

  payByNewCard = this.#afterLoading(() => void push('NewCardPage'))

  payBySavedCard = this.#afterLoading(
    (card: CreditCartModel) => void push('SelectInstallmentsPage', { card: CreditCartModel.of({ ...card, cvvCard: '' }) }),
  )

  /** Leads to the coupons and vouchers, or takes off the one in use. */
  changeCoupon = this.#afterLoading(async () => {
    const { resumeOrderModel, hasVoucherOrCoupon } = scope.checkoutController
    if (!resumeOrderModel || resumeOrderModel.isUsesPoints) {
      await open('BottomDialogDiscount', { isPoints: false, errorMessage: 'Cupons usados' })
      return
    }
    if (!hasVoucherOrCoupon) return void push('CouponPage')
    if (await open('BottomDialogDiscount', { isPoints: false, isRemove: true })) await this.removeCoupon()
  })

  removeCoupon = async () => {
    const { checkoutController: checkout } = scope
    const name = checkout.isVoucher ? 'Vale' : 'Cupom'
    const refusal = await this.#changeDiscount(
      () => removeCoupon(checkout),
      () => !checkout.hasVoucherOrCoupon,
    )
    if (refusal !== undefined) OurSnackbar.snackBarOf(!!refusal, refusal || `${name} removido com sucesso`)
  }

  /** Uses the customer's points, or no longer; or says why that can't be. */
  changePoints = this.#afterLoading(async () => {
    const { resumeOrderModel: resume, usesPoints } = scope.checkoutController
    if (!resume) return
    const { quantityTotalPointsCustomer: balance, valueCouponValueDeadline: coupon } = resume
    const errorMessage = balance < minimumPoints ? 'Kudora insuficientes' : coupon > 0 ? 'Kudora usados' : undefined
    const pointsData = {
      saldo: formatPoints(balance),
      pontosDisponiveis: formatPoints(resume.quantityTotalPointsBalanceOrder),
      valorDesconto: formatMoney(parseMoney(resume.quantityTotalValuePointsBalanceOrder)),
    }
    const isAgreed = await open('BottomDialogDiscount', { isPoints: true, isRemove: usesPoints, errorMessage, pointsData })
    if (isAgreed && !errorMessage) await this.setPoints()
  })

  setPoints = async () => {
    const { checkoutController: checkout } = scope
    const use = !checkout.usesPoints
    const refusal = await this.#changeDiscount(
      () => setPointsPayment(checkout, use),
      () => checkout.usesPoints === use,
    )
    if (refusal === undefined) return
    // that they are gone is told in red
    OurSnackbar.snackBarOf(!!refusal || !use, refusal || `Pontos ${use ? 'aplicados' : 'removidos'} com sucesso`)
  }

  /** Gives why a discount stays as it is, an empty text when it changed, and nothing when the customer is told otherwise. */
  async #changeDiscount(change: () => Promise<string>, isDone: () => boolean) {
    const { checkoutController: checkout } = scope
    const refusal = await checkout.runWithFlag('loading', async () => {
      const reply = await change().catch(() => undefined)
      // not asked for again: the totals tell what came of it
      if (reply === undefined) await this.#loadTotals()
      return isDone() ? '' : reply || (await getNoReplyMessage())
    })
    return refusal === undefined || checkCurrentDate() ? undefined : refusal
  }
}
