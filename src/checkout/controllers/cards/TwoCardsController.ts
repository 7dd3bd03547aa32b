import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { learnBrand } from '#/checkout/controllers/operations/payment'
import { withPlan } from '#/checkout/controllers/payment/plans'
import { recordPayment } from '#/checkout/controllers/payment/recordPayment'
import { getInstallmentsFirstCards } from '#/checkout/repository/paymentService'
import { ChangeNotifier, newestOnly } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { OurSnackbar } from '#/core/OurSnackbar'
import { money } from '#/core/utils/money'
import { open } from '#/routes/dialogs'
import { brandFault, TypedCard } from '#/user/controllers/cards/TypedCard'

const unheard = () => undefined

/** Milliseconds after the last digit until the amount counts as typed. */
const pause = 600

/** One order paid with two cards: the customer says how much goes on the first, the service how each can be paid. */
export class TwoCardsController extends ChangeNotifier {
  /** The card that was chosen before this page; none when it was still being typed. */
  readonly savedFirstCard: CreditCartModel | undefined
  readonly firstCard: TypedCard
  readonly secondCard = new TypedCard('segundo')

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
  failedCard: TypedCard['place'] | undefined
  isLoading = false
  /** The customer wanted to go on: what is missing shows. */
  wasSent = false

  /** Of the order, what the first card pays without interest. */
  #share = 0
  #timer: ReturnType<typeof setTimeout> | undefined
  #begin = newestOnly()

  constructor(card: CreditCartModel, firstCardIsSaved: boolean) {
    super()
    this.savedFirstCard = firstCardIsSaved ? card : undefined
    this.firstCard = new TypedCard('primeiro', firstCardIsSaved ? undefined : card)
    this.cvvFirstCard = card.cvvCard
    if (this.savedFirstCard) void learnBrand(this.savedFirstCard).catch(unheard)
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
    void learnBrand(card).catch(unheard)
    this.notifyListeners()
  }

  /** Lets the customer choose again. */
  updateTwoCardSelected = () => {
    this.savedTwoCard = undefined
    this.selectedInstallmentTwoCard = undefined
    this.cvvTwoCard = ''
    this.notifyListeners()
  }

  setCvv = (place: TypedCard['place'], cvv: string) => {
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
  get valueFault() {
    // now with the interest of its plan: the amount was checked without
    if (this.selectedInstallmentFirstCard) return null
    const { firstCardValue: value } = this
    const { totalValueDeadline: total } = scope.checkoutController
    const { valorMinimoPorCartao: least } = Data.genericConfig
    if (value < least) return `Valor abaixo do limite mínimo. Por favor, inserir valores acima de ${money(least)}`
    if (value > total) return 'Valor inserido é maior que o valor total da compra.'
    if (cents(total - value) < least) {
      return `O valor no segundo cartão está abaixo do limite mínimo. Por favor, inserir valores entre ${money(least)} e ${money(total - least)}`
    }
    return null
  }

  /** A new amount has other plans. */
  setFirstCardValue = (value: number) => {
    this.#resetInstallments(value)
    clearTimeout(this.#timer)
    this.#timer = setTimeout(this.validateModal, pause)
  }

  #resetInstallments(value: number) {
    this.#begin()
    this.firstCardValue = value
    this.installmentsFirstCard = []
    this.selectedInstallmentFirstCard = undefined
    this.#resetSecond()
    this.isLoading = false
    this.notifyListeners()
  }

  #resetSecond() {
    this.failedCard = undefined
    this.installmentsTwoCard = []
    this.selectedInstallmentTwoCard = undefined
  }

  /** Asks first when one card would pay more than the whole order costs in cash. */
  validateModal = async () => {
    const { totalValue } = scope.checkoutController
    const { firstCardValue: value } = this
    if (this.valueFault) return
    const isAboveCash = value >= totalValue
    if (isAboveCash && !(await open('AboveCashTotal', { total: totalValue }))) return this.#resetInstallments(0)
    if (value === this.firstCardValue) await this.#getInstallmentsFirstCard(isAboveCash)
  }

  async #getInstallmentsFirstCard(isAboveCash: boolean) {
    const { totalValueDeadline: total } = scope.checkoutController
    this.#share = this.firstCardValue
    const plans = await this.#ask('primeiro', this.#share, false)
    if (!plans) return
    // paid at once, too little would be left for the second card
    const isSingleOut = isAboveCash || cents(total - this.#share - this.#discount) < Data.genericConfig.valorMinimoPorCartao
    this.installmentsFirstCard = plans.slice(isSingleOut ? 1 : 0)
    this.notifyListeners()
  }

  setInstallmentsFirstCard = async (plan: InstallmentsModel) => {
    this.selectedInstallmentFirstCard = plan
    this.firstCardValue = plan.valorTotal
    this.#resetSecond()
    const rest = cents(scope.checkoutController.totalValueDeadline - this.#share)
    this.installmentsTwoCard = (await this.#ask('segundo', rest, plan.quantidadeParcelas === 1)) ?? this.installmentsTwoCard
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
  async #ask(place: TypedCard['place'], value: number, isPaidAtOnce: boolean) {
    const isNewest = this.#begin()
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
  send = () => {
    this.wasSent = true
    this.notifyListeners()
  }

  continueTwoCard = async () => {
    const { selectedInstallmentFirstCard: firstPlan, selectedInstallmentTwoCard: secondPlan } = this
    if (this.seeSaveCards && !this.savedTwoCard) return OurSnackbar.snackBarOf(true, 'Selecione o segundo cartão.')
    if (!firstPlan || !secondPlan) return OurSnackbar.snackBarOf(true, 'Selecione uma parcela')
    const [firstBrand, secondBrand] = await Promise.all([
      this.savedFirstCard ? ofSaved : this.firstCard.findBrand(),
      this.savedTwoCard ? ofSaved : this.secondCard.findBrand(),
    ])
    if (this.isDisposed) return
    if (!firstBrand || !secondBrand) return OurSnackbar.snackBarOf(true, await brandFault())
    if (!firstBrand.code || !secondBrand.code) return OurSnackbar.snackBarOf(true, this.#refusal)

    const firstCard = this.savedFirstCard ? withCode(this.savedFirstCard, this.cvvFirstCard) : this.firstCard.toCard(firstBrand)
    const secondCard = this.savedTwoCard ? withCode(this.savedTwoCard, this.cvvTwoCard) : this.secondCard.toCard(secondBrand)
    const { checkoutController: checkout } = scope
    const total = checkout.totalValueDeadline
    const isPaid = await recordPayment('C', [withPlan(firstCard, firstPlan), withPlan(secondCard, secondPlan)])
    // a refusal may bring other totals
    if (!isPaid && total !== checkout.totalValueDeadline) this.setFirstCardValue(this.#share)
  }

  get #refusal() {
    const which = this.savedFirstCard ? 'segundo' : this.savedTwoCard ? 'primeiro' : 'primeiro e do segundo'
    return `Bandeira do ${which} cartão não autorizada pela Torvale.`
  }
}

/** In place of a saved card's brand: the store has taken it before. */
const ofSaved = { code: 'saved', paymentId: null }

const cents = (amount: number) => Math.round(amount * 100) / 100

/** A finished card travels enciphered, all but its security code. */
const withCode = (card: CreditCartModel, code: string) =>
  CreditCartModel.of({ ...card, cvvCard: code.trim(), encryptOnPayment: true })
