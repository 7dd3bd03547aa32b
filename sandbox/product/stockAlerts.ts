import { Hono } from 'hono'
import { findProduct } from '../catalogue'

/** Belongs to the service of the customers. */
export const stockAlerts = new Hono().post('/cliente/aviseme/esgotados', async c => {
  const { codProduto, email, nome } = await c.req.json()
  const isSoldOut = findProduct(codProduto)?.stock === 0
  return c.json({ results: { response: isSoldOut && !!email && !!nome } })
})
