import { toCents } from '../catalogue/prices'
import { freight } from '../freight/freight'
import type { Cart, CartLine } from './carts'

/** The freight service's answer about one product. */
interface Quote {
  line: CartLine
  freight: number
  /** Working days. */
  time: number
  minDeliveryDate: string
  maxDeliveryDate: string
  /** The product has free shipping, but not to this address. */
  exceptionFreeShipping: boolean
  address: { logradouro: string; bairro: string; localidade: string; uf: string }
  zunousDeliveryOption: { calculatedShippingValue: number; cutoffTime: string; maxDeliveryDate: string } | null
  establishmentsPickup: { id: number; time: number; estimatedPickupDate: string }[]
}

export interface Delivery {
  title: string
  lines: CartLine[]
  value: number
  /** Working days. */
  days: number
  /** The first and the last day on which it may arrive, yyyy-MM-dd. */
  from: string
  to: string
}

/** One way to deliver the whole cart, in one or several deliveries. */
export interface DeliveryOption {
  title: string
  value: number
  isExpress: boolean
  /** Fewer deliveries than the standard option, but later. */
  isAlternative: boolean
  deliveries: Delivery[]
}

/** The fields of a request that name the delivery chosen by the customer. */
export interface DeliveryChoice {
  /** The customer picks the order up in the store `idEstabelecimento`. */
  retiraCD: boolean
  idEstabelecimento: number | null
  opcaoAlternativa: boolean
  /** The express delivery. */
  salvaOpcaoZuno: boolean
}

/** Products that weigh at least so many kilograms come from another warehouse. */
const heavyWeight = 20

/** Returns all ways to deliver a cart. Undefined if one of its products can't be delivered there, or if the cart is empty. */
export async function findDeliveryOptions(cart: Cart, zipCode: string) {
  const quotes = await Promise.all(cart.lines.map(line => fetchQuote(line, zipCode)))
  if (!quotes.length || !quotes.every(quote => quote !== undefined)) return
  const [first] = quotes as [Quote]

  const options = buildStandardOptions(quotes)
  const express = quotes.every(quote => quote.zunousDeliveryOption) ? first.zunousDeliveryOption : null
  if (express) options.push(buildExpressOption(cart.lines, express.calculatedShippingValue, express.maxDeliveryDate.slice(0, 10)))

  const { logradouro, bairro, localidade, uf } = first.address
  return {
    options,
    stores: findPickupStores(quotes).filter(({ id }) => id !== cart.lostStoreId),
    cutOff: express?.cutoffTime,
    address: [logradouro, bairro, `${localidade} - ${uf}`].filter(Boolean).join(', '),
    hasFreeShippingException: quotes.some(quote => quote.exceptionFreeShipping),
  }
}

/** The standard option delivers everything as early as possible. The alternative needs fewer deliveries, but three days more. */
function buildStandardOptions(quotes: Quote[]) {
  // each seller delivers its own products
  const getSeller = ({ line }: Quote) => line.product.seller?.name
  const getWarehouse = (quote: Quote) => getSeller(quote) ?? (quote.line.product.weight >= heavyWeight ? 'heavy' : 'store')
  const bySeller = groupBy(quotes, getSeller)
  const byWarehouse = groupBy(quotes, getWarehouse)
  const options = [buildOption(byWarehouse)]
  if (bySeller.length < byWarehouse.length) options.push({ ...buildOption(bySeller, 3), isAlternative: true })
  return options
}

/** Returns the stores where all products can be picked up. The slowest product decides how long that takes. */
function findPickupStores(quotes: Quote[]) {
  const [first] = quotes as [Quote]
  return first.establishmentsPickup.flatMap(store => {
    const offers = quotes.map(quote => quote.establishmentsPickup.find(({ id }) => id === store.id))
    return offers.every(offer => offer !== undefined) ? { ...store, time: Math.max(...offers.map(({ time }) => time)) } : []
  })
}

export type DeliveryOffer = Awaited<ReturnType<typeof findDeliveryOptions>>

/** Returns the delivery that the customer chose. If it isn't offered, returns the standard one. */
export function getChosenDelivery(offer: DeliveryOffer, choice: DeliveryChoice) {
  const { options = [], stores = [] } = offer ?? {}
  const store = choice.retiraCD ? stores.find(({ id }) => id === choice.idEstabelecimento) : undefined
  const option =
    (choice.salvaOpcaoZuno && options.find(({ isExpress }) => isExpress)) ||
    (choice.opcaoAlternativa && options.find(({ isAlternative }) => isAlternative)) ||
    options.find(({ isExpress }) => !isExpress)
  return { store, option, value: store ? 0 : (option?.value ?? 0), isExpress: !store && !!option?.isExpress }
}

/** Saves the chosen delivery in the cart, because the order will use it. */
export function saveChosenDelivery(
  cart: Cart,
  zipCode: string,
  { store, option, value, isExpress }: ReturnType<typeof getChosenDelivery>,
) {
  const deliveries = store ? [createPickup(cart.lines, store)] : option?.deliveries
  cart.delivery = { zipCode, value, storeId: store?.id ?? null, isExpress, deliveries }
}

/** All products are ready in the store on the same day. */
function createPickup(lines: CartLine[], { time, estimatedPickupDate }: Quote['establishmentsPickup'][number]): Delivery {
  const day = estimatedPickupDate.slice(0, 10)
  return { title: 'Retirada', lines, value: 0, days: time, from: day, to: day }
}

async function fetchQuote(line: CartLine, cep: string): Promise<Quote | undefined> {
  const body = JSON.stringify({ idProduct: line.product.code, quantity: line.quantity, cep })
  const answer = await freight.request('/frete', { method: 'POST', body })
  return answer.ok ? { ...(await answer.json()), line } : undefined
}

/** Builds an option with one delivery for each group. A delivery costs only the highest freight among its products. */
function buildOption(groups: Quote[][], laterDays = 0): DeliveryOption {
  const deliveries = groups.map((quotes, i) => {
    const slowest = quotes.reduce((one, other) => (other.time > one.time ? other : one))
    return {
      title: groups.length > 1 ? `Entrega ${i + 1}` : 'Entrega Única',
      lines: quotes.map(({ line }) => line),
      value: Math.max(...quotes.map(quote => quote.freight)),
      days: slowest.time + laterDays,
      from: addDays(slowest.minDeliveryDate, laterDays),
      to: addDays(slowest.maxDeliveryDate, laterDays),
    }
  })
  return {
    title: groups.length > 1 ? `Entrega Fracionada em ${groups.length} envios` : 'Entrega Única',
    value: toCents(deliveries.reduce((sum, delivery) => sum + delivery.value, 0)),
    isExpress: false,
    isAlternative: false,
    deliveries,
  }
}

const buildExpressOption = (lines: CartLine[], value: number, day: string): DeliveryOption => ({
  title: 'Entrega Zuno',
  value,
  isExpress: true,
  isAlternative: false,
  deliveries: [{ title: 'Entrega Única', lines, value, days: 1, from: day, to: day }],
})

function addDays(date: string, days: number) {
  const day = new Date(date)
  day.setUTCDate(day.getUTCDate() + days)
  return day.toISOString().slice(0, 10)
}

const groupBy = <T>(list: T[], getKey: (item: T) => unknown) =>
  [...new Set(list.map(getKey))].map(key => list.filter(item => getKey(item) === key))
