import { Hono } from 'hono'
import { findCustomer } from './customers'

/** The auxiliary service's part of a customer's messages. */
export const notifications = new Hono().get('/notifications/user/:code', c =>
  c.json(findCustomer(Number(c.req.param('code')))?.notifications ?? []),
)
