import { toCents } from '../catalogue/prices'
import { freight } from '../freight/freight'
import type { Cart, CartLine } from './carts'

/** What the freight service says about one product. */
interface Quote {
  line: CartLine
  freight: number
  time: number
  minDeliveryDate: string
  maxDeliveryDate: string
  exceptionFreeShipping: boolean
  address: { logradouro: string; bairro: string; localidade: string; uf: string }
  zunousDeliveryOption: { calculatedShippingValue: number; cutoffTime: string; maxDeliveryDate: string } | null
  establishmentsPickup: { id: number; time: number }[]
}

export interface Delivery {
  title: string
  lines: CartLine[]
  value: number
  days: number
  /** yyyy-MM-dd */
  from: string
  to: string
}

export interface DeliveryOption {
  title: string
  value: number
  isExpress: boolean
  isAlternative: boolean
  deliveries: Delivery[]
}

/** What a request says of the customer's choice. */
export interface Choice {
  retiraCD: boolean
  idEstabelecimento: number | null
  opcaoAlternativa: boolean
  salvaOpcaoZuno: boolean
}

const HEAVY = 20

/** The ways in which a cart can reach a place; none when nobody delivers there. */
export async function findDeliveryOptions(cart: Cart, zipCode: string) {
  const quotes = await Promise.all(cart.lines.map(line => fetchQuote(line, zipCode)))
  if (!quotes.length || !quotes.every(each => each !== undefined)) return
  const [first] = quotes as [Quote]

  // other shops deliver their own goods, and heavy ones come from a warehouse of their own
  const apart = groupBy(quotes, ({ line }) => line.product.seller?.name ?? (line.product.weight >= HEAVY ? 'heavy' : 'store'))
  const together = groupBy(quotes, ({ line }) => line.product.seller?.name)
  const options = [buildOption(apart)]
  if (together.length < apart.length) options.push({ ...buildOption(together, 3), isAlternative: true })

  const express = quotes.every(each => each.zunousDeliveryOption) ? first.zunousDeliveryOption : null
  if (express) options.push(buildExpressOption(cart.lines, express.calculatedShippingValue, express.maxDeliveryDate.slice(0, 10)))

  const stores = first.establishmentsPickup
    .filter(({ id }) => id !== cart.lostStoreId && quotes.every(each => each.establishmentsPickup.some(store => store.id === id)))
    .map(store => ({
      ...store,
      time: Math.max(...quotes.map(each => each.establishmentsPickup.find(({ id }) => id === store.id)!.time)),
    }))

  return {
    options,
    stores,
    cutOff: express?.cutoffTime,
    address: [first.address.logradouro, first.address.bairro, `${first.address.localidade} - ${first.address.uf}`]
      .filter(Boolean)
      .join(', '),
    hasException: quotes.some(each => each.exceptionFreeShipping),
  }
}

type Offer = Awaited<ReturnType<typeof findDeliveryOptions>>

/** The way that the customer chose among those on offer; the ordinary one where the wished one isn't. */
export function getChosenDelivery(offer: Offer, choice: Choice) {
  const { options = [], stores = [] } = offer ?? {}
  const store = choice.retiraCD ? stores.find(({ id }) => id === choice.idEstabelecimento) : undefined
  const option =
    (choice.salvaOpcaoZuno && options.find(({ isExpress }) => isExpress)) ||
    (choice.opcaoAlternativa && options.find(({ isAlternative }) => isAlternative)) ||
    options.find(({ isExpress }) => !isExpress)
  return { store, option, value: store ? 0 : (option?.value ?? 0), isExpress: !store && !!option?.isExpress }
}

/** Keeps the choice for the order. */
export function saveChosenDelivery(
  cart: Cart,
  zipCode: string,
  { store, option, value, isExpress }: ReturnType<typeof getChosenDelivery>,
) {
  cart.delivery = { zipCode, value, storeId: store?.id ?? null, isExpress, deliveries: option?.deliveries }
}

async function fetchQuote(line: CartLine, cep: string): Promise<Quote | undefined> {
  const body = JSON.stringify({ idProduct: line.product.code, quantity: line.quantity, cep })
  const answer = await freight.request('/frete', { method: 'POST', body })
  return answer.ok ? { ...(await answer.json()), line } : undefined
}

/** The dearest thing of a delivery pays for what rides along. */
function buildOption(groups: Quote[][], laterDays = 0): DeliveryOption {
  const deliveries = groups.map((quotes, i) => {
    const slowest = quotes.reduce((one, other) => (other.time > one.time ? other : one))
    return {
      title: groups.length > 1 ? `Entrega ${i + 1}` : 'Entrega Única',
      lines: quotes.map(({ line }) => line),
      value: Math.max(...quotes.map(each => each.freight)),
      days: slowest.time + laterDays,
      from: addDays(slowest.minDeliveryDate, laterDays),
      to: addDays(slowest.maxDeliveryDate, laterDays),
    }
  })
  return {
    title: groups.length > 1 ? `Entrega Fracionada em ${groups.length} envios` : 'Entrega Única',
    value: toCents(deliveries.reduce((sum, each) => sum + each.value, 0)),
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

const groupBy = <T>(list: T[], keyOf: (item: T) => unknown) =>
  [...new Set(list.map(keyOf))].map(key => list.filter(item => keyOf(item) === key))
