import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { products } from '../catalogue'

type Fields = Record<string, unknown>

const inHours = (hours: number) => new Date(Date.now() + hours * 60 * 60 * 1000).toISOString()

/** Every collection by its path, with its documents by their ids. */
const collections = new Map<string, Map<string, Fields>>()

/** What customers write about themselves is read by the store's own people only. */
const isPrivate = (collection: string) => /(^|\/)(account_delete|chat|respostas)$/.test(collection)

/** The documents of a collection, by ascending id; tests look here for what an app has written. */
export const getDocuments = (collection: string) =>
  [...(collections.get(collection) ?? [])].map(([id, fields]) => ({ id, fields })).sort((a, b) => (a.id < b.id ? -1 : 1))

export function setDocument(collection: string, fields: Fields, id: string = randomUUID()) {
  if (!collections.has(collection)) collections.set(collection, new Map())
  collections.get(collection)!.set(id, fields)
  return id
}

/** Opens an exclusive-price hot site for a day; its products hold the codes. */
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

/** "/hotsite_ppl/7/produtos" names a collection, "/hotsite_ppl/7" a document of one. */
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
    const sums = Object.entries(changes).map(([field, by]) => [field, Number(fields[field] ?? 0) + Number(by)])
    Object.assign(fields, c.req.query('increment') ? Object.fromEntries(sums) : changes)
    return c.json({ id })
  })
