/*
 * Sends only a customer's `record`; the password, addresses and cards are kept outside it.
 */
import { Hono } from 'hono'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

export const records = new Hono().get('/cliente/v2/:code', c => {
  const customer = findCustomer(Number(c.req.param('code')))
  return c.json(customer ? accepted(customer.record) : refused('Cliente não encontrado'))
})
