import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { findBrandByCode } from '#/core/models/cardBrands'
import { showError } from '#/core/OurSnackbar'
import { applyMask, masks } from '#/core/utils/masks'
import { hasNetwork } from '#/platform/network'
import { getFlagCreditCard } from '#/user/repository/cards'
import {
  validateCardExpiry,
  validateCardHolder,
  validateCardNumber,
  validateHolderCpf,
  validateHolderPhone,
  validateSecurityCode,
} from './cardValidators'

export const noConnectionText = 'Verifique sua conexão com a internet'

export const getBrandFailureText = async () =>
  (await hasNetwork()) ? 'Não foi possível verificar a bandeira do cartão. Tente novamente' : noConnectionText

const emptyFields = { number: '', holder: '', validity: '', code: '', document: '', phone: '' }

/** What the service answers instead of a brand's code if the store doesn't accept the brand. */
const refusedBrand = /null|SEM_CARTAO/

interface Brand {
  isAccepted: boolean
  /** For example "MASTERCARD". Null if the service sends none. */
  code: string | null
  /** The id of this brand's payment method, for the payment request. Null if the service sends none. */
  paymentId: string | null
}

/** The form for a card. The phone never stores what is typed: only this form and the current payment contain it. */
export class CardFormController extends ChangeNotifier {
  typed = emptyFields
  saveAfterPayment = false
  /** The field whose text the service has refused, and the message about it. Removed when the customer changes the field. */
  refusal: { field: string; message: string } | undefined

  #lookedUpNumber = ''
  #brandLookup: Promise<Brand | undefined> | undefined

  constructor(
    readonly position: 'primeiro' | 'segundo' = 'primeiro',
    card?: CreditCartModel,
  ) {
    super()
    if (!card) {
      this.#prefillCustomerData()
      return
    }
    this.saveAfterPayment = card.saveAfterPayment
    this.typed = {
      number: applyMask(card.cardNumber, masks.cardNumber),
      holder: card.nameCard,
      validity: applyMask(card.monthCard + card.yearCard.slice(2), masks.validity),
      code: card.cvvCard,
      document: applyMask(card.cardDocument, masks.cpf),
      phone: applyMask(card.phoneCard, masks.phone),
    }
  }

  #prefillCustomerData() {
    const { user } = scope.userController
    // fill in the customer's own data only for the first card, because a second card is often somebody else's
    const isSecondCard = this.position === 'segundo'
    if (!user?.isPerson || isSecondCard) return
    // the CPF with its dots and hyphen, as the field shows it
    this.setFields({ document: user.documentPersonalized })
    this.prefillPhone()
  }

  setFields = (changes: Partial<typeof emptyFields>) => {
    this.typed = { ...this.typed, ...changes }
    const hasChangedRefusedField = !!this.refusal && this.refusal.field in changes
    if (hasChangedRefusedField) this.refusal = undefined
    this.notifyListeners()
  }

  setSaveAfterPayment = (saveAfterPayment: boolean) => {
    this.saveAfterPayment = saveAfterPayment
    this.notifyListeners()
  }

  get isValid() {
    const { number, holder, validity, code, document, phone } = this.typed
    const errors = [
      validateCardNumber(number),
      validateCardHolder(holder),
      validateCardExpiry(validity),
      validateSecurityCode(code),
      validateHolderCpf(document),
      validateHolderPhone(phone),
    ]
    return errors.every(error => !error)
  }

  /** Shows the message at the field that it is about. If it is about no field, only the caller's notice shows it. */
  showRefusalAtField(message: string) {
    const field = findRefusedField(message)
    this.refusal = field ? { field, message } : undefined
    this.notifyListeners()
  }

  /** Returns the brand for the typed number. Looks it up only if the number is new. Undefined if the service didn't answer. */
  findBrand = () => {
    const { number } = this.typed
    if (number !== this.#lookedUpNumber) {
      this.#lookedUpNumber = number
      this.#brandLookup = this.#fetchBrandOrForgetNumber(number)
    }
    return this.#brandLookup
  }

  async #fetchBrandOrForgetNumber(number: string) {
    const brand = await fetchBrand(number)
    const isLatestNumber = number === this.#lookedUpNumber
    // without an answer, forget the number, so that `findBrand` looks it up again
    if (!brand && isLatestNumber) this.#lookedUpNumber = ''
    return brand
  }

  /** Runs when the customer leaves the card number field, so that they learn at once if the store doesn't accept the card. */
  validateCard = async () => {
    const { number } = this.typed
    const numberError = validateCardNumber(number)
    if (numberError) return // the field itself shows this error
    const brand = await this.findBrand()
    const isAnswerOutdated = number !== this.typed.number || this.isDisposed
    if (isAnswerOutdated) return
    if (!brand || brand.isAccepted) return // without a `brand`, the service didn't answer
    if (this.refusal) return // keep the earlier message until the customer changes the field that it is about
    const message = `Bandeira do ${this.position} cartão não autorizada pela Torvale.`
    this.showRefusalAtField(message)
    showError(message)
  }

  /** Fills in the customer's phone if the card is their own, that is, if the typed CPF is theirs. */
  prefillPhone = () => {
    const { user } = scope.userController
    const { document, phone } = this.typed
    const isOwnCard = !!user?.document && document.replace(/\D/g, '') === user.document
    if (phone || !isOwnCard) return
    const ownPhone = joinPhone(user.ddd, user.phone) || joinPhone(user.dddCellPhone, user.cellPhone)
    this.setFields({ phone: applyMask(ownPhone, masks.phone) })
  }

  /**
   * Returns a card with the texts typed so far. If the customer decides to pay with two cards before the form is complete, some
   * texts are empty and the `brand` isn't known yet: the unfinished card then becomes the first of the two.
   */
  toCard(brand?: Brand) {
    const { number, holder, validity, code: securityCode, document, phone } = this.typed
    const [monthCard = '', year = ''] = validity.split('/')
    return CreditCartModel.create({
      // the app's own names for the brand, which the service's answer lacks
      ...findBrandByCode(brand?.code ?? ''),
      cardNumber: number.replace(/\s/g, ''),
      nameCard: holder.trim().toUpperCase(),
      monthCard,
      yearCard: year && addCentury(year),
      cvvCard: securityCode.trim(),
      paymentId: brand?.paymentId ?? null,
      cardDocument: document.replace(/\D/g, ''),
      phoneCard: phone.replace(/\D/g, ''),
      saveAfterPayment: this.saveAfterPayment,
    })
  }
}

/** Returns undefined if the service doesn't answer: then nobody knows whether the store accepts the brand. */
async function fetchBrand(number: string): Promise<Brand | undefined> {
  const { codBandeira: code, idFormaPagamentoVaskor: paymentId } = await getFlagCreditCard(number)
  const hasAnswered = !!code || !!paymentId
  if (!hasAnswered) return undefined
  const isAccepted = !!code && !refusedBrand.test(code)
  return { isAccepted, code, paymentId }
}

const joinPhone = (areaCode: string, number: string) => (areaCode && number ? areaCode + number : '')

/** Turns "29" into "2029". */
const addCentury = (year: string) => `${Math.trunc(new Date().getFullYear() / 100)}${year}`

/** The service names a refused field only in the text of its message. The first pattern that matches the text decides. */
const fieldPatterns: { field: keyof typeof emptyFields; words: RegExp }[] = [
  { field: 'validity', words: /vencid|expirad|validade/i },
  { field: 'code', words: /c[óo]digo/i },
  { field: 'document', words: /cpf|documento/i },
  { field: 'phone', words: /telefone/i },
  { field: 'holder', words: /titular|nome/i },
  { field: 'number', words: /n[úu]mero|bandeira|cadastrado/i },
]

const findRefusedField = (message: string) => fieldPatterns.find(({ words }) => words.test(message))?.field
