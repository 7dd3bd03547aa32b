import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import type { PaymentMethod } from '#/checkout/models/Payment'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { ProfessionModel } from '#/core/models/ProfessionModel'

export interface OrderInfoClientModel {
  idClient: number
  /** "F" is a natural person; anything else counts as a company. */
  typePerson: string
  isPickupChecked: boolean
  establishmentPickupChecked: EstablishmentsPickupModel | null
}

export type FinishOrderModel = ReturnType<typeof FinishOrderModel.create>

interface FinishOrderFields {
  /** "confirmando": the order was sent, and nobody knows yet whether it arrived. */
  returnOrder: 'sucesso' | 'erro' | 'confirmando'
  title: string
  subTitle: string
  /** Empty unless the order is placed. */
  orderId: string
  payment: PaymentMethod | ''
  /** It was placed just now, by this page: nobody has asked for its charge yet. */
  isNew: boolean
  productsMkt: number
  valueOrder: number
  /** A coupon, a voucher or points have lowered its total. */
  hasDiscount: boolean
  profession: ProfessionModel | undefined
  orderInfoClient: OrderInfoClientModel
  listProducts: ItensProductResumeOrderModel[]
  listPaymentsCards: CreditCartModel[]
}

/** One order as the pages after it show it. Billet and PIX data are filled in later. */
export const FinishOrderModel = {
  create: (known: FinishOrderFields) => ({
    ...known,
    bank: '',
    urlBillet: '',
    digitalLine: '',
    /** As the billet service writes it. */
    billetExpiration: '',
    infoPix: null as Record<string, unknown> | null,
    /** How many numbers of the prize draw it has earned. */
    luckyNumber: 0,

    /** The due date as dd/MM/yyyy. */
    get dateExpiration(): string | null {
      const text = this.billetExpiration
      if (/^\d{8}$/.test(text)) return `${text.slice(0, 2)}/${text.slice(2, 4)}/${text.slice(4)}`
      if (text.length !== 10) return null
      return text.includes('-') ? text.split('-').reverse().join('/') : text.replaceAll('.', '/')
    },
  }),
}
