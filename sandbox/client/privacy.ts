/*
 * Reads and replaces a customer's consents, which are kept apart from the record.
 */
import { Hono } from 'hono'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

export const privacy = new Hono()
  .get('/cliente/:code/privacidade', c => {
    const customer = findCustomer(Number(c.req.param('code')))
    return customer ? c.json({ results: customer.privacy }) : c.notFound()
  })

  // Replaces all consents except the affiliates' terms, which are in `affiliates.ts`.
  .put('/cliente/privacidade', async c => {
    const { codCliente, sms, email, whatsapp, notificacaoPush: push, termoAceite, termoSorteio } = await c.req.json()
    const customer = findCustomer(codCliente)
    if (!customer) return c.json(refused('Cliente não encontrado'))
    // The old consents come first to preserve `termoAceiteAfiliados`. The request must contain all
    // six others, because an omitted one becomes undefined instead of keeping its old value.
    customer.privacy = { ...customer.privacy, sms, email, whatsapp, push, termoAceite, termoSorteio }
    return c.json(accepted())
  })
