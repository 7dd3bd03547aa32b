import { Hono } from 'hono'
import { type CatalogueProduct, findProduct } from '../catalogue'
import { toCents } from '../catalogue/prices'
import { formatIsoDay, formatTimestamp } from '../clock'
import { findPlace, type Place } from './places'

const DAY = 24 * 60 * 60 * 1000
const southAndSouthEast = ['SP', 'RJ', 'MG', 'ES', 'PR', 'SC', 'RS']
const CUT_OFF = 14

/** Where a product can be picked up: the stores of the state, the nearest first. */
export const stores = [
  store(1, 'Torvale Paulista', '01311000', 'Avenida Paulista', 900, 'Bela Vista', 'São Paulo', 'SP'),
  store(
    2,
    'Torvale Santo Amaro',
    '04754020',
    'Rua Tenente-Coronel Carlos da Silva Araújo',
    185,
    'Santo Amaro',
    'São Paulo',
    'SP',
  ),
  store(3, 'Torvale Campinas', '13015001', 'Avenida Francisco Glicério', 1046, 'Centro', 'Campinas', 'SP'),
  store(4, 'Torvale Belo Horizonte', '30130000', 'Avenida Afonso Pena', 1212, 'Centro', 'Belo Horizonte', 'MG'),
  store(5, 'Torvale Curitiba', '80020100', 'Rua Marechal Deodoro', 630, 'Centro', 'Curitiba', 'PR'),
]

export const freight = new Hono().post('/frete', async c => {
  const { idProduct, quantity, cep } = await c.req.json()
  const product = findProduct(idProduct)
  const place = findPlace(String(cep))
  if (!product || !place) return c.json({ message: 'Não entregamos neste CEP.' }, 404)
  const { days, price, isFree } = delivery(product, place, quantity)
  return c.json({
    freight: isFree ? 0 : price,
    time: days,
    minDeliveryDate: dayAsUniversal(workingDay(days)),
    maxDeliveryDate: dayAsUniversal(workingDay(days + 2)),
    exibitionDate: '',
    actualDate: `${formatTimestamp()}Z`,
    address: place,
    exceptionFreeShipping: !isFree && product.freeShipping !== 'none',
    zunousDeliveryOption: express(product, place),
    establishmentsPickup: pickup(product, place),
  })
})

/** What the delivery takes in working days and costs. */
export function delivery(product: CatalogueProduct, { uf }: Place, quantity: number) {
  const isNear = southAndSouthEast.includes(uf)
  const [days, base, perKilo] = uf === 'SP' ? [2, 12.9, 0.6] : isNear ? [4, 19.9, 1.1] : [8, 34.9, 2.3]
  const isFree = product.freeShipping === 'national' || (product.freeShipping === 'regional' && isNear)
  return { days, price: toCents(base + perKilo * product.weight * quantity), isFree }
}

/** In and around São Paulo: today when paid before the cut-off, else tomorrow. */
function express(product: CatalogueProduct, { localidade }: Place) {
  if (!product.expressDelivery || !['São Paulo', 'Campinas'].includes(localidade)) return null
  const day = Date.now() + (Number(formatTimestamp().slice(11, 13)) < CUT_OFF ? 0 : DAY)
  return {
    calculatedShippingValue: 19.9,
    cutoffTime: `${CUT_OFF}:00`,
    minDeliveryDate: dayAsUniversal(day),
    maxDeliveryDate: dayAsUniversal(day),
    time: 1,
  }
}

/** What another shop sells can't be picked up in the store's own. */
function pickup({ seller }: CatalogueProduct, { localidade, uf }: Place) {
  if (seller) return []
  return stores
    .filter(({ state }) => state === uf)
    .map(each => {
      const isCloseEstablishment = each.city === localidade
      const time = isCloseEstablishment ? 1 : 4
      return { ...each, time, isCloseEstablishment, estimatedPickupDate: dayAsUniversal(workingDay(time)) }
    })
    .sort((one, other) => one.time - other.time)
}

function store(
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

function workingDay(count: number) {
  let day = Date.now()
  for (let left = count; left > 0; ) {
    day += DAY
    if (new Date(formatIsoDay(day)).getUTCDay() % 6) left--
  }
  return day
}

/** The service writes its own days and hours as if they were universal time. */
const dayAsUniversal = (day: number) => `${formatIsoDay(day)}T00:00:00.000Z`
