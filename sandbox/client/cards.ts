import { Hono } from 'hono'
import { deciphered, enciphered } from './cipher'
import { findCustomer } from './customers'

/** The checkout service's part of the saved cards. All but a card's id travels enciphered, the customer's code too. */
export const cards = new Hono().post('/mkt/ccx', async c => {
  const { codCliente } = await c.req.json()
  const customer = findCustomer(Number(deciphered(codCliente)))
  if (!customer) return c.json({ results: null })
  const results = customer.cards.map(({ id, ...card }) => {
    const values = Object.entries({ codCliente: String(customer.record.codCliente), ...card })
    return { id, ...Object.fromEntries(values.map(([key, value]) => [key, enciphered(value)])) }
  })
  return c.json({ results })
})
