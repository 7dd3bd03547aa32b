import { Data } from '#/appConfig/Data'
import { CompanyModel } from '#/core/models/CompanyModel'
import { type Answer, found, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { outcomeOf } from './outcome'

/** The inactive ones too. */
export const getAllCompany = (code: number) => found(ask(code), companies)

/** Takes the company's own code. */
export const getCompanyById = (code: number) => found(ask(code), answer => companies(answer)?.[0])

const ask = (code: number) => get(Environment.urlClient, path`/cliente/${code}/filiais`)

const companies = (answer: Answer) => outcomeOf(answer) && answer.read('results').list('value', CompanyModel.fromJson)

/** Makes it the customer's main company. */
export const setCompany = async (codCliente: number) =>
  outcomeOf(await put(Environment.urlClient, '/cliente/filial/principal', { codCliente }))

/** `idClient` is the customer's code here: the company has none yet. */
export const newCompany = async (company: CompanyModel) =>
  outcomeOf(await post(Environment.urlClient, path`/cliente/${company.idClient}/filial`, bodyOf(company)))

export const updateCompany = async (company: CompanyModel) =>
  outcomeOf(await put(Environment.urlClient, '/cliente/filial', { codCliente: company.idClient, ...bodyOf(company) }))

/** Switches it off or, when it is off, on again. */
export const activeInactiveCompany = async (codCliente: number) =>
  outcomeOf(await put(Environment.urlClient, '/cliente/alterarsituacao', { codCliente }))

const bodyOf = ({ address, ...company }: CompanyModel) => ({
  cnpj: company.cnpj,
  razaoSocial: company.corporateName,
  tipoContribuinte: company.contributorType,
  inscricaoEstadual: company.stateRegistration || null,
  inscricaoSuframa: company.suframaRegistration || null,
  emailNf: company.invoiceEmail,
  ipCliente: Data.deviceIp,
  cep: address.zipCode,
  logradouro: address.street,
  numero: address.number,
  bairro: address.neighborhood,
  cidade: address.city,
  estado: address.state,
  complemento: address.complement,
  ddd: address.ddd,
  telefone: address.phone,
})
