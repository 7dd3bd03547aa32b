import { Hono } from 'hono'
import { type Customer, customers, findCustomer } from '../client/customers'
import { accepted, refused } from '../client/outcomes'

/** The fields that the app has changed at the service desk, by contact id. */
const savedContacts = new Map<number, Record<string, unknown>>()

/** The contact for requests from people who aren't signed in. */
const hotSite = { id: 68_702, lookupName: 'Hotsite Torvale', email: '' }

let lastContact = 40_200

export function findContact(code: number) {
  if (code === hotSite.id) return hotSite
  const record = customers.find(({ record }) => record.idContatoOracle === code)?.record
  return record && { id: code, lookupName: record.nomeComprador ?? record.nomeRazaoSocial, email: record.email }
}

export const contactCalls = new Hono()
  .get('/contacts', c => {
    const [, email] = /^emails\.address\s*=\s*'?(.*?)'?$/.exec(c.req.query('q') ?? '') ?? []
    if (!email) return c.json({ title: 'Bad Request' }, 400)
    const hasEmail = ({ record }: Customer) => record.email.toLowerCase() === email.toLowerCase()
    const contacts = customers.filter(customer => customer.record.idContatoOracle && hasEmail(customer))
    return c.json({ items: contacts.map(({ record }) => ({ id: record.idContatoOracle, lookupName: record.nomeRazaoSocial })) })
  })

  .patch('/contacts/:id', async c => {
    const id = Number(c.req.param('id'))
    if (!findContact(id)) return c.json({ title: 'Not Found' }, 404)
    savedContacts.set(id, { ...savedContacts.get(id), ...(await c.req.json()) })
    return c.json({ id, ...savedContacts.get(id) })
  })

/** Creates a contact for a customer who has none. Part of the service for customers, not of the service desk. */
export const contactCreation = new Hono().post('/clientes/:code/contato-oracle', c => {
  const record = findCustomer(Number(c.req.param('code')))?.record
  if (!record) return c.json(refused('Cliente não encontrado'), 404)
  if (!record.cpfCnpj) return c.json(refused('Cliente sem CPF'), 422)
  record.idContatoOracle ??= ++lastContact
  return c.json(accepted({ idContatoOracle: record.idContatoOracle }))
})
