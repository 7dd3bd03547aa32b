import { AddressModel } from '#/core/models/AddressModel'
import { PhoneModel } from '#/core/models/PhoneModel'
import { found, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { amended, outcomeOf } from './outcome'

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

export const newAddress = async (idClient: number, address: AddressForm) =>
  outcomeOf(await post(Environment.urlClient, '/cliente/endereco', bodyOf({ ...address, idClient, isMain: false })))

export const updateAddress = (id: number, touched: Partial<AddressForm>) =>
  amended({
    of: `address ${id}`,
    read: async () => (await getAddressById(id)).value,
    touched,
    write: async address => outcomeOf(await put(Environment.urlClient, '/cliente/endereco', { id, ...bodyOf(address) })),
  })

/** Takes it off the list; the same call once more may bring it back. */
export const deleteAddress = async (id: number, codCliente: number) =>
  outcomeOf(await put(Environment.urlClient, '/cliente/endereco/alterarsituacao', { codCliente, id }))

/** What tells where something is, and how it is reached. */
export type Place = Pick<
  AddressModel,
  'zipCode' | 'street' | 'number' | 'complement' | 'neighborhood' | 'city' | 'state' | 'phone'
>

/** What a customer tells of an address. */
export type AddressForm = Place & Pick<AddressModel, 'addressType' | 'recipient' | 'additionalInfo'>

export const bodyOfPlace = (place: Place) => ({
  cep: place.zipCode,
  logradouro: place.street,
  numero: place.number,
  bairro: place.neighborhood,
  cidade: place.city,
  estado: place.state,
  complemento: place.complement,
  ...PhoneModel.fromText(place.phone),
})

const bodyOf = (address: AddressForm & Pick<AddressModel, 'idClient' | 'isMain'>) => ({
  tipoEndereco: address.addressType,
  codCliente: address.idClient,
  ...bodyOfPlace(address),
  informacoesAdicionais: address.additionalInfo,
  responsavel: address.recipient,
  bitPrincipal: address.isMain,
})
