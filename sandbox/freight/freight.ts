import { Hono } from 'hono'
import { type CatalogueProduct, findProduct } from '../catalogue'
import { toCents } from '../catalogue/prices'
import { formatIsoDay, formatTimestamp } from '../clock'
import { findPlace, type Place } from './places'

const DAY = 24 * 60 * 60 * 1000
const southAndSouthEast = ['SP', 'RJ', 'MG', 'ES', 'PR', 'SC', 'RS']
/** An order that is paid before this hour can arrive on the same day. */
const CUT_OFF_HOUR = 14

/** The stores where orders can be picked up. */
export const stores = [
  createStore(1, 'Torvale Paulista', '01311000', 'Avenida Paulista', 900, 'Bela Vista', 'São Paulo', 'SP'),
  createStore(
    2,
    'Torvale Santo Amaro',
    '04754020',
    'Rua Tenente-Coronel Carlos da Silva Araújo',
    185,
    'Santo Amaro',
    'São Paulo',
    'SP',
  ),
  createStore(3, 'Torvale Campinas', '13015001', 'Avenida Francisco Glicério', 1046, 'Centro', 'Campinas', 'SP'),
  createStore(4, 'Torvale Belo Horizonte', '30130000', 'Avenida Afonso Pena', 1212, 'Centro', 'Belo Horizonte', 'MG'),
  createStore(5, 'Torvale Curitiba', '80020100', 'Rua Marechal Deodoro', 630, 'Centro', 'Curitiba', 'PR'),
]

export const freight = new Hono().post('/frete', async c => {
  const { idProduct, quantity, cep } = await c.req.json()
  const product = findProduct(idProduct)
  const place = findPlace(String(cep))
  if (!product || !place) return c.json({ message: 'Não entregamos neste CEP.' }, 404)
  const { days, price, isFree } = calculateDelivery(product, place, quantity)
  const maxDays = days + 2
  return c.json({
    freight: isFree ? 0 : price,
    time: maxDays,
    minDeliveryDate: formatDayAsUtc(getDayAfterWorkingDays(days)),
    maxDeliveryDate: formatDayAsUtc(getDayAfterWorkingDays(maxDays)),
    exibitionDate: '',
    actualDate: `${formatTimestamp()}Z`,
    address: place,
    exceptionFreeShipping: !isFree && product.freeShipping !== 'none',
    zunousDeliveryOption: findExpressDelivery(product, place),
    establishmentsPickup: findPickupStores(product, place),
  })
})

/** Returns how many working days a delivery to a state takes at least, and what it costs. */
function getDeliveryRate(state: string) {
  if (state === 'SP') return { days: 2, basePrice: 12.9, pricePerKilo: 0.6 }
  if (southAndSouthEast.includes(state)) return { days: 4, basePrice: 19.9, pricePerKilo: 1.1 }
  return { days: 8, basePrice: 34.9, pricePerKilo: 2.3 }
}

function calculateDelivery({ freeShipping, weight }: CatalogueProduct, { uf }: Place, quantity: number) {
  const { days, basePrice, pricePerKilo } = getDeliveryRate(uf)
  const isFreeInRegion = freeShipping === 'regional' && southAndSouthEast.includes(uf)
  const isFree = freeShipping === 'national' || isFreeInRegion
  return { days, price: toCents(basePrice + pricePerKilo * weight * quantity), isFree }
}

/** The express delivery arrives today or, after the cut-off hour, tomorrow. It only exists in São Paulo and Campinas. */
function findExpressDelivery(product: CatalogueProduct, { localidade }: Place) {
  const isAvailable = product.expressDelivery && ['São Paulo', 'Campinas'].includes(localidade)
  if (!isAvailable) return null
  const hour = Number(formatTimestamp().slice(11, 13))
  const day = Date.now() + (hour < CUT_OFF_HOUR ? 0 : DAY)
  return {
    calculatedShippingValue: 19.9,
    cutoffTime: `${CUT_OFF_HOUR}:00`,
    minDeliveryDate: formatDayAsUtc(day),
    maxDeliveryDate: formatDayAsUtc(day),
    time: 1,
  }
}

/** Returns the stores of the state, those of the same city first. Empty for a marketplace product, which no store has. */
function findPickupStores({ seller }: CatalogueProduct, { localidade, uf }: Place) {
  if (seller) return []
  return stores
    .filter(({ state }) => state === uf)
    .map(store => {
      const isCloseEstablishment = store.city === localidade
      const time = isCloseEstablishment ? 1 : 4
      return { ...store, time, isCloseEstablishment, estimatedPickupDate: formatDayAsUtc(getDayAfterWorkingDays(time)) }
    })
    .sort((one, other) => one.time - other.time)
}

function createStore(
  id: number,
  name: string,
  zipCode: string,
  street: string,
  number: number,
  neighborhood: string,
  city: string,
  state: string,
) {
  return { id, idBranch: 100 + id, name, zipCode, street, number: String(number), neighborhood, city, state, complement: '' }
}

function getDayAfterWorkingDays(count: number) {
  let day = Date.now()
  for (let daysLeft = count; daysLeft > 0; ) {
    day += DAY
    const isWeekend = new Date(formatIsoDay(day)).getUTCDay() % 6 === 0
    if (!isWeekend) daysLeft--
  }
  return day
}

/** The service sends São Paulo's days as if they were UTC. */
const formatDayAsUtc = (day: number) => `${formatIsoDay(day)}T00:00:00.000Z`
