import { type CardBrandIcon, findBrandByClass } from './cardBrands'
import { read } from './read'

export type CreditCartModel = ReturnType<typeof CreditCartModel.create>

const blank = {
  /** 0 for a card that isn't saved. */
  idCard: 0,
  flagCard: '',
  flagClass: '',
  slugCard: '',
  cardNumber: '',
  monthCard: '',
  yearCard: '',
  nameCard: '',
  cardDocument: '',
  phoneCard: '',
  cvvCard: '',

  /** The checkout service's id for payments with a card of this brand. Null until it is loaded, and if there is none. */
  paymentId: null as string | null,
  installmentQuantity: 0,
  installmentValue: 0,
  discountParc: 0,
  total: 0,
  interestValueInstallments: 0,
  /**
   * True when a saved card pays: the checkout service expects its data encrypted, except the security code. For a new card, the
   * service expects all data unencrypted, and only HTTPS protects them.
   */
  encryptOnPayment: false,
  saveAfterPayment: false,
}

/** A credit card: either one that the customer has saved, or one that they type for the current payment. */
export const CreditCartModel = {
  create(fields: Partial<typeof blank>) {
    return {
      ...blank,
      ...fields,
      get monthYearCard(): string {
        return `${this.monthCard}/${this.yearCard}`
      },
      get imageCard(): CardBrandIcon {
        return findBrandByClass(this.flagClass).imageCard // `flagClass` is the brand, such as "masterC"
      },
    }
  },

  /** Reads a saved card. Its values must have been decrypted before. */
  fromJson(json: unknown) {
    const { integer, text, code, requiredCode } = read(json)
    return CreditCartModel.create({
      idCard: integer('id'),
      flagCard: text('bandeiraCartao'), // the card's brand, such as "MASTERCARD"
      flagClass: text('bandeiraClass'), // the same brand as "masterC"
      slugCard: text('slugCartao'), // the same brand as "Master Card"
      cardNumber: code('numeroCartao').replace(/\s/g, ''),
      monthCard: code('mesCartao'),
      // without a year, this throws and the list leaves the card out, because nobody could pay with it
      yearCard: requiredCode('anoCartao'),
      nameCard: text('nomeCartao').toUpperCase(),
      cardDocument: code('documentoCartao'),
      phoneCard: code('telefoneCartao'),
      cvvCard: code('cvv'),
    })
  },
}
