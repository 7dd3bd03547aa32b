import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { loadCardBrand } from '#/checkout/controllers/operations/payment'
import { withPlan } from '#/checkout/controllers/payment/plans'
import { setPaymentAndOpenReview } from '#/checkout/controllers/payment/setPaymentAndOpenReview'
import { getInstallmentsFirstCards } from '#/checkout/repository/paymentService'
import { ChangeNotifier, trackNewestRequest } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { formatMoney } from '#/core/utils/money'
import { open } from '#/routes/dialogs'
import { CardFormController, getBrandFailureText } from '#/user/controllers/cards/CardFormController'

const ignoreError = () => undefined

/** Milliseconds after the last digit until the amount counts as typed. */
const typingDelay = 600

/** One order paid with two cards: the customer says how much goes on the first, the service how each can be paid. */
export class TwoCardsController extends ChangeNotifier {
  /** The card that was chosen before this page; none when it was still being typed. */
  readonly savedFirstCard: CreditCartModel | undefined
  readonly firstCard: CardFormController
  readonly secondCard = new CardFormController('segundo')

  seeSaveCards = false
  savedTwoCard: CreditCartModel | undefined
  cvvFirstCard: string
  cvvTwoCard = ''

  /** What the first card pays; with interest once a plan is chosen. */
  firstCardValue = 0
  installmentsFirstCard: InstallmentsModel[] = []
  installmentsTwoCard: InstallmentsModel[] = []
  selectedInstallmentFirstCard: InstallmentsModel | undefined
  selectedInstallmentTwoCard: InstallmentsModel | undefined
  /** The card whose plans can't be had. */
  failedCard: CardFormController['position'] | undefined
  isLoading = false
  /** The customer wanted to go on: what is missing shows. */
  showsMissingFields = false

  /** Of the order, what the first card pays without interest. */
  #firstCardShare = 0
  #timer: ReturnType<typeof setTimeout> | undefined
  #startRequest = trackNewestRequest()

  constructor(card: CreditCartModel, firstCardIsSaved: boolean) {
    super()
    this.savedFirstCard = firstCardIsSaved ? card : undefined
    this.firstCard = new CardFormController('primeiro', firstCardIsSaved ? undefined : card)
    this.cvvFirstCard = card.cvvCard
    if (this.savedFirstCard) void loadCardBrand(this.savedFirstCard).catch(ignoreError)
  }

  override dispose() {
    clearTimeout(this.#timer)
    super.dispose()
  }

  // The second card

  /** All but the first one. */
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

  /** Lets the customer choose again. */
  updateTwoCardSelected = () => {
    this.savedTwoCard = undefined
    this.selectedInstallmentTwoCard = undefined
    this.cvvTwoCard = ''
    this.notifyListeners()
  }

  setCvv = (place: CardFormController['position'], cvv: string) => {
    if (place === 'primeiro') this.cvvFirstCard = cvv
    else this.cvvTwoCard = cvv
    this.notifyListeners()
  }

  // What each pays

  get secondCardValue() {
    return this.selectedInstallmentTwoCard?.valorTotal ?? 0
  }

  get #discount() {
    return scope.checkoutController.installments[0]?.valorDescontoParcela ?? 0
  }

  /** What is wrong with the amount on the first card, if anything. */
  get valueError() {
    // now with the interest of its plan: the amount was checked without
    if (this.selectedInstallmentFirstCard) return null
    const { firstCardValue: value } = this
    const { totalValueDeadline: total } = scope.checkoutController
    const { valorMinimoPorCartao: least } = Data.genericConfig
    if (value < least) return `Valor abaixo do limite mínimo. Por favor, inserir valores acima de ${formatMoney(least)}`
    if (value > total) return 'Valor inserido é maior que o valor total da compra.'
    if (roundToCents(total - value) < least) {
      return `O valor no segundo cartão está abaixo do limite mínimo. Por favor, inserir valores entre ${formatMoney(least)} e ${formatMoney(total - least)}`
    }
    return null
  }

  /** A new amount has other plans. */
  setFirstCardValue = (value: number) => {
    this.#resetInstallments(value)
    clearTimeout(this.#timer)
    this.#timer = setTimeout(this.validateModal, typingDelay)
  }

  #resetInstallments(value: number) {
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

  /** Asks first when one card would pay more than the whole order costs in cash. */
  validateModal = async () => {
    const { totalValue } = scope.checkoutController
    const { firstCardValue: value } = this
    if (this.valueError) return
    const isAboveCash = value >= totalValue
    if (isAboveCash && !(await open('AboveCashTotal', { total: totalValue }))) return this.#resetInstallments(0)
    if (value === this.firstCardValue) await this.#getInstallmentsFirstCard(isAboveCash)
  }

  async #getInstallmentsFirstCard(isAboveCash: boolean) {
    const { totalValueDeadline: total } = scope.checkoutController
    this.#firstCardShare = this.firstCardValue
    const plans = await this.#loadPlans('primeiro', this.#firstCardShare, false)
    if (!plans) return
    // paid at once, too little would be left for the second card
    const isSingleOut =
      isAboveCash || roundToCents(total - this.#firstCardShare - this.#discount) < Data.genericConfig.valorMinimoPorCartao
    this.installmentsFirstCard = plans.slice(isSingleOut ? 1 : 0)
    this.notifyListeners()
  }

  setInstallmentsFirstCard = async (plan: InstallmentsModel) => {
    this.selectedInstallmentFirstCard = plan
    this.firstCardValue = plan.valorTotal
    this.#resetSecondCardPlans()
    const rest = roundToCents(scope.checkoutController.totalValueDeadline - this.#firstCardShare)
    this.installmentsTwoCard = (await this.#loadPlans('segundo', rest, plan.quantidadeParcelas === 1)) ?? this.installmentsTwoCard
    this.notifyListeners()
  }

  setInstallmentsTwoCard = (plan: InstallmentsModel) => {
    this.selectedInstallmentTwoCard = plan
    this.notifyListeners()
  }

  /** After plans that could not be had. */
  retry = async () => {
    const { selectedInstallmentFirstCard: plan } = this
    await (plan ? this.setInstallmentsFirstCard(plan) : this.validateModal())
  }

  /** The plans for a part of the order; none when nobody tells, or when the customer has gone on meanwhile. */
  async #loadPlans(place: CardFormController['position'], value: number, isPaidAtOnce: boolean) {
    const isNewest = this.#startRequest()
    this.failedCard = undefined
    this.isLoading = true
    this.notifyListeners()
    const plans = await getInstallmentsFirstCards(this.#discount, isPaidAtOnce, value).catch(() => [])
    if (!isNewest()) return
    this.isLoading = false
    if (plans.length) return plans
    this.failedCard = place
    this.notifyListeners()
  }

  // The payment

  /** What is still missing shows, before the form itself is looked at. */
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
    if (!firstBrand.code || !secondBrand.code) return OurSnackbar.snackBarOf(true, this.#refusalMessage)

    const firstCard = this.savedFirstCard
      ? withSecurityCode(this.savedFirstCard, this.cvvFirstCard)
      : this.firstCard.toCard(firstBrand)
    const secondCard = this.savedTwoCard
      ? withSecurityCode(this.savedTwoCard, this.cvvTwoCard)
      : this.secondCard.toCard(secondBrand)
    const { checkoutController: checkout } = scope
    const total = checkout.totalValueDeadline
    const isPaid = await setPaymentAndOpenReview('C', [withPlan(firstCard, firstPlan), withPlan(secondCard, secondPlan)])
    // a refusal may bring other totals
    if (!isPaid && total !== checkout.totalValueDeadline) this.setFirstCardValue(this.#firstCardShare)
  }

  get #refusalMessage() {
    const which = this.savedFirstCard ? 'segundo' : this.savedTwoCard ? 'primeiro' : 'primeiro e do segundo'
    return `Bandeira do ${which} cartão não autorizada pela Torvale.`
  }
}

/** In place of a saved card's brand: the store has taken it before. */
const savedCardBrand = { code: 'saved', paymentId: null }

const roundToCents = (amount: number) => Math.round(amount * 100) / 100

/** A finished card travels enciphered, all but its security code. */
const withSecurityCode = (card: CreditCartModel, code: string) =>
  CreditCartModel.of({ ...card, cvvCard: code.trim(), encryptOnPayment: true })
