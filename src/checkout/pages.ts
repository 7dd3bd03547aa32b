/*
 * Merges the page tables of the checkout's areas into a single table, whose type has the page
 * names and parameters of them all.
 */
import type { PageTable } from '#/routes/table'
import { type CardPaymentPages, cardPaymentPages } from './pages/cards/table'
import { type CartPages, cartPages } from './pages/cart/table'
import { type DeliveryPages, deliveryPages } from './pages/delivery/table'
import { type FinishOrderPages, finishOrderPages } from './pages/finishOrder/table'
import { type NfPages, nfPages } from './pages/nf/table'
import { type OrderSummaryPages, orderSummaryPages } from './pages/orderSummary/table'
import { type OrdersPages, ordersPages } from './pages/orders/table'
import { type PaymentPages, paymentPages } from './pages/payment/table'

export type AllCheckoutPages = CardPaymentPages &
  CartPages &
  DeliveryPages &
  FinishOrderPages &
  NfPages &
  OrderSummaryPages &
  OrdersPages &
  PaymentPages

/**
 * Page names must be unique across the areas: where two tables have the same name, the later
 * spread silently replaces the earlier entry.
 */
export const allCheckoutPages: PageTable<AllCheckoutPages> = {
  ...cardPaymentPages,
  ...cartPages,
  ...deliveryPages,
  ...finishOrderPages,
  ...nfPages,
  ...orderSummaryPages,
  ...ordersPages,
  ...paymentPages,
}
