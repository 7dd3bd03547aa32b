import { Hono } from 'hono'
import { products } from '../catalogue'

/** Belongs to the service of the customers. */
export const stockAlerts = new Hono().post('/cliente/aviseme/esgotados', async c => {
  const { codProduto, email, nome } = await c.req.json()
  // the cart names its products by their SKU, all others by their code
  const isSoldOut = products.some(({ code, sku, stock }) => [code, sku].includes(codProduto) && stock === 0)
  return c.json({ results: { response: isSoldOut && !!email && !!nome } })
})
