import { AddressModel } from '#/core/models/AddressModel'
import { PhoneModel } from '#/core/models/PhoneModel'
import { get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { readOutcome, readResultList, updateWholeRecord } from './outcome'

/** Without those that the customer removed. */
export const getAllAddress = (code: number) =>
  toResult(get(Environment.urlClient, path`/cliente/${code}/enderecos`, { query: { isActive: true } }), answer =>
    readResultList(answer, AddressModel.fromJson),
  )

export const getAddressById = (id: number) =>
  toResult(get(Environment.urlClient, path`/cliente/endereco/${id}`), answer =>
    readOutcome(answer)?.response ? answer.read('results').object('value', AddressModel.fromJson) : undefined,
  )

/** Makes it the customer's main address. */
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

/** Takes it off the list; the same call once more may bring it back. */
export const deleteAddress = async (id: number, codCliente: number) =>
  readOutcome(await put(Environment.urlClient, '/cliente/endereco/alterarsituacao', { codCliente, id }))

/** What tells where something is, and how it is reached. */
export type Place = Pick<
  AddressModel,
  'zipCode' | 'street' | 'number' | 'complement' | 'neighborhood' | 'city' | 'state' | 'phone'
>

/** What a customer tells of an address. */
export type AddressForm = Place & Pick<AddressModel, 'addressType' | 'recipient' | 'additionalInfo'>

/** What a form holds, under the service's names: the compiler asks for each field. */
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
