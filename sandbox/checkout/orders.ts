import { toCents } from '../catalogue/prices'
import type { Cart, CartLine } from './carts'
import { returnDiscounts, spendDiscounts } from './discounts'
import { earlierOrders } from './earlierOrders'
import type { Payment } from './payments'
import { calculateTotals } from './totals'

export interface Order {
  id: number
  /** Code of the customer, or of the company that the customer bought for. */
  customer: number
  date: Date
  lines: CartLine[]
  deliveries: OrderDelivery[]
  zipCode: string
  /** "MA": agreed with a seller. */
  payment: Omit<Payment, 'type'> & { type: Payment['type'] | 'MA' }
  /** What was paid. */
  total: number
  amounts: { products: number; warranties: number; freight: number; discount: number; voucher: number }
  state: 'waiting' | 'analysis' | 'paid' | 'refused'
  /** When the payment was approved or refused. */
  decidedAt?: Date
  /** Milliseconds from one step on the way to the next. */
  pace: number
  /** Paid, but the store looks into it. */
  isHeld?: boolean
  pix?: { code: string; ends: Date }
  /** The customer has asked for help with it. */
  hasTicket?: boolean
  /** Who sold it, when it wasn't bought in the app. */
  sale?: { seller: string; unit: string; channel: string }
  /** Partner who led the customer to the store. */
  partner?: string
}

export interface OrderDelivery {
  id: number
  lines: CartLine[]
  /** Working days. */
  days: number
  /** yyyy-MM-dd */
  from: string
  to: string
  /** Where the customer picks it up. */
  storeId: number | null
  isExpress: boolean
  /** A voucher for something that came back. */
  isExchange?: boolean
}

const MINUTE = 60_000
let lastId = 9_104_200
let lastDelivery = 4400

/** Every order, the newest first. */
export const orders: Order[] = []

type NewOrder = Omit<Order, 'id' | 'deliveries'> & { deliveries: Omit<OrderDelivery, 'id'>[] }

export function addOrder(order: NewOrder) {
  const deliveries = order.deliveries.map(delivery => ({ ...delivery, id: ++lastDelivery }))
  const placed: Order = { ...order, id: ++lastId, deliveries }
  orders.unshift(placed)
  return placed
}

export const findOrder = (id: unknown, customer: unknown) =>
  orders.find(order => order.id === Number(id) && order.customer === Number(customer))

/** Turns a cart into an order. The cart itself stays: who sends it again orders again. */
export function createOrder(cart: Cart, partner?: string) {
  const { value: freight, zipCode } = cart.delivery
  const totals = calculateTotals(cart, freight)
  const payment = cart.payment ?? { type: 'CP', total: 0, cards: [] }
  const lines = cart.lines.map(line => ({ ...line }))
  for (const { product, quantity } of lines) product.stock -= quantity

  const { productsDeadline: products, warranties, coupon: voucher } = totals
  const discount = Math.max(0, toCents(products + warranties + freight - voucher - payment.total))
  const isPaid = payment.type === 'CP'
  const order = addOrder({
    customer: cart.customer!,
    date: new Date(),
    lines,
    deliveries: toOrderDeliveries(cart, lines),
    zipCode,
    payment,
    total: payment.total,
    amounts: { products, warranties, freight, discount, voucher },
    state: isPaid ? 'paid' : payment.type === 'CC' ? 'analysis' : 'waiting',
    decidedAt: isPaid ? new Date() : undefined,
    pace: MINUTE,
    partner,
  })
  spendDiscounts(cart, order.id)
  return order
}

/** As the customer chose them; what is picked up, or was never planned, goes as one. */
function toOrderDeliveries({ delivery }: Cart, lines: CartLine[]) {
  const { storeId, isExpress, deliveries = [] } = delivery
  const planned = deliveries.map(each => ({
    ...{ storeId, isExpress, days: each.days, from: each.from, to: each.to },
    lines: lines.filter(({ product }) => each.lines.some(line => line.product === product)),
  }))
  const isWhole = lines.every(line => planned.some(each => each.lines.includes(line)))
  if (isWhole && !storeId) return planned
  const { days = 3, from = '', to = '' } = planned.at(-1) ?? {}
  return [{ storeId, isExpress, days, from, to, lines }]
}

/** The bank's word on a payment. What is refused goes back to the shelves. */
export function setPaymentState(order: Order, state: Order['state']) {
  if (order.state === 'paid' || order.state === 'refused') return
  order.state = state
  if (state === 'paid' || state === 'refused') order.decidedAt = new Date()
  if (state !== 'refused') return
  for (const { product, quantity } of order.lines) product.stock += quantity
  returnDiscounts(order.customer, order.id)
}

for (const order of earlierOrders()) addOrder(order)
