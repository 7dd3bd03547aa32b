import type { DialogTable } from '#/routes/dialogs'
import { type CardPaymentDialogs, cardPaymentDialogs } from './pages/cards/table'
import { type CartDialogs, cartDialogs } from './pages/cart/table'
import { type OrderSummaryDialogs, orderSummaryDialogs } from './pages/orderSummary/table'
import { type PaymentDialogs, paymentDialogs } from './pages/payment/table'

export type AllCheckoutDialogs = CardPaymentDialogs & CartDialogs & OrderSummaryDialogs & PaymentDialogs

export const allCheckoutDialogs: DialogTable<AllCheckoutDialogs> = {
  ...cardPaymentDialogs,
  ...cartDialogs,
  ...orderSummaryDialogs,
  ...paymentDialogs,
}
