import { Hono } from 'hono'
import { findPlace } from '../freight/places'
import { type Address, type Customer, customers, findCustomer } from './customers'
import { accepted, refused } from './outcomes'

const noCustomer = refused('Cliente não encontrado')
const noAddress = refused('Endereço não encontrado')

let lastId = 100

export const addresses = new Hono()
  .get('/cliente/:code/enderecos', c => {
    const customer = findCustomer(Number(c.req.param('code')))
    if (!customer) return c.json(noCustomer)
    const isActiveOnly = c.req.query('isActive') === 'true'
    return c.json(accepted(customer.addresses.filter(({ isActive }) => isActive || !isActiveOnly)))
  })

  .get('/cliente/endereco/:id', c => {
    const id = Number(c.req.param('id'))
    const address = customers.flatMap(({ addresses }) => addresses).find(each => each.id === id && each.isActive)
    return c.json(address ? accepted(address) : noAddress)
  })

  .post('/cliente/endereco', async c => {
    const address = parseAddress(await c.req.json())
    const customer = findCustomer(address.codCliente)
    if (!customer) return c.json(noCustomer)
    const fault = findAddressError(address)
    if (fault) return c.json(refused(fault))
    // the first one is where things go
    const bitPrincipal = address.bitPrincipal || !customer.addresses.some(({ isActive }) => isActive)
    const id = ++lastId
    customer.addresses.push({ ...address, id, bitPrincipal: false, isActive: true })
    if (bitPrincipal) makeMain(customer, id)
    return c.json(accepted({ id }, 'Endereço cadastrado com sucesso'))
  })

  .put('/cliente/endereco', async c => {
    const body = await c.req.json()
    const { customer, known } = findOwn(body)
    if (!customer || !known) return c.json(noAddress)
    const address = parseAddress(body)
    const fault = findAddressError(address)
    if (fault) return c.json(refused(fault))
    Object.assign(known, address, { bitPrincipal: known.bitPrincipal })
    if (address.bitPrincipal) makeMain(customer, known.id)
    return c.json(accepted({ id: known.id }, 'Endereço atualizado com sucesso'))
  })

  .put('/cliente/endereco/principal', async c => {
    const { customer, known } = findOwn(await c.req.json())
    if (!customer || !known) return c.json(noAddress)
    makeMain(customer, known.id)
    return c.json(accepted())
  })

  // a removed main address leaves the customer without one
  .put('/cliente/endereco/alterarsituacao', async c => {
    const { known } = findOwn(await c.req.json())
    if (!known) return c.json(noAddress)
    Object.assign(known, { isActive: false, bitPrincipal: false })
    return c.json(accepted())
  })

/** An address that belongs to the customer who asks. */
function findOwn({ id, codCliente }: { id: number; codCliente: number }) {
  const customer = findCustomer(codCliente)
  return { customer, known: customer?.addresses.find(address => address.id === id && address.isActive) }
}

function makeMain({ addresses }: Customer, id: number) {
  for (const address of addresses) address.bitPrincipal = address.id === id
}

/** What of a request is the address: a service keeps nothing else. */
export function parseAddress(body: Record<string, unknown>): Omit<Address, 'id' | 'isActive'> {
  const text = (key: string) => String(body[key] ?? '').trim()
  return {
    codCliente: Number(body.codCliente),
    tipoEndereco: text('tipoEndereco'),
    cep: text('cep'),
    logradouro: text('logradouro'),
    numero: text('numero'),
    bairro: text('bairro'),
    cidade: text('cidade'),
    estado: text('estado'),
    complemento: text('complemento'),
    informacoesAdicionais: text('informacoesAdicionais'),
    ddd: text('ddd'),
    telefone: text('telefone'),
    responsavel: text('responsavel'),
    bitPrincipal: body.bitPrincipal === true,
  }
}

/** Why nothing can be sent to an address; none when all is well. */
export function findAddressError({
  cep,
  logradouro,
  numero,
  bairro,
  cidade,
  estado,
  ddd,
  telefone,
  responsavel,
}: ReturnType<typeof parseAddress>) {
  const place = /^\d{8}$/.test(cep) && findPlace(cep)
  if (!place) return 'CEP inválido.'
  if (![logradouro, numero, bairro, responsavel].every(Boolean)) return 'Preencha todos os campos do endereço.'
  if (place.localidade !== cidade || place.uf !== estado) return 'O CEP não pertence a esta cidade.'
  if (!/^\d\d$/.test(ddd) || !/^\d{8,9}$/.test(telefone)) return 'Telefone inválido.'
}
