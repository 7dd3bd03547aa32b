import { Hono } from 'hono'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

const LARGEST = 1_048_576

const pictures = new Map<string, File>()

export const photos = new Hono().put('/cliente/:code/atualiza-foto', async c => {
  const customer = findCustomer(Number(c.req.param('code')))
  const { foto } = await c.req.parseBody()
  if (!customer || !(foto instanceof File) || !foto.size) return c.json(refused('Foto inválida'), 400)
  if (foto.size > LARGEST) return c.json(refused('Foto muito grande'), 413)
  // a new address for each, or the old picture would stay in the phone's memory
  const name = `${customer.record.codCliente}-${crypto.randomUUID()}`
  pictures.set(name, foto)
  customer.record.foto = `/services/https/photos.sandbox/${name}`
  return c.json(accepted())
})

/** Where the pictures lie, for anybody who knows the address. */
export const photoFiles = new Hono().get('/:name', async c => {
  const picture = pictures.get(c.req.param('name'))
  if (!picture) return c.notFound()
  const isPicture = picture.type.startsWith('image/') && picture.type !== 'image/svg+xml'
  return c.body(await picture.arrayBuffer(), 200, { 'Content-Type': isPicture ? picture.type : 'image/jpeg' })
})
