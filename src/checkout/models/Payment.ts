import type { CreditCartModel } from '#/core/models/CreditCartModel'

/** "C" card, "B" billet, "PX" PIX, "CP" a voucher that covers the order. */
export type WayToPay = 'C' | 'B' | 'PX' | 'CP'

/** How the customer pays. Only the service's yes makes one, or a voucher that leaves nothing to pay. */
export interface Payment {
  readonly type: WayToPay
  /** One or two, with their plans and without their security codes. */
  readonly cards: readonly CreditCartModel[]
  /** Names it for all tabs, as `PhoneCart.payment` does; none where a voucher pays. */
  readonly mark?: string
}
