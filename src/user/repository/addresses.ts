import { AddressModel } from '#/core/models/AddressModel'
import { PhoneModel } from '#/core/models/PhoneModel'
import { get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { readOutcome, readResultList, saveTouchedFields } from './outcome'

/** Returns the customer's addresses without those that they have removed. */
export const getAllAddress = (code: number) =>
  toResult(get(Environment.urlClient, path`/cliente/${code}/enderecos`, { query: { isActive: true } }), answer =>
    readResultList(answer, AddressModel.fromJson),
  )

export const getAddressById = (id: number) =>
  toResult(get(Environment.urlClient, path`/cliente/endereco/${id}`), answer => {
    const isFound = readOutcome(answer)?.isAccepted
    return isFound ? answer.read('results').object('value', AddressModel.fromJson) : undefined
  })

/** Makes this address the customer's main one. */
export const setAddress = async (id: number, codCliente: number) =>
  readOutcome(await put(Environment.urlClient, '/cliente/endereco/principal', { codCliente, id }))

export const newAddress = async (idClient: number, address: AddressForm) =>
  readOutcome(await post(Environment.urlClient, '/cliente/endereco', buildAddressBody({ ...address, idClient, isMain: false })))

export const updateAddress = (id: number, touched: Partial<AddressForm>) =>
  saveTouchedFields({
    queue: `address ${id}`,
    // the service replaces the whole address: so load the saved one, put the `touched` fields into it and send it back
    read: async () => (await getAddressById(id)).value,
    touched,
    write: async address =>
      readOutcome(await put(Environment.urlClient, '/cliente/endereco', { id, ...buildAddressBody(address) })),
  })

/** Removes an address. Don't repeat the request: the service may take the second one for "restore this address". */
export const deleteAddress = async (id: number, codCliente: number) =>
  readOutcome(await put(Environment.urlClient, '/cliente/endereco/alterarsituacao', { codCliente, id }))

/** The fields that each address has, whether it is a customer's or a company's. */
export type Place = Pick<
  AddressModel,
  'zipCode' | 'street' | 'number' | 'complement' | 'neighborhood' | 'city' | 'state' | 'phone'
>

export type AddressForm = Place & Pick<AddressModel, 'addressType' | 'recipient' | 'additionalInfo'>

export const buildPlaceRequestFields = (place: Place) => ({
  cep: place.zipCode,
  logradouro: place.street,
  numero: place.number,
  bairro: place.neighborhood,
  cidade: place.city,
  estado: place.state,
  complemento: place.complement,
  // adds the fields `ddd` and `telefone`
  ...PhoneModel.fromText(place.phone),
})

const buildAddressBody = (address: AddressForm & Pick<AddressModel, 'idClient' | 'isMain'>) => ({
  tipoEndereco: address.addressType,
  codCliente: address.idClient,
  informacoesAdicionais: address.additionalInfo,
  responsavel: address.recipient,
  bitPrincipal: address.isMain,
  ...buildPlaceRequestFields(address),
})
