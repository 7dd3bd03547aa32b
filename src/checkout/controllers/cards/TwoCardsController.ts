import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { loadCardBrand } from '#/checkout/controllers/operations/payment'
import { withPlan } from '#/checkout/controllers/payment/plans'
import { setPaymentAndOpenReview } from '#/checkout/controllers/payment/setPaymentAndOpenReview'
import { getInstallmentsFirstCards } from '#/checkout/repository/paymentService'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { formatMoney } from '#/core/utils/money'
import { openDialog } from '#/routes/dialogs'
import { CardFormController, getBrandFailureText } from '#/user/controllers/cards/CardFormController'

const ignoreError = () => undefined

/** Milliseconds after the last typed digit until the instalments for the amount are loaded. */
const typingDelay = 600

type Position = CardFormController['position']

/** Pays an order with two cards. The customer chooses what the first card pays, and the service offers plans for each card. */
export class TwoCardsController extends ChangeNotifier {
  /** The card that the customer chose on an earlier page. Undefined if they type the first card on this page. */
  readonly savedFirstCard: CreditCartModel | undefined
  readonly firstCard: CardFormController
  readonly secondCard = new CardFormController('segundo')

  seeSaveCards = false
  savedTwoCard: CreditCartModel | undefined
  cvvFirstCard: string
  cvvTwoCard = ''

  /** What the first card pays, including interest as soon as a plan is selected. */
  firstCardValue = 0
  installmentsFirstCard: InstallmentsModel[] = []
  installmentsTwoCard: InstallmentsModel[] = []
  selectedInstallmentFirstCard: InstallmentsModel | undefined
  selectedInstallmentTwoCard: InstallmentsModel | undefined
  /** The card whose plans couldn't be loaded. */
  failedCard: Position | undefined
  isLoading = false
  /** True after the customer tried to continue. The page then marks what is missing. */
  showsMissingFields = false

  /** What the first card pays without interest. */
  #firstCardShare = 0
  #typingTimer: ReturnType<typeof setTimeout> | undefined
  #startRequest = createNewestRequestTracker()

  constructor(card: CreditCartModel, firstCardIsSaved: boolean) {
    super()
    this.savedFirstCard = firstCardIsSaved ? card : undefined
    this.firstCard = new CardFormController('primeiro', firstCardIsSaved ? undefined : card)
    this.cvvFirstCard = card.cvvCard
    if (this.savedFirstCard) void loadCardBrand(this.savedFirstCard).catch(ignoreError)
  }

  override dispose() {
    clearTimeout(this.#typingTimer)
    super.dispose()
  }

  /** The customer's saved cards, without the one that is already the first card. */
  get savedCards() {
    const cards = scope.userController.user?.cards ?? []
    return cards.filter(({ cardNumber }) => cardNumber !== this.savedFirstCard?.cardNumber)
  }

  setSeeSaveCards = (seeSaveCards: boolean) => {
    this.seeSaveCards = seeSaveCards
    this.updateTwoCardSelected()
  }

  setTwoCardSelected = (card: CreditCartModel) => {
    this.savedTwoCard = card
    void loadCardBrand(card).catch(ignoreError)
    this.notifyListeners()
  }

  /** Forgets the second card, so that the customer can choose another one. */
  updateTwoCardSelected = () => {
    this.savedTwoCard = undefined
    this.selectedInstallmentTwoCard = undefined
    this.cvvTwoCard = ''
    this.notifyListeners()
  }

  setCvv = (position: Position, cvv: string) => {
    if (position === 'primeiro') this.cvvFirstCard = cvv
    else this.cvvTwoCard = cvv
    this.notifyListeners()
  }

  get secondCardValue() {
    return this.selectedInstallmentTwoCard?.valorTotal ?? 0
  }

  /** The discount for paying at once instead of in instalments. */
  get #cashDiscount() {
    return scope.checkoutController.installments[0]?.valorDescontoParcela ?? 0
  }

  /** Returns what is wrong with the amount for the first card, or null. */
  get firstCardValueError() {
    // With a plan, the value includes interest. It was checked before that was added.
    if (this.selectedInstallmentFirstCard) return null
    const { firstCardValue: value } = this
    const { totalValueDeadline: total } = scope.checkoutController
    const { valorMinimoPorCartao: minimum } = Data.genericConfig
    if (value < minimum) return `Valor abaixo do limite mínimo. Por favor, inserir valores acima de ${formatMoney(minimum)}`
    if (value > total) return 'Valor inserido é maior que o valor total da compra.'
    if (roundToCents(total - value) < minimum) {
      return `O valor no segundo cartão está abaixo do limite mínimo. Por favor, inserir valores entre ${formatMoney(minimum)} e ${formatMoney(total - minimum)}`
    }
    return null
  }

  /** Sets what the first card pays. Loads the plans for this amount when the customer has stopped typing. */
  setFirstCardValueAndLoadPlans = (value: number) => {
    this.#setValueAndClearPlans(value)
    clearTimeout(this.#typingTimer)
    this.#typingTimer = setTimeout(this.validateModal, typingDelay)
  }

  #setValueAndClearPlans(value: number) {
    // Answers for the earlier amount no longer count.
    this.#startRequest()
    this.firstCardValue = value
    this.installmentsFirstCard = []
    this.selectedInstallmentFirstCard = undefined
    this.#resetSecondCardPlans()
    this.isLoading = false
    this.notifyListeners()
  }

  #resetSecondCardPlans() {
    this.failedCard = undefined
    this.installmentsTwoCard = []
    this.selectedInstallmentTwoCard = undefined
  }

  /** Loads the plans for the first card. Asks first if this card alone would pay as much as the whole order costs in cash. */
  validateModal = async () => {
    const { totalValue } = scope.checkoutController
    const { firstCardValue: value } = this
    if (this.firstCardValueError) return
    const isAboveCash = value >= totalValue
    if (isAboveCash && !(await openDialog('AboveCashTotal', { total: totalValue }))) return this.#setValueAndClearPlans(0)
    // The customer may have changed the amount while the dialog was open.
    if (value === this.firstCardValue) await this.#loadFirstCardPlans(isAboveCash)
  }

  async #loadFirstCardPlans(isAboveCash: boolean) {
    const { totalValueDeadline: total } = scope.checkoutController
    this.#firstCardShare = this.firstCardValue
    const plans = await this.#fetchPlans('primeiro', { value: this.#firstCardShare, hasCashDiscount: false })
    if (!plans) return
    // If the first card paid at once, the cash discount could leave too little for the second card.
    const restInCash = roundToCents(total - this.#firstCardShare - this.#cashDiscount)
    const canPayAtOnce = !isAboveCash && restInCash >= Data.genericConfig.valorMinimoPorCartao
    this.installmentsFirstCard = canPayAtOnce ? plans : plans.slice(1)
    this.notifyListeners()
  }

  setInstallmentsFirstCard = async (plan: InstallmentsModel) => {
    this.selectedInstallmentFirstCard = plan
    this.firstCardValue = plan.valorTotal
    this.#resetSecondCardPlans()
    const value = roundToCents(scope.checkoutController.totalValueDeadline - this.#firstCardShare)
    const plans = await this.#fetchPlans('segundo', { value, hasCashDiscount: plan.quantidadeParcelas === 1 })
    if (plans) this.installmentsTwoCard = plans
    this.notifyListeners()
  }

  setInstallmentsTwoCard = (plan: InstallmentsModel) => {
    this.selectedInstallmentTwoCard = plan
    this.notifyListeners()
  }

  /** Loads the plans again that couldn't be loaded. */
  reloadPlans = async () => {
    const { selectedInstallmentFirstCard: plan } = this
    await (plan ? this.setInstallmentsFirstCard(plan) : this.validateModal())
  }

  /** Returns the plans in which a card can pay this value, or undefined after a failure or if a newer request has started. */
  async #fetchPlans(position: Position, { value, hasCashDiscount }: { value: number; hasCashDiscount: boolean }) {
    const isNewest = this.#startRequest()
    this.failedCard = undefined
    this.isLoading = true
    this.notifyListeners()
    const plans = await getInstallmentsFirstCards(this.#cashDiscount, hasCashDiscount, value).catch(() => [])
    if (!isNewest()) return
    this.isLoading = false
    if (plans.length) return plans
    this.failedCard = position
    this.notifyListeners()
  }

  showMissingFields = () => {
    this.showsMissingFields = true
    this.notifyListeners()
  }

  continueTwoCard = async () => {
    const { selectedInstallmentFirstCard: firstPlan, selectedInstallmentTwoCard: secondPlan } = this
    if (this.seeSaveCards && !this.savedTwoCard) return OurSnackbar.snackBarOf(true, 'Selecione o segundo cartão.')
    if (!firstPlan || !secondPlan) return OurSnackbar.snackBarOf(true, 'Selecione uma parcela')
    const [firstBrand, secondBrand] = await Promise.all([
      this.savedFirstCard ? savedCardBrand : this.firstCard.findBrand(),
      this.savedTwoCard ? savedCardBrand : this.secondCard.findBrand(),
    ])
    if (this.isDisposed) return
    if (!firstBrand || !secondBrand) return OurSnackbar.snackBarOf(true, await getBrandFailureText())
    if (!firstBrand.code || !secondBrand.code) return OurSnackbar.snackBarOf(true, this.#brandRefusedText)

    const firstCard = this.savedFirstCard
      ? toPaymentCard(this.savedFirstCard, this.cvvFirstCard)
      : this.firstCard.toCard(firstBrand)
    const secondCard = this.savedTwoCard ? toPaymentCard(this.savedTwoCard, this.cvvTwoCard) : this.secondCard.toCard(secondBrand)
    const { checkoutController: checkout } = scope
    const total = checkout.totalValueDeadline
    const isSaved = await setPaymentAndOpenReview('C', [withPlan(firstCard, firstPlan), withPlan(secondCard, secondPlan)])
    // If the order now costs something else, both cards need new plans.
    if (!isSaved && total !== checkout.totalValueDeadline) this.setFirstCardValueAndLoadPlans(this.#firstCardShare)
  }

  /** Names the cards that the customer has typed: only their brands can be refused. */
  get #brandRefusedText() {
    const positions = [!this.savedFirstCard && 'primeiro', !this.savedTwoCard && 'segundo'].filter(Boolean)
    return `Bandeira do ${positions.join(' e do ')} cartão não autorizada pela Torvale.`
  }
}

/** Stands for the brand of a saved card. It isn't checked, because the shop has accepted the card before. */
const savedCardBrand = { code: 'saved', paymentId: null }

const roundToCents = (amount: number) => Math.round(amount * 100) / 100

/** Returns a copy of the card for the payment's request, which encrypts all its data except the security code. */
const toPaymentCard = (card: CreditCartModel, code: string) =>
  CreditCartModel.create({ ...card, cvvCard: code.trim(), encryptOnPayment: true })
