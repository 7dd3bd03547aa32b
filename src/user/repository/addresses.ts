import { AddressModel } from '#/core/models/AddressModel'
import { found, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { outcomeOf } from './outcome'

/** Without those that the customer removed. */
export const getAllAddress = (code: number) =>
  found(
    get(Environment.urlClient, path`/cliente/${code}/enderecos`, { query: { isActive: true } }),
    answer => outcomeOf(answer) && answer.read('results').list('value', AddressModel.fromJson),
  )

export const getAddressById = (id: number) =>
  found(get(Environment.urlClient, path`/cliente/endereco/${id}`), answer =>
    outcomeOf(answer)?.response ? answer.read('results').inner('value', AddressModel.fromJson) : undefined,
  )

/** Makes it the customer's main address. */
export const setAddress = async (id: number, codCliente: number) =>
  outcomeOf(await put(Environment.urlClient, '/cliente/endereco/principal', { codCliente, id }))

export const newAddress = async (address: AddressModel) =>
  outcomeOf(await post(Environment.urlClient, '/cliente/endereco', bodyOf(address)))

export const updateAddress = async (address: AddressModel, id: number) =>
  outcomeOf(await put(Environment.urlClient, '/cliente/endereco', { id, ...bodyOf(address) }))

/** Takes it off the list; the same call once more may bring it back. */
export const deleteAddress = async (id: number, codCliente: number) =>
  outcomeOf(await put(Environment.urlClient, '/cliente/endereco/alterarsituacao', { codCliente, id }))

const bodyOf = (address: AddressModel) => ({
  tipoEndereco: address.addressType,
  codCliente: address.idClient,
  cep: address.zipCode,
  logradouro: address.street,
  numero: address.number,
  bairro: address.neighborhood,
  cidade: address.city,
  estado: address.state,
  complemento: address.complement,
  informacoesAdicionais: address.additionalInfo,
  ddd: address.ddd,
  telefone: address.phone,
  responsavel: address.recipient,
  bitPrincipal: address.isMain,
})
