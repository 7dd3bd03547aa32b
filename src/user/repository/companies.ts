import { Data } from '#/appConfig/Data'
import { CompanyModel } from '#/core/models/CompanyModel'
import { type Answer, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { buildPlaceRequestFields, type Place } from './addresses'
import { readOutcome, readResultList, saveTouchedFields } from './outcome'

/** Returns the customer's companies, also the inactive ones. */
export const getAllCompany = (code: number) => toResult(requestCompanies(code), readCompanies)

/** Pass the company's own code, not the customer's: the service then returns a list with only this company. */
export const getCompanyById = (code: number) => toResult(requestCompanies(code), answer => readCompanies(answer)?.[0])

const requestCompanies = (code: number) => get(Environment.urlClient, path`/cliente/${code}/filiais`)

const readCompanies = (answer: Answer) => readResultList(answer, CompanyModel.fromJson)

/** Makes a company the customer's main one. `codCliente` is the company's own code. */
export const setCompany = async (codCliente: number) =>
  readOutcome(await put(Environment.urlClient, '/cliente/filial/principal', { codCliente }))

/** The fields that a customer fills in for a company. Unlike in `CompanyModel`, the address isn't a nested object. */
export type CompanyForm = Place &
  Pick<CompanyModel, 'cnpj' | 'corporateName' | 'contributorType' | 'stateRegistration' | 'suframaRegistration' | 'invoiceEmail'>

export const toCompanyForm = ({ address, ...company }: CompanyModel): CompanyForm => ({ ...address, ...company })

export const newCompany = async (customer: number, company: CompanyForm) =>
  readOutcome(await post(Environment.urlClient, path`/cliente/${customer}/filial`, buildCompanyBody(company)))

export const updateCompany = (companyCode: number, touched: Partial<CompanyForm>) =>
  saveTouchedFields({
    queue: `company ${companyCode}`,
    read: async () => {
      const { value: company } = await getCompanyById(companyCode)
      return company && toCompanyForm(company)
    },
    touched,
    write: async company =>
      readOutcome(await put(Environment.urlClient, '/cliente/filial', { codCliente: companyCode, ...buildCompanyBody(company) })),
  })

/** Deactivates a company, or activates it if it is inactive. `codCliente` is the company's own code. */
export const activeInactiveCompany = async (codCliente: number) =>
  readOutcome(await put(Environment.urlClient, '/cliente/alterarsituacao', { codCliente }))

const buildCompanyBody = (company: CompanyForm) => ({
  cnpj: company.cnpj,
  razaoSocial: company.corporateName,
  tipoContribuinte: company.contributorType,
  // the service expects null if a company has no such registration
  inscricaoEstadual: company.stateRegistration || null,
  inscricaoSuframa: company.suframaRegistration || null,
  emailNf: company.invoiceEmail,
  ipCliente: Data.deviceIp,
  ...buildPlaceRequestFields(company),
})
