import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { homeBanners, products } from '../catalogue'

const inHours = (hours: number) => new Date(Date.now() + hours * 60 * 60 * 1000).toISOString()

/** Every collection by its path. */
const collections = new Map<string, { id: string; fields: object }[]>()

/** Opens an exclusive-price hot site for a day; its products hold the codes. */
function openHotSite(id: string) {
  const banner = homeBanners['side-banner'][0]
  add('hotsite_ppl', { horaInicio: inHours(-1), horaFinal: inHours(24), imgBanner: `/pictures${banner?.image}` }, id)
  const offers = products.filter(product => product.exclusivePrice && !product.exclusivePrice.outlet)
  for (const [ordem, { name, pictures, cashPrice, exclusivePrice }] of offers.slice(0, 12).entries())
    add(`hotsite_ppl/${id}/produtos`, {
      ordem,
      titulo: name,
      imagem: `/pictures/256/${pictures[0]}`,
      valorDe: cashPrice.toFixed(2),
      valorPor: exclusivePrice!.cashPrice.toFixed(2),
      ppl: exclusivePrice!.code,
    })
}

function add(collection: string, fields: Record<string, unknown>, id: string = randomUUID()) {
  collections.set(collection, [...(collections.get(collection) ?? []), { id, fields }])
}

openHotSite('ofertas-exclusivas')

export const documents = new Hono().get('/*', c => c.json(collections.get(c.req.path.slice(1)) ?? []))
