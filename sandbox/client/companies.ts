import { Hono } from 'hono'
import { customers, findCustomer } from './customers'
import { accepted, refused } from './outcomes'

/** The path takes a customer's code, or the code of one company to get it alone. */
export const companies = new Hono().get('/cliente/:code/filiais', c => {
  const code = Number(c.req.param('code'))
  const found =
    findCustomer(code)?.companies ??
    customers.flatMap(({ companies }) => companies).filter(({ codCliente }) => codCliente === code)
  return c.json(found.length ? accepted(found) : refused('Nenhuma empresa encontrada'))
})
