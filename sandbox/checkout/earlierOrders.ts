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

/** Builds the orders that exist when the stand-ins start, the oldest first. There is one for each state of an order. */
export function buildEarlierOrders(): NewOrder[] {
  const inStock = products.filter(({ availability, stock }) => availability === 'sale' && stock > 20)
  const own = inStock.filter(({ seller }) => !seller)
  const soldByOthers = inStock.filter(({ seller }) => seller)
  const insured = own.find(product => product.warranties.length) ?? findProduct(1010)!

  return [
    buildEarlierOrder(1002, 500, own.slice(40, 42)),
    buildEarlierOrder(1001, 240, own.slice(10, 11)),
    buildEarlierOrder(1001, 85, own.slice(12, 13)),
    buildEarlierOrder(1001, 70, own.slice(14, 15), { type: 'CP' }),
    buildEarlierOrder(2001, 60, own.slice(62, 64)),
    buildEarlierOrder(1001, 55, own.slice(16, 17), { state: 'refused', type: 'CC', cards: ['VISA'] }),
    buildEarlierOrder(1002, 45, own.slice(60, 63)),
    buildEarlierOrder(1001, 40, own.slice(18, 19), { isExchange: true }),
    buildEarlierOrder(1001, 30, [insured, ...own.slice(20, 22)], { warrantyId: insured.warranties[0]?.id }),
    buildEarlierOrder(1001, 25, own.slice(23, 24), { type: 'MA', sale: byPhone, storeId: 2, stepInterval: 0 }),
    splitDelivery(
      buildEarlierOrder(1001, 20, own.slice(24, 26), { sale: inStore, storeId: 1, stepInterval: 0, type: 'CC', cards: ['VISA'] }),
    ),
    buildEarlierOrder(2002, 12, own.slice(64, 65)),
    buildEarlierOrder(1001, 9, soldByOthers.slice(0, 1)),
    buildEarlierOrder(1001, 8, [...soldByOthers.slice(1, 2), ...own.slice(26, 28)], { type: 'CC', cards: ['VISA'] }),
    buildEarlierOrder(1001, 4, own.slice(28, 29), { storeId: 1 }),
    buildEarlierOrder(1001, 3, own.slice(30, 31), { units: 3 }),
    buildEarlierOrder(1001, 2, own.slice(32, 34), { type: 'CC', cards: ['VISA', 'MASTERCARD'] }),
    buildEarlierOrder(1001, 1, own.slice(34, 35), { isUnderReview: true, type: 'CC', cards: ['ELO'] }),
    buildEarlierOrder(1001, 0.5, [findProduct(1015)!], { isExpress: true }),
    buildEarlierOrder(1001, 0.3, own.slice(35, 36), { state: 'analysis', type: 'CC', cards: ['VISA'] }),
    buildEarlierOrder(2001, 0.2, own.slice(65, 66), { state: 'waiting', type: 'B' }),
    buildEarlierOrder(1001, 0.1, own.slice(36, 37), { state: 'waiting', type: 'B' }),
    buildEarlierOrder(1001, 0.05, own.slice(38, 39), { state: 'waiting' }),
  ]
}

interface OrderDetails extends Partial<NewOrder> {
  /** How it was paid. */
  type?: NewOrder['payment']['type']
  /** The brands of the cards that paid. */
  cards?: string[]
  storeId?: number
  isExpress?: boolean
  isExchange?: boolean
  /** A warranty of the first product. */
  warrantyId?: number
  /** How many units of each product. */
  units?: number
}

/**
 * Builds an order of one unit of each product, at the cash price. Without details, it was paid by PIX and has made one step
 * of its way each day. Products of other sellers get a delivery of their own.
 */
function buildEarlierOrder(customer: number, daysAgo: number, bought: CatalogueProduct[], details: OrderDetails = {}): NewOrder {
  const {
    type = 'PX',
    cards = [],
    storeId = null,
    isExpress = false,
    isExchange,
    warrantyId = null,
    units = 1,
    ...rest
  } = details
  const date = new Date(Date.now() - daysAgo * DAY)
  const lines = bought.map((product, i) => {
    const { cashPrice } = product
    return { product, quantity: units, warrantyId: i === 0 ? warrantyId : null, priceCode: null, cashPrice, price: cashPrice }
  })
  const amounts = {
    products: toCents(lines.reduce((sum, line) => sum + units * line.cashPrice, 0)),
    warranties: bought[0]!.warranties.find(({ id }) => id === warrantyId)?.price ?? 0,
    freight: 0,
    discount: 0,
    voucher: 0,
  }
  const total = toCents(amounts.products + amounts.warranties)
  // "CP": a voucher paid for everything
  if (type === 'CP') amounts.voucher = total
  const paid = type === 'CP' ? 0 : total

  const plan = { days: 3, from: formatLaterDay(date, 3), to: formatLaterDay(date, 5), storeId, isExpress, isExchange }
  const sellers = [...new Set(bought.map(({ seller }) => seller))]
  return {
    ...{ customer, date, lines, amounts, total: paid },
    deliveries: sellers.map(seller => ({ ...plan, lines: lines.filter(({ product }) => product.seller === seller) })),
    zipCode: findBuyer(customer)?.addresses[0]?.cep ?? '',
    payment: { type, total: paid, cards: cards.map(brand => buildPaidCard(brand, toCents(paid / cards.length))) },
    state: 'paid',
    decidedAt: new Date(date.getTime() + HOUR),
    stepInterval: DAY,
    ...rest,
  }
}

/** Splits an order from a store: the customer took the first product with them, the others are sent to their home. */
function splitDelivery(order: NewOrder): NewOrder {
  const [first, ...rest] = order.lines
  const [delivery] = order.deliveries
  return {
    ...order,
    deliveries: [
      { ...delivery!, lines: [first!] },
      { ...delivery!, lines: rest, storeId: null },
    ],
  }
}

const buildPaidCard = (brand: string, total: number) => ({
  ...{ brand, total, installments: 2, installmentValue: toCents(total / 2) },
  lastFour: brand === 'VISA' ? '1111' : '4444',
  bankReplies: { first: approved },
})

const formatLaterDay = (date: Date, daysLater: number) => formatIsoDay(date.getTime() + daysLater * DAY)
