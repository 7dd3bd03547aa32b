import { Hono } from 'hono'
import { incidents } from './incidents'

interface TicketProduct {
  id: number
  Incident: { id: number }
  CodigoDoProduto: string
  NomeDoProduto: string
  Quantidade: number
  ValorDoProduto: string
  entrega: string | null
  transportadora: string | null
}

/** The products that customers have named in their tickets. */
export const ticketProducts: TicketProduct[] = []

export const productCalls = new Hono().post('/CO.Produtos', async c => {
  const product: Omit<TicketProduct, 'id'> = await c.req.json()
  const isKnown = incidents.some(({ id }) => id === product.Incident?.id)
  // the service desk only accepts a price with a decimal point, such as "150.0"
  const isPriced = /^\d+\.\d+$/.test(String(product.ValorDoProduto))
  if (!isKnown || !isPriced || !product.CodigoDoProduto) return c.json({ title: 'Bad Request' }, 400)
  const added = { ...product, id: ticketProducts.length + 1 }
  ticketProducts.push(added)
  return c.json(added, 201)
})
