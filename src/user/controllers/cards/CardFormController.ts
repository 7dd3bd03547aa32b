import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { findBrandByCode } from '#/core/models/cardBrands'
import { OurSnackbar } from '#/core/OurSnackbar'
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

/** Why nobody could name a card's brand. */
export const getBrandFailureText = async () =>
  (await hasNetwork()) ? 'Não foi possível verificar a bandeira do cartão. Tente novamente' : noConnectionText

const emptyFields = { number: '', holder: '', validity: '', code: '', document: '', phone: '' }

interface Brand {
  /** Empty for one that the store doesn't take. */
  code: string
  paymentId: string | null
}

/** The form of a card. What is typed lives here, as long as the page does, and in the payment under way: nowhere else. */
export class CardFormController extends ChangeNotifier {
  typed = emptyFields
  saveAfterPayment = false
  /** What the service refused, until that is changed. */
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

  /** Most people pay with a card of their own. A second one is as often somebody else's. */
  #prefillCustomerData() {
    const { user } = scope.userController
    if (!user?.isPerson || this.position === 'segundo') return
    this.setFields({ document: user.documentPersonalized })
    this.prefillPhone()
  }

  setFields = (part: Partial<typeof emptyFields>) => {
    this.typed = { ...this.typed, ...part }
    if (this.refusal && this.refusal.field in part) this.refusal = undefined
    this.notifyListeners()
  }

  setSaveAfterPayment = (saveAfterPayment: boolean) => {
    this.saveAfterPayment = saveAfterPayment
    this.notifyListeners()
  }

  get isComplete() {
    const { number, holder, validity, code, document, phone } = this.typed
    return ![
      validateCardNumber(number),
      validateCardHolder(holder),
      validateCardExpiry(validity),
      validateSecurityCode(code),
      validateHolderCpf(document),
      validateHolderPhone(phone),
    ].some(fault => fault)
  }

  setRefusal(message: string) {
    const field = fieldPatterns.find(([words]) => words.test(message))?.[1]
    this.refusal = field ? { field, message } : undefined
    this.notifyListeners()
  }

  /** None when nobody answered. */
  findBrand = () => {
    const { number } = this.typed
    if (number !== this.#lookedUpNumber) {
      this.#lookedUpNumber = number
      this.#brandLookup = this.#fetchBrand(number)
    }
    return this.#brandLookup
  }

  async #fetchBrand(number: string): Promise<Brand | undefined> {
    const { codBandeira: code, idFormaPagamentoVaskor: paymentId } = await getFlagCreditCard(number)
    if (code || paymentId) return { code: !code || /null|SEM_CARTAO/.test(code) ? '' : code, paymentId }
    if (number === this.#lookedUpNumber) this.#lookedUpNumber = ''
  }

  /** Tells at once that the store doesn't take the card. */
  validateCard = async () => {
    const { number } = this.typed
    if (validateCardNumber(number)) return
    const brand = await this.findBrand()
    if (brand?.code !== '' || number !== this.typed.number || this.isDisposed || this.refusal) return
    const message = `Bandeira do ${this.position} cartão não autorizada pela Torvale.`
    this.setRefusal(message)
    OurSnackbar.snackBarOf(true, message)
  }

  /** Who pays with a card of their own needn't type their phone. */
  prefillPhone = () => {
    const { user } = scope.userController
    const { document, phone } = this.typed
    if (!user?.document || phone || document.replace(/\D/g, '') !== user.document) return
    const known = user.ddd && user.phone ? user.ddd + user.phone : user.dddCellPhone && user.dddCellPhone + user.cellPhone
    this.setFields({ phone: applyMask(known, masks.phone) })
  }

  /** The card for the payment or for the saved ones; what is half typed goes along too. */
  toCard({ code: brand, paymentId }: Brand = { code: '', paymentId: null }) {
    const { number, holder, validity, code, document, phone } = this.typed
    const { flagCard, flagClass, slugCard } = findBrandByCode(brand)
    const [monthCard = '', year = ''] = validity.split('/')
    return CreditCartModel.of({
      flagCard,
      flagClass,
      slugCard,
      cardNumber: number.replace(/\s/g, ''),
      nameCard: holder.trim().toUpperCase(),
      monthCard,
      yearCard: year && `${Math.trunc(new Date().getFullYear() / 100)}${year}`,
      cvvCard: code.trim(),
      paymentId,
      cardDocument: document.replace(/\D/g, ''),
      phoneCard: phone.replace(/\D/g, ''),
      saveAfterPayment: this.saveAfterPayment,
    })
  }
}

/** The service tells what is wrong in words only. */
const fieldPatterns: [words: RegExp, field: keyof typeof emptyFields][] = [
  [/vencid|expirad|validade/i, 'validity'],
  [/c[óo]digo/i, 'code'],
  [/cpf|documento/i, 'document'],
  [/telefone/i, 'phone'],
  [/titular|nome/i, 'holder'],
  [/n[úu]mero|bandeira|cadastrado/i, 'number'],
]
