import type { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import type { PaymentMethod } from '#/checkout/models/Payment'
import type { CreditCartModel } from '#/core/models/CreditCartModel'
import type { EstablishmentsPickupModel } from '#/core/models/EstablishmentsPickupModel'
import type { ProfessionModel } from '#/core/models/ProfessionModel'

export interface OrderInfoClientModel {
  idClient: number
  /** "F" for a person. Any other value counts as a company. */
  typePerson: string
  isPickupChecked: boolean
  establishmentPickupChecked: EstablishmentsPickupModel | null
}

export type FinishOrderModel = ReturnType<typeof FinishOrderModel.create>

interface FinishOrderFields {
  /** "confirmando" while the app doesn't know whether the service has received the order. */
  returnOrder: 'sucesso' | 'erro' | 'confirmando'
  title: string
  subTitle: string
  /** Empty unless the order was placed. */
  orderId: string
  payment: PaymentMethod | ''
  /** True if the order certainly has no PIX code yet. Otherwise, the app looks for an existing code before it creates one. */
  isNew: boolean
  /** How many products of other companies (marketplace) the order contains. */
  productsMkt: number
  valueOrder: number
  /** True if a coupon, a voucher or points lowered the total. */
  hasDiscount: boolean
  profession: ProfessionModel | undefined
  orderInfoClient: OrderInfoClientModel
  listProducts: ItensProductResumeOrderModel[]
  listPaymentsCards: CreditCartModel[]
}

/** An order as the page after the purchase shows it. `addBilletOrPix` fills in the fields of the billet or the PIX code. */
export const FinishOrderModel = {
  create: (fields: FinishOrderFields) => ({
    ...fields,
    bank: '',
    urlBillet: '',
    digitalLine: '',
    /** The billet's due date as the bank writes it: "30092026", "2026-09-30", "30.09.2026" or "30/09/2026". */
    billetExpiration: '',
    infoPix: null as Record<string, unknown> | null,
    /** How many numbers for the prize draw the customer gets for the order. */
    luckyNumber: 0,

    /** The billet's due date as "30/09/2026". Null if `billetExpiration` isn't as long as a date: 8 digits or 10 characters. */
    get dateExpiration(): string | null {
      const text = this.billetExpiration
      if (/^\d{8}$/.test(text)) return `${text.slice(0, 2)}/${text.slice(2, 4)}/${text.slice(4)}` // "30092026"
      if (text.length !== 10) return null
      if (text.includes('-')) return text.split('-').reverse().join('/') // "2026-09-30"
      return text.replaceAll('.', '/') // "30.09.2026" or "30/09/2026"
    },
  }),
}
