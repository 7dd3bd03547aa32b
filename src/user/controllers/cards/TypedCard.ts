import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { brandOfCode } from '#/core/models/cardBrands'
import { OurSnackbar } from '#/core/OurSnackbar'
import { masked, masks } from '#/core/utils/masks'
import { hasNetwork } from '#/platform/network'
import { getFlagCreditCard } from '#/user/repository/cards'
import { codeFault, documentFault, holderFault, numberFault, phoneFault, validityFault } from './cardFaults'

export const noConnection = 'Verifique sua conexão com a internet'

/** Why nobody could name a card's brand. */
export const brandFault = async () =>
  (await hasNetwork()) ? 'Não foi possível verificar a bandeira do cartão. Tente novamente' : noConnection

const blank = { number: '', holder: '', validity: '', code: '', document: '', phone: '' }

interface Brand {
  /** Empty for one that the store doesn't take. */
  code: string
  paymentId: string | null
}

/** The form of a card. What is typed lives here, as long as the page does, and in the payment under way: nowhere else. */
export class TypedCard extends ChangeNotifier {
  typed = blank
  saveAfterPayment = false
  /** What the service refused, until that is changed. */
  refused: { field: string; message: string } | undefined

  #numberAsked = ''
  #brand: Promise<Brand | undefined> | undefined

  constructor(
    readonly place: 'primeiro' | 'segundo' = 'primeiro',
    card?: CreditCartModel,
  ) {
    super()
    if (!card) {
      this.#beginWithOwn()
      return
    }
    this.saveAfterPayment = card.saveAfterPayment
    this.typed = {
      number: masked(card.cardNumber, masks.cardNumber),
      holder: card.nameCard,
      validity: masked(card.monthCard + card.yearCard.slice(2), masks.validity),
      code: card.cvvCard,
      document: masked(card.cardDocument, masks.cpf),
      phone: masked(card.phoneCard, masks.phone),
    }
  }

  /** Most people pay with a card of their own. A second one is as often somebody else's. */
  #beginWithOwn() {
    const { user } = scope.userController
    if (!user?.isPerson || this.place === 'segundo') return
    this.type({ document: user.documentPersonalized })
    this.fillInPhone()
  }

  type = (part: Partial<typeof blank>) => {
    this.typed = { ...this.typed, ...part }
    if (this.refused && this.refused.field in part) this.refused = undefined
    this.notifyListeners()
  }

  setSaveAfterPayment = (saveAfterPayment: boolean) => {
    this.saveAfterPayment = saveAfterPayment
    this.notifyListeners()
  }

  get isComplete() {
    const { number, holder, validity, code, document, phone } = this.typed
    return ![
      numberFault(number),
      holderFault(holder),
      validityFault(validity),
      codeFault(code),
      documentFault(document),
      phoneFault(phone),
    ].some(fault => fault)
  }

  refuse(message: string) {
    const field = fieldOfWords.find(([words]) => words.test(message))?.[1]
    this.refused = field ? { field, message } : undefined
    this.notifyListeners()
  }

  /** None when nobody answered. */
  findBrand = () => {
    const { number } = this.typed
    if (number !== this.#numberAsked) {
      this.#numberAsked = number
      this.#brand = this.#askBrand(number)
    }
    return this.#brand
  }

  async #askBrand(number: string): Promise<Brand | undefined> {
    const { codBandeira: code, idFormaPagamentoVaskor: paymentId } = await getFlagCreditCard(number)
    if (code || paymentId) return { code: !code || /null|SEM_CARTAO/.test(code) ? '' : code, paymentId }
    if (number === this.#numberAsked) this.#numberAsked = ''
  }

  /** Tells at once that the store doesn't take the card. */
  validateCard = async () => {
    const { number } = this.typed
    if (numberFault(number)) return
    const brand = await this.findBrand()
    if (brand?.code !== '' || number !== this.typed.number || this.isDisposed || this.refused) return
    const message = `Bandeira do ${this.place} cartão não autorizada pela Torvale.`
    this.refuse(message)
    OurSnackbar.snackBarOf(true, message)
  }

  /** Who pays with a card of their own needn't type their phone. */
  fillInPhone = () => {
    const { user } = scope.userController
    const { document, phone } = this.typed
    if (!user?.document || phone || document.replace(/\D/g, '') !== user.document) return
    const known = user.ddd && user.phone ? user.ddd + user.phone : user.dddCellPhone && user.dddCellPhone + user.cellPhone
    this.type({ phone: masked(known, masks.phone) })
  }

  /** The card for the payment or for the saved ones; what is half typed goes along too. */
  toCard({ code: brand, paymentId }: Brand = { code: '', paymentId: null }) {
    const { number, holder, validity, code, document, phone } = this.typed
    const { flagCard, flagClass, slugCard } = brandOfCode(brand)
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
const fieldOfWords: [words: RegExp, field: keyof typeof blank][] = [
  [/vencid|expirad|validade/i, 'validity'],
  [/c[óo]digo/i, 'code'],
  [/cpf|documento/i, 'document'],
  [/telefone/i, 'phone'],
  [/titular|nome/i, 'holder'],
  [/n[úu]mero|bandeira|cadastrado/i, 'number'],
]
