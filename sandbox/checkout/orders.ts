import { type CatalogueProduct, products } from '../catalogue'
import { findCustomer } from '../client/customers'
import type { Cart, CartLine } from './carts'
import type { Payment } from './payments'
import { points } from './points'
import { totalsOf } from './totals'

export interface Order {
  id: number
  customer: number
  date: Date
  lines: CartLine[]
  delivery: Cart['delivery']
  payment: Payment
  /** What was paid. */
  total: number
  /** Partner who led the customer to the store. */
  partner?: string
  status: string
}

const DAY = 24 * 60 * 60 * 1000
let lastId = 9_104_200

/** Every order, the newest first. */
export const orders: Order[] = []

export const findOrder = (id: unknown, customer: unknown) =>
  orders.find(order => order.id === Number(id) && order.customer === Number(customer))

export function addOrder(order: Omit<Order, 'id'>) {
  const placed = { ...order, id: ++lastId }
  orders.unshift(placed)
  return placed
}

/** Turns a cart into an order. The cart itself stays: who sends it again orders again. */
export function orderOf(cart: Cart, partner?: string) {
  const totals = totalsOf(cart, cart.delivery.value)
  const payment = cart.payment ?? { type: 'CP', total: 0, cards: [] }
  for (const { product, quantity } of cart.lines) product.stock -= quantity
  if (cart.usesPoints) points.set(cart.customer!, totals.points - totals.usablePoints)
  return addOrder({
    customer: cart.customer!,
    date: new Date(),
    lines: cart.lines.map(line => ({ ...line })),
    delivery: { ...cart.delivery },
    payment,
    total: payment.total,
    partner,
    status:
      payment.type === 'CC' ? 'Pagamento em análise' : payment.type === 'CP' ? 'Pagamento aprovado' : 'Aguardando pagamento',
  })
}

/** What customers had bought before the shop opened here. */
function earlierOrder(customer: number, daysAgo: number, things: CatalogueProduct[], status: string) {
  const lines = things.map(product => {
    const { cashPrice, price } = product
    return { product, quantity: 1, warrantyId: null, priceCode: null, cashPrice, price }
  })
  const total = Math.round(lines.reduce((sum, line) => sum + line.cashPrice, 0) * 100) / 100
  const zipCode = findCustomer(customer)?.addresses[0]?.cep ?? '01310100'
  addOrder({
    customer,
    date: new Date(Date.now() - daysAgo * DAY),
    lines,
    delivery: { zipCode, value: 0, storeId: null, isExpress: false },
    payment: { type: 'PX', total, cards: [] },
    total,
    status,
  })
}

const sold = products.filter(product => product.availability === 'sale' && product.stock > 20)
earlierOrder(1002, 500, sold.slice(40, 42), 'Entregue')
earlierOrder(1001, 240, sold.slice(10, 11), 'Entregue')
earlierOrder(1002, 45, sold.slice(60, 63), 'Entregue')
earlierOrder(1001, 30, sold.slice(20, 22), 'Entregue')
earlierOrder(1001, 3, sold.slice(30, 31), 'Em transporte')
