import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { products } from '../catalogue'

type Fields = Record<string, unknown>

const inHours = (hours: number) => new Date(Date.now() + hours * 60 * 60 * 1000).toISOString()

/** All collections by their path. Each contains its documents by their ids. */
const collections = new Map<string, Map<string, Fields>>()

/** The app can't read these collections, because they contain what customers have written about themselves. */
const isPrivate = (collection: string) => /(^|\/)(account_delete|chat|respostas)$/.test(collection)

/** Returns the documents of a collection, sorted by id. Tests check here what the app has written. */
export const getDocuments = (collection: string) =>
  [...(collections.get(collection) ?? [])].map(([id, fields]) => ({ id, fields })).sort((a, b) => (a.id < b.id ? -1 : 1))

export function setDocument(collection: string, fields: Fields, id: string = randomUUID()) {
  if (!collections.has(collection)) collections.set(collection, new Map())
  collections.get(collection)!.set(id, fields)
  return id
}

/** Opens a campaign page for one day. Its products have exclusive prices, and contain the codes for them. */
function openHotSite(id: string) {
  const imgBanner = '/pictures/banners/preco-exclusivo.svg'
  setDocument('hotsite_ppl', { horaInicio: inHours(-1), horaFinal: inHours(24), imgBanner }, id)
  const offers = products.filter(product => product.exclusivePrice && !product.exclusivePrice.outlet)
  for (const [ordem, { name, pictures, cashPrice, exclusivePrice }] of offers.slice(0, 12).entries())
    setDocument(`hotsite_ppl/${id}/produtos`, {
      ordem,
      titulo: name,
      imagem: `/pictures/256/${pictures[0]}`,
      valorDe: cashPrice.toFixed(2),
      valorPor: exclusivePrice!.cashPrice.toFixed(2),
      ppl: exclusivePrice!.code,
    })
}

openHotSite('ofertas-exclusivas')
setDocument('hotsite_ppl', { horaInicio: inHours(-48), horaFinal: inHours(-24), imgBanner: '' }, 'encerradas')

/** "/hotsite_ppl/7" is the document 7 of a collection. "/hotsite_ppl/7/produtos" is a collection, so its `id` is undefined. */
function parsePath(address: string) {
  const names = new URL(address).pathname.slice(1).split('/').map(decodeURIComponent)
  const id = names.length % 2 ? undefined : names.pop()
  return { collection: names.join('/'), id }
}

export const documents = new Hono()
  .get('/*', c => {
    const { collection, id } = parsePath(c.req.url)
    if (id !== undefined) return c.notFound()
    return isPrivate(collection) ? c.text('Nobody reads these', 403) : c.json(getDocuments(collection))
  })

  .post('/*', async c => {
    const { collection, id } = parsePath(c.req.url)
    if (id !== undefined) return c.notFound()
    return c.json({ id: setDocument(collection, await c.req.json<Fields>()) }, 201)
  })

  .put('/*', async c => {
    const { collection, id } = parsePath(c.req.url)
    if (id === undefined) return c.notFound()
    return c.json({ id: setDocument(collection, await c.req.json<Fields>(), id) })
  })

  .patch('/*', async c => {
    const { collection, id = '' } = parsePath(c.req.url)
    const fields = collections.get(collection)?.get(id)
    if (!fields) return c.notFound()
    const changes = await c.req.json<Fields>()
    const sums = Object.entries(changes).map(([field, amount]) => [field, Number(fields[field] ?? 0) + Number(amount)])
    const isIncrement = !!c.req.query('increment')
    Object.assign(fields, isIncrement ? Object.fromEntries(sums) : changes)
    return c.json({ id })
  })
