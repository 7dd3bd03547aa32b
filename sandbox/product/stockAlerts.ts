import { Hono } from 'hono'
import { products } from '../catalogue'

/** Accepts the request to be told when a sold-out product is back. Part of the service for customers. */
export const stockAlerts = new Hono().post('/cliente/aviseme/esgotados', async c => {
  const { codProduto, email, nome } = await c.req.json()
  // the app sends the SKU of a product in the cart, and the code of any other product
  const isSoldOut = products.some(({ code, sku, stock }) => [code, sku].includes(codProduto) && stock === 0)
  return c.json({ results: { response: isSoldOut && !!email && !!nome } })
})
