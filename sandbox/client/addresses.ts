/*
 * Keeps the address book of each customer: reading, adding, changing, choosing the main address
 * and removing. Requests that write pass through `parseAddress` and `findAddressError` before
 * anything is stored, or through `findOwnAddress` if they name an existing address. The addresses
 * live in the `customers` list and are changed in place. Removed ones stay there with `isActive`
 * false. Companies' addresses are kept elsewhere and aren't reached by these routes.
 */
import { Hono } from 'hono'
import { findPlace } from '../freight/places'
import { type Address, type Customer, customers, findCustomer } from './customers'
import { accepted, refused } from './outcomes'

const noCustomer = refused('Cliente não encontrado')
const noAddress = refused('Endereço não encontrado')

/**
 * The last id given out. It is raised before use, so the first new address gets 101.
 */
let lastId = 100

export const addresses = new Hono()
  .get('/cliente/:code/enderecos', c => {
    const customer = findCustomer(Number(c.req.param('code')))
    if (!customer) return c.json(noCustomer)
    const isActiveOnly = c.req.query('isActive') === 'true'
    // Removed addresses are listed too, unless the request asks for `isActive=true`.
    return c.json(accepted(customer.addresses.filter(({ isActive }) => isActive || !isActiveOnly)))
  })

  .get('/cliente/endereco/:id', c => {
    const id = Number(c.req.param('id'))
    const address = customers.flatMap(({ addresses }) => addresses).find(address => address.id === id && address.isActive)
    return c.json(address ? accepted(address) : noAddress)
  })

  .post('/cliente/endereco', async c => {
    const address = parseAddress(await c.req.json())
    const customer = findCustomer(address.codCliente)
    if (!customer) return c.json(noCustomer)
    const error = findAddressError(address)
    if (error) return c.json(refused(error))
    // This is determined before the push, because the new address is itself active. Removed
    // addresses don't count, so a customer who removed all of them gets a main address again.
    const isFirst = !customer.addresses.some(({ isActive }) => isActive)
    const id = ++lastId
    customer.addresses.push({ ...address, id, bitPrincipal: false, isActive: true })
    // This has to follow the push, since `setMainAddress` only goes through addresses that are
    // already in the list.
    if (address.bitPrincipal || isFirst) setMainAddress(customer, id)
    return c.json(accepted({ id }, 'Endereço cadastrado com sucesso'))
  })

  .put('/cliente/endereco', async c => {
    const body = await c.req.json()
    const { customer, address } = findOwnAddress(body)
    if (!customer || !address) return c.json(noAddress)
    const changes = parseAddress(body)
    const error = findAddressError(changes)
    if (error) return c.json(refused(error))
    // The old main flag is kept, so a change can't leave the customer without a main address by
    // sending false. Sending true moves the flag in the next step.
    Object.assign(address, changes, { bitPrincipal: address.bitPrincipal })
    if (changes.bitPrincipal) setMainAddress(customer, address.id)
    return c.json(accepted({ id: address.id }, 'Endereço atualizado com sucesso'))
  })

  .put('/cliente/endereco/principal', async c => {
    const { customer, address } = findOwnAddress(await c.req.json())
    if (!customer || !address) return c.json(noAddress)
    setMainAddress(customer, address.id)
    return c.json(accepted())
  })

  // Removes an address. If it was the main one, the customer has no main address afterwards.
  .put('/cliente/endereco/alterarsituacao', async c => {
    const { address } = findOwnAddress(await c.req.json())
    if (!address) return c.json(noAddress)
    Object.assign(address, { isActive: false, bitPrincipal: false })
    return c.json(accepted())
  })

/** Finds an address only if it belongs to the customer. */
function findOwnAddress({ id, codCliente }: { id: number; codCliente: number }) {
  // Both the code and the id are compared strictly, so they must arrive as JSON numbers: the text
  // "101" doesn't find address 101.
  const customer = findCustomer(codCliente)
  return { customer, address: customer?.addresses.find(address => address.id === id && address.isActive) }
}

function setMainAddress({ addresses }: Customer, id: number) {
  // Sets the flag on one address and clears it on all others. An id that isn't in the list would
  // clear every flag, so callers look the address up or add it first.
  for (const address of addresses) address.bitPrincipal = address.id === id
}

/** Takes only the fields of the address out of a request. */
export function parseAddress(body: Record<string, unknown>): Omit<Address, 'id' | 'isActive'> {
  // Missing and null values become empty text, and numbers become text: 120 turns into "120".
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

/** Returns why the address is invalid. Returns undefined if it is valid. */
export function findAddressError(address: ReturnType<typeof parseAddress>) {
  const { cep, logradouro, numero, bairro, cidade, estado, ddd, telefone, responsavel } = address
  // The CEP needs eight digits without a hyphen. `findPlace` is only asked once the format is
  // right.
  const place = /^\d{8}$/.test(cep) && findPlace(cep)
  if (!place) return 'CEP inválido.'
  const isComplete = [logradouro, numero, bairro, responsavel].every(Boolean)
  if (!isComplete) return 'Preencha todos os campos do endereço.'
  // City and state must equal the place's spelling exactly, which also rejects empty ones. That is
  // why the check for empty fields leaves them out.
  const isInCity = place.localidade === cidade && place.uf === estado
  if (!isInCity) return 'O CEP não pertence a esta cidade.'
  const isPhoneValid = /^\d\d$/.test(ddd) && /^\d{8,9}$/.test(telefone)
  if (!isPhoneValid) return 'Telefone inválido.'
}
