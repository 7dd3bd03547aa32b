import { AddressModel } from '#/core/models/AddressModel'
import { PhoneModel } from '#/core/models/PhoneModel'
import { get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { readOutcome, readResultList, updateWholeRecord } from './outcome'

/** Returns the customer's addresses without those that they have removed. */
export const getAllAddress = (code: number) =>
  toResult(get(Environment.urlClient, path`/cliente/${code}/enderecos`, { query: { isActive: true } }), answer =>
    readResultList(answer, AddressModel.fromJson),
  )

export const getAddressById = (id: number) =>
  toResult(get(Environment.urlClient, path`/cliente/endereco/${id}`), answer =>
    readOutcome(answer)?.response ? answer.read('results').object('value', AddressModel.fromJson) : undefined,
  )

/** Makes this address the customer's main one. */
export const setAddress = async (id: number, codCliente: number) =>
  readOutcome(await put(Environment.urlClient, '/cliente/endereco/principal', { codCliente, id }))

export const newAddress = async (idClient: number, address: AddressForm) =>
  readOutcome(await post(Environment.urlClient, '/cliente/endereco', buildAddressBody({ ...address, idClient, isMain: false })))

export const updateAddress = (id: number, touched: Partial<AddressForm>) =>
  updateWholeRecord({
    queue: `address ${id}`,
    read: async () => (await getAddressById(id)).value,
    touched,
    write: async address =>
      readOutcome(await put(Environment.urlClient, '/cliente/endereco', { id, ...buildAddressBody(address) })),
  })

/** Removes an address. Don't repeat the request: the second one may restore the address. */
export const deleteAddress = async (id: number, codCliente: number) =>
  readOutcome(await put(Environment.urlClient, '/cliente/endereco/alterarsituacao', { codCliente, id }))

/** The fields that each address has, whether it is a customer's or a company's. */
export type Place = Pick<
  AddressModel,
  'zipCode' | 'street' | 'number' | 'complement' | 'neighborhood' | 'city' | 'state' | 'phone'
>

/** The fields that a customer fills in for a delivery address. */
export type AddressForm = Place & Pick<AddressModel, 'addressType' | 'recipient' | 'additionalInfo'>

/** Returns the values of a form under the service's names. The compiler reports an error if `names` lacks a field of the form. */
export const renameKeys = <Form extends object>(form: Form, names: Record<keyof NoInfer<Form>, string>) =>
  Object.fromEntries(Object.entries<string>(names).map(([key, name]) => [name, form[key as keyof Form]]))

export const buildPlaceBody = ({ phone, ...place }: Place) => ({
  ...renameKeys(place, {
    zipCode: 'cep',
    street: 'logradouro',
    number: 'numero',
    neighborhood: 'bairro',
    city: 'cidade',
    state: 'estado',
    complement: 'complemento',
  }),
  ...PhoneModel.fromText(phone),
})

type AddressRecord = AddressForm & Pick<AddressModel, 'idClient' | 'isMain'>

const buildAddressBody = (address: AddressRecord) => ({
  ...renameKeys<Omit<AddressRecord, keyof Place>>(address, {
    addressType: 'tipoEndereco',
    idClient: 'codCliente',
    additionalInfo: 'informacoesAdicionais',
    recipient: 'responsavel',
    isMain: 'bitPrincipal',
  }),
  ...buildPlaceBody(address),
})
