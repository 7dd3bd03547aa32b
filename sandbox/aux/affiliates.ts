/*
 * Remembers one affiliate per customer in memory. A new post replaces the earlier one, and reading
 * gives a list with one entry, or an empty list rather than an error if there is none.
 */
import { Hono } from 'hono'

/** The affiliate whose link brought each customer to the store, by customer code. */
const partners = new Map<string, { codCli: string; codAfiliado: string; updatedAt: string }>()

export const affiliates = new Hono()
  .post('/afiliados', async c => {
    const { codCli, codAfiliado } = await c.req.json()
    partners.set(codCli, { codCli, codAfiliado, updatedAt: new Date().toISOString() })
    return c.json({ message: 'ok' })
  })

  .get('/afiliados/:customer', c => {
    const partner = partners.get(c.req.param('customer'))
    return c.json(partner ? [partner] : [])
  })

  .delete('/afiliados/:customer', c => {
    partners.delete(c.req.param('customer'))
    return c.json({ message: 'ok' })
  })
