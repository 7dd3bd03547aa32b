import { Hono } from 'hono'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

export const records = new Hono()
  .get('/cliente/v2/:code', c => {
    const customer = findCustomer(Number(c.req.param('code')))
    return c.json(customer ? accepted(customer.record) : refused('Cliente não encontrado'))
  })

  .put('/cliente/:code/atualiza-foto', async c => {
    const customer = findCustomer(Number(c.req.param('code')))
    const { foto } = await c.req.parseBody()
    if (!customer || !(foto instanceof File)) return c.json(refused('Foto inválida'), 400)
    const picture = Buffer.from(await foto.arrayBuffer()).toString('base64')
    customer.record.foto = `data:${foto.type || 'image/jpeg'};base64,${picture}`
    return c.json(accepted())
  })
