import { Hono } from 'hono'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

/** What guests brought along when they signed in, by customer code. */
export const broughtAlong = new Map<number, { codProduto: number }[]>()

export const favorites = new Hono().post('/favoritos/adicao-em-massa', async c => {
  const { codCliente, produtos } = await c.req.json()
  if (!findCustomer(codCliente) || !Array.isArray(produtos)) return c.json(refused('Lista inválida'))
  broughtAlong.set(codCliente, [...(broughtAlong.get(codCliente) ?? []), ...produtos])
  return c.json(accepted())
})
