import { AddressModel } from '#/core/models/AddressModel'
import { PhoneModel } from '#/core/models/PhoneModel'
import { found, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { amended, listOf, outcomeOf } from './outcome'

/** Without those that the customer removed. */
export const getAllAddress = (code: number) =>
  found(get(Environment.urlClient, path`/cliente/${code}/enderecos`, { query: { isActive: true } }), answer =>
    listOf(answer, AddressModel.fromJson),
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

/** What a form holds, under the service's names: the compiler asks for each field. */
export const named = <Form extends object>(form: Form, names: Record<keyof NoInfer<Form>, string>) =>
  Object.fromEntries(Object.entries<string>(names).map(([key, name]) => [name, form[key as keyof Form]]))

export const bodyOfPlace = ({ phone, ...place }: Place) => ({
  ...named(place, {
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

const bodyOf = (address: AddressRecord) => ({
  ...named<Omit<AddressRecord, keyof Place>>(address, {
    addressType: 'tipoEndereco',
    idClient: 'codCliente',
    additionalInfo: 'informacoesAdicionais',
    recipient: 'responsavel',
    isMain: 'bitPrincipal',
  }),
  ...bodyOfPlace(address),
})
