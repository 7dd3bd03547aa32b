import { Hono } from 'hono'
import { customers, findCustomer } from '../client/customers'
import { accepted, refused } from '../client/outcomes'

/** What the desk was told of a contact, over what the store knows. */
const savedContacts = new Map<number, Record<string, unknown>>()

/** Takes the requests of those who don't sign in. */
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
    const found = customers.filter(({ record }) => record.idContatoOracle && record.email.toLowerCase() === email.toLowerCase())
    return c.json({ items: found.map(({ record }) => ({ id: record.idContatoOracle, lookupName: record.nomeRazaoSocial })) })
  })

  .patch('/contacts/:id', async c => {
    const id = Number(c.req.param('id'))
    if (!findContact(id)) return c.json({ title: 'Not Found' }, 404)
    savedContacts.set(id, { ...savedContacts.get(id), ...(await c.req.json()) })
    return c.json({ id, ...savedContacts.get(id) })
  })

/** The store's own service makes a contact for who has none; without a CPF there is nothing to make it from. */
export const contactCreation = new Hono().post('/clientes/:code/contato-oracle', c => {
  const record = findCustomer(Number(c.req.param('code')))?.record
  if (!record) return c.json(refused('Cliente não encontrado'), 404)
  if (!record.cpfCnpj) return c.json(refused('Cliente sem CPF'), 422)
  record.idContatoOracle ??= ++lastContact
  return c.json(accepted({ idContatoOracle: record.idContatoOracle }))
})
