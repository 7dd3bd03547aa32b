import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { preloadCardBrand } from '#/checkout/controllers/operations/payment'
import { toCardWithPlan } from '#/checkout/controllers/payment/plans'
import { setPaymentAndOpenReview } from '#/checkout/controllers/payment/setPaymentAndOpenReview'
import { getInstallmentsFirstCards } from '#/checkout/repository/paymentService'
import { ChangeNotifier, createNewestRequestTracker } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import type { InstallmentsModel } from '#/core/models/InstallmentsModel'
import { showError } from '#/core/OurSnackbar'
import { formatMoney, roundToCents } from '#/core/utils/money'
import { openDialog } from '#/routes/dialogs'
import { CardFormController, getBrandFailureText } from '#/user/controllers/cards/CardFormController'

/** Milliseconds after the last typed digit until the instalments for the amount are loaded. */
const typingDelay = 600

type Position = CardFormController['position']

/** One of the two cards as the customer has entered it: a saved card and its security code, or the form for a new card. */
interface EnteredCard {
  savedCard: CreditCartModel | undefined
  cvv: string
  form: CardFormController
}

/** Pays an order with two cards. The customer types the amount for the first card, and chooses an instalment plan for each. */
export class TwoCardsController extends ChangeNotifier {
  /** A saved or a new card from an earlier page. Undefined if the customer types the first card on this page. */
  readonly savedFirstCard: CreditCartModel | undefined
  readonly firstCard: CardFormController
  readonly secondCard = new CardFormController('segundo')

  /** True if the second card is one of the saved cards, false if the customer types a new one. */
  seeSaveCards = false
  /** The saved card that the customer has chosen as the second one. In these names, `TwoCard` means the second card. */
  savedTwoCard: CreditCartModel | undefined
  cvvFirstCard: string
  cvvTwoCard = ''

  /** Includes interest as soon as an instalment plan is selected. */
  firstCardValue = 0
  installmentsFirstCard: InstallmentsModel[] = []
  installmentsTwoCard: InstallmentsModel[] = []
  selectedInstallmentFirstCard: InstallmentsModel | undefined
  selectedInstallmentTwoCard: InstallmentsModel | undefined
  /** The card whose instalment plans couldn't be loaded. */
  failedCard: Position | undefined
  isLoading = false
  /** True after the customer tried to continue. The page then marks what is missing. */
  showsMissingFields = false

  #firstCardValueWithoutInterest = 0
  #typingTimer: ReturnType<typeof setTimeout> | undefined
  #ignoreEarlierAnswers = createNewestRequestTracker()

  constructor(card: CreditCartModel, firstCardIsSaved: boolean) {
    super()
    this.savedFirstCard = firstCardIsSaved ? card : undefined
    this.firstCard = new CardFormController('primeiro', firstCardIsSaved ? undefined : card)
    this.cvvFirstCard = card.cvvCard
    if (this.savedFirstCard) preloadCardBrand(this.savedFirstCard)
  }

  override dispose() {
    clearTimeout(this.#typingTimer)
    super.dispose()
  }

  /** The saved cards that can be the second card: all but the one that is the first card. */
  get savedCards() {
    const cards = scope.userController.user?.cards ?? []
    return cards.filter(({ cardNumber }) => cardNumber !== this.savedFirstCard?.cardNumber)
  }

  /** Sets whether the customer picks the second card from the saved ones, or types a new one. */
  setSeeSaveCards = (seeSaveCards: boolean) => {
    this.seeSaveCards = seeSaveCards
    this.updateTwoCardSelected() // clears the second card that was chosen before
  }

  setTwoCardSelected = (card: CreditCartModel) => {
    this.savedTwoCard = card // `TwoCard` means the second card
    preloadCardBrand(card)
    this.notifyListeners()
  }

  updateTwoCardSelected = () => {
    // Clear the choice of the second card, which these names call `TwoCard`.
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

  get #cashDiscount() {
    const [singleInstalmentPlan] = scope.checkoutController.installments
    return singleInstalmentPlan?.valorDescontoParcela ?? 0
  }

  get firstCardValueError() {
    // An instalment plan adds interest to the value. Don't check the value again, because it was valid without the interest.
    if (this.selectedInstallmentFirstCard) return null
    const { firstCardValue: value } = this
    const { totalValueDeadline: total } = scope.checkoutController
    const { valorMinimoPorCartao: minimum } = Data.genericConfig
    if (value < minimum) return `Valor abaixo do limite mínimo. Por favor, inserir valores acima de ${formatMoney(minimum)}`
    if (value > total) return 'Valor inserido é maior que o valor total da compra.'
    const rest = roundToCents(total - value)
    if (rest < minimum) {
      return `O valor no segundo cartão está abaixo do limite mínimo. Por favor, inserir valores entre ${formatMoney(minimum)} e ${formatMoney(total - minimum)}`
    }
    return null
  }

  setFirstCardValueAndLoadPlans = (value: number) => {
    this.#setFirstCardValueAndClearPlans(value)
    clearTimeout(this.#typingTimer)
    // `validateModal` loads the card's instalment plans. Wait with that until the customer has stopped typing.
    this.#typingTimer = setTimeout(this.validateModal, typingDelay)
  }

  #setFirstCardValueAndClearPlans(value: number) {
    this.#ignoreEarlierAnswers()
    this.firstCardValue = value
    this.installmentsFirstCard = []
    this.selectedInstallmentFirstCard = undefined
    this.#clearSecondCardPlansAndFailure()
    this.isLoading = false
    this.notifyListeners()
  }

  #clearSecondCardPlansAndFailure() {
    this.failedCard = undefined
    this.installmentsTwoCard = []
    this.selectedInstallmentTwoCard = undefined
  }

  /** Loads the first card's instalment plans. If this card covers the whole cash price, the customer has to confirm that. */
  validateModal = async () => {
    const { totalValue: cashTotal } = scope.checkoutController
    const { firstCardValue: value } = this
    if (this.firstCardValueError) return
    // A valid value is below the total in instalments, but may still be above the cash total, which is lower.
    const coversCashTotal = value >= cashTotal
    if (coversCashTotal) {
      const isConfirmed = await openDialog('AboveCashTotal', { total: cashTotal })
      if (!isConfirmed) return this.#setFirstCardValueAndClearPlans(0)
    }
    // The customer may have changed the amount while the dialog was open.
    if (value === this.firstCardValue) await this.#getInstallmentsFirstCard({ coversCashTotal })
  }

  async #getInstallmentsFirstCard({ coversCashTotal }: { coversCashTotal: boolean }) {
    const { totalValueDeadline: total } = scope.checkoutController
    const { firstCardValue: value } = this
    this.#firstCardValueWithoutInterest = value
    const plans = await this.#fetchInstallmentPlans('primeiro', { value, hasCashDiscount: false })
    if (!plans) return
    const otherPlans = plans.slice(1) // the first plan is a single instalment
    // With a single instalment, the order costs less, so less is left for the second card. Offer that plan only if it is enough.
    const secondCardShare = roundToCents(total - value - this.#cashDiscount)
    const isEnoughLeft = !coversCashTotal && secondCardShare >= Data.genericConfig.valorMinimoPorCartao
    this.installmentsFirstCard = isEnoughLeft ? plans : otherPlans
    this.notifyListeners()
  }

  /** Selects the first card's instalment plan, and loads the plans for the second card. */
  setInstallmentsFirstCard = async (plan: InstallmentsModel) => {
    this.selectedInstallmentFirstCard = plan
    this.firstCardValue = plan.valorTotal // what the customer has typed, with the plan's interest
    this.#clearSecondCardPlansAndFailure()
    await this.#loadSecondCardPlans(plan)
  }

  async #loadSecondCardPlans(firstPlan: InstallmentsModel) {
    const { totalValueDeadline: priceInInstalments } = scope.checkoutController
    const secondCardShare = roundToCents(priceInInstalments - this.#firstCardValueWithoutInterest)
    // The second card can get the discount for a single instalment only if the first one is paid in a single instalment too.
    const hasCashDiscount = firstPlan.quantidadeParcelas === 1
    const plans = await this.#fetchInstallmentPlans('segundo', { value: secondCardShare, hasCashDiscount })
    if (plans) this.installmentsTwoCard = plans
    this.notifyListeners()
  }

  setInstallmentsTwoCard = (plan: InstallmentsModel) => {
    this.selectedInstallmentTwoCard = plan // `TwoCard` means the second card
    this.notifyListeners()
  }

  /** Loads the first card's instalment plans again or, once the customer has chosen one of them, the second card's. */
  reloadPlans = async () => {
    const { selectedInstallmentFirstCard: firstPlan } = this
    if (firstPlan) await this.#loadSecondCardPlans(firstPlan)
    else await this.validateModal() // loads the first card's plans
  }

  /**
   * Returns the instalment plans in which the card at `position` can pay the value. Returns undefined after a failure, or if a
   * newer request has started.
   */
  async #fetchInstallmentPlans(position: Position, { value, hasCashDiscount }: { value: number; hasCashDiscount: boolean }) {
    const isNewest = this.#ignoreEarlierAnswers()
    this.failedCard = undefined
    this.isLoading = true
    this.notifyListeners()
    // In spite of its name, this function loads the plans for either card.
    const plans = await getInstallmentsFirstCards(this.#cashDiscount, hasCashDiscount, value).catch(() => [])
    if (!isNewest()) return
    this.isLoading = false
    if (plans.length) return plans // the caller stores them, and then notifies the listeners
    this.failedCard = position
    this.notifyListeners()
  }

  showMissingFields = () => {
    this.showsMissingFields = true
    this.notifyListeners()
  }

  get #bothCards(): [EnteredCard, EnteredCard] {
    return [
      { savedCard: this.savedFirstCard, cvv: this.cvvFirstCard, form: this.firstCard },
      { savedCard: this.savedTwoCard, cvv: this.cvvTwoCard, form: this.secondCard },
    ]
  }

  /** Saves the payment with both cards and opens the order review. If something is missing or refused, a notice says what. */
  continueTwoCard = async () => {
    const { selectedInstallmentFirstCard: firstPlan, selectedInstallmentTwoCard: secondPlan } = this
    const isSecondCardMissing = this.seeSaveCards && !this.savedTwoCard // wants a saved card, but has picked none
    if (isSecondCardMissing) return showError('Selecione o segundo cartão.')
    if (!firstPlan || !secondPlan) return showError('Selecione uma parcela')

    // Read the cards now, because the customer may select others while the brands load.
    const [first, second] = this.#bothCards
    const [firstBrand, secondBrand] = await Promise.all([findBrand(first), findBrand(second)])
    if (this.isDisposed) return
    if (!firstBrand?.code || !secondBrand?.code) return this.#showBrandError([firstBrand, secondBrand])
    await this.#openReviewOrReloadPlans([
      toCardWithPlan(toPaymentCard(first, firstBrand), firstPlan),
      toCardWithPlan(toPaymentCard(second, secondBrand), secondPlan),
    ])
  }

  async #showBrandError(brands: Brand[]) {
    const hasLookupFailed = brands.includes(undefined) // a brand that was found but isn't accepted by the shop has no code
    showError(hasLookupFailed ? await getBrandFailureText() : this.#brandRefusedText)
  }

  get #brandRefusedText() {
    // The text names all new cards, even if only one was refused: "Bandeira do primeiro e do segundo cartão …".
    const newCards = this.#bothCards.filter(({ savedCard }) => !savedCard)
    const positions = newCards.map(({ form }) => form.position)
    return `Bandeira do ${positions.join(' e do ')} cartão não autorizada pela Torvale.`
  }

  async #openReviewOrReloadPlans(cards: CreditCartModel[]) {
    const { checkoutController: checkout } = scope
    const totalBefore = checkout.totalValueDeadline
    const isReviewOpen = await setPaymentAndOpenReview('C', cards) // 'C' is a payment by card
    if (isReviewOpen) return
    // If the total has changed, the instalment plans of both cards are outdated. Start again with the value that the customer has
    // typed for the first card.
    const hasTotalChanged = checkout.totalValueDeadline !== totalBefore
    if (hasTotalChanged) this.setFirstCardValueAndLoadPlans(this.#firstCardValueWithoutInterest)
  }
}

type Brand = Awaited<ReturnType<CardFormController['findBrand']>>

/** Stands for the brand of a saved card. It isn't checked, because the shop has accepted the card before. */
const savedCardBrand = { code: 'saved', paymentId: null }

/** Returns undefined if the service doesn't answer. The `code` is empty if the shop doesn't accept the brand. */
const findBrand = ({ savedCard, form }: EnteredCard) => (savedCard ? savedCardBrand : form.findBrand())

/** Returns the card for the payment. `brand` is used only for a new card: for a saved one, `setPayment` looks up the brand. */
function toPaymentCard({ savedCard, cvv, form }: EnteredCard, brand: Brand) {
  if (!savedCard) return form.toCard(brand)
  return CreditCartModel.create({ ...savedCard, cvvCard: cvv.trim(), encryptOnPayment: true })
}
