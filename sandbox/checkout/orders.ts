import { toCents } from '../catalogue/prices'
import { findBuyer } from '../client/buyers'
import type { Address } from '../client/customers'
import type { Cart, CartLine } from './carts'
import { returnDiscounts, spendDiscounts } from './discounts'
import { buildEarlierOrders } from './earlierOrders'
import type { Payment } from './payments'
import { calculateTotals } from './totals'

export interface Order {
  id: number
  /** The code of the customer, or of the company that they bought for. */
  customer: number
  date: Date
  lines: CartLine[]
  deliveries: OrderDelivery[]
  zipCode: string
  /** The buyer's address when they placed the order. Undefined if they had none with this postal code. */
  address: Address | undefined
  /** The type "MA" means that the customer agreed on the payment with a salesperson, in a store or by phone. */
  payment: Omit<Payment, 'type'> & { type: Payment['type'] | 'MA' }
  /** What the customer pays, after all discounts. */
  total: number
  amounts: { products: number; warranties: number; freight: number; discount: number; voucher: number }
  state: 'waiting' | 'analysis' | 'paid' | 'refused'
  /** When the payment was approved or refused. */
  decidedAt?: Date
  /** Milliseconds of each step after the payment. The invoice comes after one step, the delivery after five. */
  stepInterval: number
  /** The order is paid, but the store checks it before it goes on. */
  isUnderReview?: boolean
  pix?: { code: string; ends: Date }
  /** The customer has opened a ticket about it. */
  hasTicket?: boolean
  /** Who sold the order. Only for orders from a store or by phone. */
  sale?: { seller: string; unit: string; channel: string }
  /** The partner whose link led the customer to the shop. */
  partner?: string
}

export interface OrderDelivery {
  id: number
  lines: CartLine[]
  /** Working days. */
  days: number
  /** The first and the last day on which it may arrive, yyyy-MM-dd. */
  from: string
  to: string
  /** The store where the customer picks it up. Null if it is delivered. */
  storeId: number | null
  isExpress: boolean
  /** The customer has returned a product and gets a voucher for it. */
  isExchange?: boolean
}

const MINUTE = 60_000
let lastId = 9_104_200
let lastDelivery = 4400

/** All orders of all customers, the newest first. */
export const orders: Order[] = []

type NewOrder = Omit<Order, 'id' | 'address' | 'deliveries'> & { deliveries: Omit<OrderDelivery, 'id'>[] }

export function addOrder(order: NewOrder) {
  const deliveries = order.deliveries.map(delivery => ({ ...delivery, id: ++lastDelivery }))
  const newOrder: Order = { ...order, id: ++lastId, address: copyAddress(order), deliveries }
  orders.unshift(newOrder)
  return newOrder
}

/** Copies the address, so that the order keeps it when the customer changes theirs. Prefers the main one: orders go there. */
function copyAddress({ customer, zipCode }: NewOrder) {
  const { addresses = [] } = findBuyer(customer) ?? {}
  const matches = addresses.filter(({ cep, isActive }) => isActive && cep === zipCode)
  const address = matches.find(({ bitPrincipal }) => bitPrincipal) ?? matches[0]
  return address && { ...address }
}

export const findOrder = (id: unknown, customer: unknown) =>
  orders.find(order => order.id === Number(id) && order.customer === Number(customer))

/** The state of a new order: a voucher ("CP") has paid it already, the bank checks a card, a billet or PIX is still unpaid. */
const initialStates = { CP: 'paid', CC: 'analysis', B: 'waiting', PX: 'waiting' } as const

/** Creates an order from a cart. The cart stays as it is: if the app sends it a second time, the customer orders twice. */
export function createOrder(cart: Cart, partner?: string) {
  const { value: freight, zipCode } = cart.delivery
  const totals = calculateTotals(cart, freight)
  // a cart can be ordered without a payment only if discounts cover everything
  const payment: Payment = cart.payment ?? { type: 'CP', total: 0, cards: [] }
  const lines = cart.lines.map(line => ({ ...line }))
  for (const { product, quantity } of lines) product.stock -= quantity

  const { productsDeadline: products, warranties, coupon: voucher } = totals
  const discount = Math.max(0, toCents(products + warranties + freight - voucher - payment.total))
  const state = initialStates[payment.type]
  const order = addOrder({
    customer: cart.customer!,
    date: new Date(),
    lines,
    deliveries: toOrderDeliveries(cart, lines),
    zipCode,
    payment,
    total: payment.total,
    amounts: { products, warranties, freight, discount, voucher },
    state,
    decidedAt: state === 'paid' ? new Date() : undefined,
    stepInterval: MINUTE,
    partner,
  })
  spendDiscounts(cart, order.id)
  return order
}

/** Returns the deliveries that the customer chose, or a single one if those don't contain every product of the cart. */
function toOrderDeliveries({ delivery }: Cart, lines: CartLine[]) {
  const { storeId, isExpress, deliveries = [] } = delivery
  const chosen = deliveries.map(({ days, from, to, lines: chosenLines }) => ({
    ...{ storeId, isExpress, days, from, to },
    lines: lines.filter(({ product }) => chosenLines.some(line => line.product === product)),
  }))
  const isComplete = lines.every(line => chosen.some(each => each.lines.includes(line)))
  if (isComplete) return chosen
  const { days = 3, from = '', to = '' } = chosen.at(-1) ?? {}
  return [{ storeId, isExpress, days, from, to, lines }]
}

/** Sets the state that the bank has decided. A paid or refused order never changes again. Refused products are in stock again. */
export function setPaymentState(order: Order, state: Order['state']) {
  if (order.state === 'paid' || order.state === 'refused') return
  order.state = state
  if (state === 'paid' || state === 'refused') order.decidedAt = new Date()
  if (state !== 'refused') return
  for (const { product, quantity } of order.lines) product.stock += quantity
  returnDiscounts(order.customer, order.id)
}

for (const order of buildEarlierOrders()) addOrder(order)
