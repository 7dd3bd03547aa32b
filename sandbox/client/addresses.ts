import { Hono } from 'hono'
import { findCustomer } from './customers'
import { accepted, refused } from './outcomes'

export const addresses = new Hono().get('/cliente/:code/enderecos', c => {
  const customer = findCustomer(Number(c.req.param('code')))
  if (!customer) return c.json(refused('Cliente não encontrado'))
  const isActiveOnly = c.req.query('isActive') === 'true'
  return c.json(accepted(customer.addresses.filter(({ isActive }) => isActive || !isActiveOnly)))
})
