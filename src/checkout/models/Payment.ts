import type { CreditCartModel } from '#/core/models/CreditCartModel'

/** "C" card, "B" billet, "PX" PIX, "CP" a voucher that covers the order. */
export type PaymentMethod = 'C' | 'B' | 'PX' | 'CP'

/** Whether the customer pays only once the order is there. */
export const isPaidLater: Record<PaymentMethod | '', boolean> = { C: false, B: true, PX: true, CP: false, '': false }

/** How the customer pays. Only the service's yes makes one, or a voucher that leaves nothing to pay. */
export interface Payment {
  readonly type: PaymentMethod
  /** One or two, with their plans and without their security codes. */
  readonly cards: readonly CreditCartModel[]
}
