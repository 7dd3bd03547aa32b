import { Hono } from 'hono'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

const MAX_SIZE = 1_048_576

const pictures = new Map<string, File>()

export const photos = new Hono().put('/cliente/:code/atualiza-foto', async c => {
  const customer = findCustomer(Number(c.req.param('code')))
  const { foto } = await c.req.parseBody()
  if (!customer || !(foto instanceof File) || !foto.size) return c.json(refused('Foto inválida'), 400)
  if (foto.size > MAX_SIZE) return c.json(refused('Foto muito grande'), 413)
  // each photo has a new address, otherwise the phone would show the old one from its cache
  const name = `${customer.record.codCliente}-${crypto.randomUUID()}`
  pictures.set(name, foto)
  customer.record.foto = `/services/https/photos.sandbox/${name}`
  return c.json(accepted())
})

/** Serves the photos to anybody who knows their address. */
export const photoFiles = new Hono().get('/:name', async c => {
  const picture = pictures.get(c.req.param('name'))
  if (!picture) return c.notFound()
  const isPicture = picture.type.startsWith('image/') && picture.type !== 'image/svg+xml'
  return c.body(await picture.arrayBuffer(), 200, { 'Content-Type': isPicture ? picture.type : 'image/jpeg' })
})
