import type { CreditCartModel } from '#/core/models/CreditCartModel'

/** "C": payment card. "B": payment slip (boleto). "PX": PIX. "CP": a voucher that covers the whole order. */
export type PaymentMethod = 'C' | 'B' | 'PX' | 'CP'

/** True for the methods with which the customer pays after ordering. The empty key stands for an unknown method. */
export const isPaidLater: Record<PaymentMethod | '', boolean> = { C: false, B: true, PX: true, CP: false, '': false }

/** How the customer pays. Created once the service has accepted the chosen method, or if a voucher covers the whole order. */
export interface Payment {
  readonly type: PaymentMethod
  /** One or two cards with their instalments, but without their security codes. Empty for other payments. */
  readonly cards: readonly CreditCartModel[]
}
