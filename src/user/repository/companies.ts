import { Data } from '#/appConfig/Data'
import { CompanyModel } from '#/core/models/CompanyModel'
import { type Answer, get, path, post, put, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { buildPlaceBody, type Place, renameKeys } from './addresses'
import { readOutcome, readResultList, updateWholeRecord } from './outcome'

/** The inactive ones too. */
export const getAllCompany = (code: number) => toResult(requestCompanies(code), readCompanies)

/** Takes the company's own code. */
export const getCompanyById = (code: number) => toResult(requestCompanies(code), answer => readCompanies(answer)?.[0])

const requestCompanies = (code: number) => get(Environment.urlClient, path`/cliente/${code}/filiais`)

const readCompanies = (answer: Answer) => readResultList(answer, CompanyModel.fromJson)

/** Makes it the customer's main company. */
export const setCompany = async (codCliente: number) =>
  readOutcome(await put(Environment.urlClient, '/cliente/filial/principal', { codCliente }))

/** What a customer tells of a company, and how the service takes it: with the address flat beside its own fields. */
export type CompanyForm = Place &
  Pick<CompanyModel, 'cnpj' | 'corporateName' | 'contributorType' | 'stateRegistration' | 'suframaRegistration' | 'invoiceEmail'>

export const toCompanyForm = ({ address, ...company }: CompanyModel): CompanyForm => ({
  ...address,
  ...company,
  // may hold letters
  cnpj: company.cnpj.replace(/[./-]/g, ''),
})

export const newCompany = async (customer: number, company: CompanyForm) =>
  readOutcome(await post(Environment.urlClient, path`/cliente/${customer}/filial`, buildCompanyBody(company)))

/** Takes the company's own code. */
export const updateCompany = (codCliente: number, touched: Partial<CompanyForm>) =>
  updateWholeRecord({
    queue: `company ${codCliente}`,
    read: async () => {
      const { value: company } = await getCompanyById(codCliente)
      return company && toCompanyForm(company)
    },
    touched,
    write: async company =>
      readOutcome(await put(Environment.urlClient, '/cliente/filial', { codCliente, ...buildCompanyBody(company) })),
  })

/** Switches it off or, when it is off, on again. */
export const activeInactiveCompany = async (codCliente: number) =>
  readOutcome(await put(Environment.urlClient, '/cliente/alterarsituacao', { codCliente }))

const buildCompanyBody = (company: CompanyForm) => ({
  ...renameKeys<Record<Exclude<keyof CompanyForm, keyof Place>, string | null>>(
    {
      ...company,
      stateRegistration: company.stateRegistration || null,
      suframaRegistration: company.suframaRegistration || null,
    },
    {
      cnpj: 'cnpj',
      corporateName: 'razaoSocial',
      contributorType: 'tipoContribuinte',
      stateRegistration: 'inscricaoEstadual',
      suframaRegistration: 'inscricaoSuframa',
      invoiceEmail: 'emailNf',
    },
  ),
  ipCliente: Data.deviceIp,
  ...buildPlaceBody(company),
})
