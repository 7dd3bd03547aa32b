import { type CatalogueProduct, findProduct, products } from '../catalogue'
import { toCents } from '../catalogue/prices'
import { findBuyer } from '../client/buyers'
import { formatIsoDay } from '../clock'
import { approved } from './bankReplies'
import type { addOrder } from './orders'

type NewOrder = Parameters<typeof addOrder>[0]

const HOUR = 3_600_000
const DAY = 24 * HOUR

const inStore = { seller: 'Paulo Reis', unit: 'Loja Paulista', channel: 'Torvale Paulista' }
const byPhone = { seller: 'Rita Moura', unit: 'Televendas', channel: 'Televendas' }

/** What customers had bought before the shop opened here, the oldest first: one order for each state. */
export function earlierOrders(): NewOrder[] {
  const sold = products.filter(product => product.availability === 'sale' && product.stock > 20 && !product.seller)
  const foreign = products.filter(product => product.availability === 'sale' && product.stock > 20 && product.seller)
  const insured = sold.find(product => product.warranties.length) ?? findProduct(1010)!

  return [
    buildEarlierOrder(1002, 500, sold.slice(40, 42)),
    buildEarlierOrder(1001, 240, sold.slice(10, 11)),
    buildEarlierOrder(1001, 85, sold.slice(12, 13)),
    buildEarlierOrder(1001, 70, sold.slice(14, 15), { way: 'CP' }),
    buildEarlierOrder(2001, 60, sold.slice(62, 64)),
    buildEarlierOrder(1001, 55, sold.slice(16, 17), { state: 'refused', way: 'CC', cards: ['VISA'] }),
    buildEarlierOrder(1002, 45, sold.slice(60, 63)),
    buildEarlierOrder(1001, 40, sold.slice(18, 19), { isExchange: true }),
    buildEarlierOrder(1001, 30, [insured, ...sold.slice(20, 22)], { warrantyId: insured.warranties[0]?.id }),
    buildEarlierOrder(1001, 25, sold.slice(23, 24), { way: 'MA', sale: byPhone, storeId: 2, pace: 0 }),
    partlySentHome(
      buildEarlierOrder(1001, 20, sold.slice(24, 26), { sale: inStore, storeId: 1, pace: 0, way: 'CC', cards: ['VISA'] }),
    ),
    buildEarlierOrder(2002, 12, sold.slice(64, 65)),
    buildEarlierOrder(1001, 9, foreign.slice(0, 1)),
    buildEarlierOrder(1001, 8, [...foreign.slice(1, 2), ...sold.slice(26, 28)], { way: 'CC', cards: ['VISA'] }),
    buildEarlierOrder(1001, 4, sold.slice(28, 29), { storeId: 1 }),
    buildEarlierOrder(1001, 3, sold.slice(30, 31), { units: 3 }),
    buildEarlierOrder(1001, 2, sold.slice(32, 34), { way: 'CC', cards: ['VISA', 'MASTERCARD'] }),
    buildEarlierOrder(1001, 1, sold.slice(34, 35), { isHeld: true, way: 'CC', cards: ['ELO'] }),
    buildEarlierOrder(1001, 0.5, [findProduct(1015)!], { isExpress: true }),
    buildEarlierOrder(1001, 0.3, sold.slice(35, 36), { state: 'analysis', way: 'CC', cards: ['VISA'] }),
    buildEarlierOrder(2001, 0.2, sold.slice(65, 66), { state: 'waiting', way: 'B' }),
    buildEarlierOrder(1001, 0.1, sold.slice(36, 37), { state: 'waiting', way: 'B' }),
    buildEarlierOrder(1001, 0.05, sold.slice(38, 39), { state: 'waiting' }),
  ]
}

interface Known extends Partial<NewOrder> {
  way?: NewOrder['payment']['type']
  /** Brands of the cards that paid. */
  cards?: string[]
  storeId?: number
  isExpress?: boolean
  isExchange?: boolean
  warrantyId?: number
  /** Of each thing. */
  units?: number
}

/** Paid by PIX, and a day on the way for each step, unless told otherwise. Other shops deliver their own goods. */
function buildEarlierOrder(customer: number, daysAgo: number, things: CatalogueProduct[], known: Known = {}): NewOrder {
  const { way = 'PX', cards = [], storeId = null, isExpress = false, isExchange, warrantyId = null, units = 1, ...rest } = known
  const date = new Date(Date.now() - daysAgo * DAY)
  const lines = things.map((product, i) => {
    const { cashPrice, price } = product
    return { product, quantity: units, warrantyId: i === 0 ? warrantyId : null, priceCode: null, cashPrice, price }
  })
  const amounts = {
    products: toCents(lines.reduce((sum, line) => sum + units * line.cashPrice, 0)),
    warranties: things[0]!.warranties.find(({ id }) => id === warrantyId)?.price ?? 0,
    freight: 0,
    discount: 0,
    voucher: 0,
  }
  const total = toCents(amounts.products + amounts.warranties)
  if (way === 'CP') amounts.voucher = total
  const paid = way === 'CP' ? 0 : total

  const plan = { days: 3, from: dayOf(date, 3), to: dayOf(date, 5), storeId, isExpress, isExchange }
  const sellers = [...new Set(things.map(({ seller }) => seller))]
  return {
    ...{ customer, date, lines, amounts, total: paid },
    deliveries: sellers.map(seller => ({ ...plan, lines: lines.filter(({ product }) => product.seller === seller) })),
    zipCode: findBuyer(customer)?.addresses[0]?.cep ?? '',
    payment: { type: way, total: paid, cards: cards.map(brand => paidCard(brand, toCents(paid / cards.length))) },
    state: 'paid',
    decidedAt: new Date(date.getTime() + HOUR),
    pace: DAY,
    ...rest,
  }
}

/** The first thing was taken along from the store. */
function partlySentHome(order: NewOrder): NewOrder {
  const [first, ...rest] = order.lines
  const [taken] = order.deliveries
  return {
    ...order,
    deliveries: [
      { ...taken!, lines: [first!] },
      { ...taken!, lines: rest, storeId: null },
    ],
  }
}

const paidCard = (brand: string, total: number) => ({
  ...{ brand, total, installments: 2, installmentValue: toCents(total / 2) },
  lastFour: brand === 'VISA' ? '1111' : '4444',
  bankReplies: { first: approved },
})

const dayOf = (date: Date, daysLater: number) => formatIsoDay(date.getTime() + daysLater * DAY)
