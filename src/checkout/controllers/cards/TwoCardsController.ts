import { Data } from '#/appConfig/Data'
import { scope } from '#/appConfig/scope'
import { preloadCardBrand } from '#/checkout/controllers/operations/payment'
import { toCardWithPlan } from '#/checkout/controllers/payment/plans'
import { setPaymentAndOpenReview } from '#/checkout/controllers/payment/setPaymentAndOpenReview'
import { getInstallmentsFirstCards as fetchPlansForEitherCard } from '#/checkout/repository/paymentService'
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
  /** The first card, saved or new, if the customer comes from its instalment plans. Otherwise they type it in `firstCardForm`. */
  readonly savedFirstCard: CreditCartModel | undefined
  readonly firstCardForm: CardFormController
  readonly secondCardForm = new CardFormController('segundo')

  /** True if the second card is one of the saved cards, false if the customer types a new one. */
  seeSaveCards = false
  /** The saved card that the customer has chosen as the second one. In these names, `TwoCard` means the second card. */
  savedTwoCard: CreditCartModel | undefined
  firstCardCvv: string
  secondCardCvv = ''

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
    this.firstCardForm = new CardFormController('primeiro', firstCardIsSaved ? undefined : card)
    this.firstCardCvv = card.cvvCard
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
    this.#clearSavedSecondCard() // the customer has to choose the second card again
  }

  setTwoCardSelected = (card: CreditCartModel) => {
    this.savedTwoCard = card // `TwoCard` means the second card
    preloadCardBrand(card)
    this.notifyListeners()
  }

  /** Lets the customer choose the second card again. */
  updateTwoCardSelected = () => this.#clearSavedSecondCard()

  #clearSavedSecondCard() {
    this.savedTwoCard = undefined // `TwoCard` means the second card
    this.selectedInstallmentTwoCard = undefined
    this.secondCardCvv = ''
    this.notifyListeners()
  }

  setCvv = (position: Position, cvv: string) => {
    if (position === 'primeiro') this.firstCardCvv = cvv
    else this.secondCardCvv = cvv
    this.notifyListeners()
  }

  get secondCardValue() {
    return this.selectedInstallmentTwoCard?.valorTotal ?? 0
  }

  get #cashDiscount() {
    const [singleInstalmentPlan] = scope.checkoutController.installments // its discount is the cash discount
    return singleInstalmentPlan?.valorDescontoParcela ?? 0
  }

  get firstCardValueError() {
    // A selected plan adds interest, so the value could wrongly seem too high. It was checked before the plans were loaded.
    const hasPlan = !!this.selectedInstallmentFirstCard
    return hasPlan ? null : findAmountError(this.firstCardValue)
  }

  setFirstCardValueAndLoadPlans = (value: number) => {
    this.#setFirstCardValueAndClearPlans(value)
    clearTimeout(this.#typingTimer)
    this.#typingTimer = setTimeout(() => this.#loadFirstCardPlans(), typingDelay)
  }

  #setFirstCardValueAndClearPlans(value: number) {
    this.#ignoreEarlierAnswers()
    this.isLoading = false // an ignored answer doesn't reset this
    this.firstCardValue = value
    this.installmentsFirstCard = []
    this.selectedInstallmentFirstCard = undefined
    this.#clearSecondCardPlansAndFailure()
    this.notifyListeners()
  }

  #clearSecondCardPlansAndFailure() {
    this.failedCard = undefined
    this.installmentsTwoCard = []
    this.selectedInstallmentTwoCard = undefined
  }

  /** Loads the first card's instalment plans. If the customer has to confirm the amount, first opens a dialog. */
  validateModal = () => this.#loadFirstCardPlans()

  /** If the first card covers the whole cash price, the customer has to confirm that before its plans are loaded. */
  async #loadFirstCardPlans() {
    if (this.firstCardValueError) return
    const { firstCardValue: value } = this
    const { totalValue: cashPrice } = scope.checkoutController
    // The amount is valid for the price in instalments. It may still cover the whole cash price, which is lower.
    const coversCashPrice = value >= cashPrice
    if (coversCashPrice) {
      const isNewest = this.#ignoreEarlierAnswers()
      const isConfirmed = await openDialog('AboveCashTotal', { total: cashPrice })
      // While the dialog was loading, the customer may have typed an amount, perhaps the same one again. Only the newest call counts.
      if (!isNewest()) return
      if (!isConfirmed) return this.#setFirstCardValueAndClearPlans(0) // the customer has to type another amount
    }
    await this.#getInstallmentsFirstCard({ coversCashPrice })
  }

  async #getInstallmentsFirstCard({ coversCashPrice }: { coversCashPrice: boolean }) {
    const { totalValueDeadline: priceInInstalments } = scope.checkoutController
    const { firstCardValue: value } = this
    this.#firstCardValueWithoutInterest = value
    await this.#loadPlans('primeiro', { value, hasCashDiscount: false }, plans => {
      // If both cards pay in one instalment, the cash discount lowers the second card's amount. So check the lower amount.
      const secondCardCashValue = roundToCents(priceInInstalments - value - this.#cashDiscount)
      const isEnoughForSecondCard = secondCardCashValue >= Data.genericConfig.valorMinimoPorCartao
      const canPayInOneInstalment = !coversCashPrice && isEnoughForSecondCard
      this.installmentsFirstCard = canPayInOneInstalment ? plans : plans.slice(1) // the first plan has only one instalment
    })
  }

  /** Selects the first card's instalment plan, and loads the plans for the second card. */
  setInstallmentsFirstCard = async (plan: InstallmentsModel) => {
    this.selectedInstallmentFirstCard = plan
    this.firstCardValue = plan.valorTotal // the amount that the customer has typed, plus the plan's interest
    this.#clearSecondCardPlansAndFailure()
    await this.#loadSecondCardPlans(plan)
  }

  async #loadSecondCardPlans(firstCardPlan: InstallmentsModel) {
    const { totalValueDeadline: priceInInstalments } = scope.checkoutController
    const value = roundToCents(priceInInstalments - this.#firstCardValueWithoutInterest)
    // The second card can get the cash discount only if the first card also pays in a single instalment.
    const hasCashDiscount = firstCardPlan.quantidadeParcelas === 1
    await this.#loadPlans('segundo', { value, hasCashDiscount }, plans => {
      this.installmentsTwoCard = plans
    })
  }

  setInstallmentsTwoCard = (plan: InstallmentsModel) => {
    this.selectedInstallmentTwoCard = plan // `TwoCard` means the second card
    this.notifyListeners()
  }

  /** Loads the first card's instalment plans again or, if the customer has already chosen one of them, the second card's. */
  reloadMissingPlans = async () => {
    const { selectedInstallmentFirstCard: firstCardPlan } = this
    if (firstCardPlan) await this.#loadSecondCardPlans(firstCardPlan)
    else await this.#loadFirstCardPlans()
  }

  /** Loads the instalment plans for one card. Doesn't call `setPlans` after a failure, or if a newer request has started. */
  async #loadPlans(
    position: Position,
    { value, hasCashDiscount }: { value: number; hasCashDiscount: boolean },
    setPlans: (plans: InstallmentsModel[]) => void,
  ) {
    const isNewest = this.#ignoreEarlierAnswers()
    this.failedCard = undefined
    this.isLoading = true
    this.notifyListeners()
    const plans = await fetchPlansForEitherCard(this.#cashDiscount, hasCashDiscount, value).catch(() => [])
    if (!isNewest()) return
    this.isLoading = false
    if (plans.length) setPlans(plans)
    else this.failedCard = position
    this.notifyListeners()
  }

  showMissingFields = () => {
    this.showsMissingFields = true
    this.notifyListeners()
  }

  get #bothCards(): [EnteredCard, EnteredCard] {
    return [
      { savedCard: this.savedFirstCard, cvv: this.firstCardCvv, form: this.firstCardForm },
      { savedCard: this.savedTwoCard, cvv: this.secondCardCvv, form: this.secondCardForm },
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
    if (!firstBrand?.isAccepted || !secondBrand?.isAccepted) return this.#showBrandError([firstBrand, secondBrand])
    await this.#openReviewOrReloadPlans([
      toCardWithPlan(toPaymentCard(first, firstBrand), firstPlan),
      toCardWithPlan(toPaymentCard(second, secondBrand), secondPlan),
    ])
  }

  async #showBrandError(brands: Brand[]) {
    const hasLookupFailed = brands.includes(undefined)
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
    const hasTotalChanged = roundToCents(checkout.totalValueDeadline) !== roundToCents(totalBefore)
    if (hasTotalChanged) this.setFirstCardValueAndLoadPlans(this.#firstCardValueWithoutInterest)
  }
}

/** Returns why the first card can't pay this amount, or null if it can. */
function findAmountError(value: number) {
  const { totalValueDeadline: total } = scope.checkoutController
  const { valorMinimoPorCartao: minimum } = Data.genericConfig
  if (value < minimum) return `Valor abaixo do limite mínimo. Por favor, inserir valores acima de ${formatMoney(minimum)}`
  if (value > total) return 'Valor inserido é maior que o valor total da compra.'
  const secondCardValue = roundToCents(total - value)
  if (secondCardValue < minimum) {
    return `O valor no segundo cartão está abaixo do limite mínimo. Por favor, inserir valores entre ${formatMoney(minimum)} e ${formatMoney(total - minimum)}`
  }
  return null
}

type Brand = Awaited<ReturnType<CardFormController['findBrand']>>

/** Stands for the brand of a saved card. It isn't checked, because the shop has accepted the card before. */
const savedCardBrand = { isAccepted: true, code: null, paymentId: null }

/** Returns undefined if the service doesn't answer. */
const findBrand = ({ savedCard, form }: EnteredCard) => (savedCard ? savedCardBrand : form.findBrand())

/** Returns the card for the payment. `brand` is used only for a new card: for a saved one, `setPayment` looks up the brand. */
function toPaymentCard({ savedCard, cvv, form }: EnteredCard, brand: Brand) {
  if (!savedCard) return form.toCard(brand)
  return CreditCartModel.create({ ...savedCard, cvvCard: cvv.trim(), encryptOnPayment: true })
}
