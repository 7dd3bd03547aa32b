import { Data } from '#/appConfig/Data'
import { CompanyModel } from '#/core/models/CompanyModel'
import { type Answer, found, get, path, post, put } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { bodyOfPlace, named, type Place } from './addresses'
import { amended, listOf, outcomeOf } from './outcome'

/** The inactive ones too. */
export const getAllCompany = (code: number) => found(ask(code), companies)

/** Takes the company's own code. */
export const getCompanyById = (code: number) => found(ask(code), answer => companies(answer)?.[0])

const ask = (code: number) => get(Environment.urlClient, path`/cliente/${code}/filiais`)

const companies = (answer: Answer) => listOf(answer, CompanyModel.fromJson)

/** Makes it the customer's main company. */
export const setCompany = async (codCliente: number) =>
  outcomeOf(await put(Environment.urlClient, '/cliente/filial/principal', { codCliente }))

/** What a customer tells of a company, and how the service takes it: with the address flat beside its own fields. */
export type CompanyForm = Place &
  Pick<CompanyModel, 'cnpj' | 'corporateName' | 'contributorType' | 'stateRegistration' | 'suframaRegistration' | 'invoiceEmail'>

export const formOfCompany = ({ address, ...company }: CompanyModel): CompanyForm => ({
  ...address,
  ...company,
  // may hold letters
  cnpj: company.cnpj.replace(/[./-]/g, ''),
})

export const newCompany = async (customer: number, company: CompanyForm) =>
  outcomeOf(await post(Environment.urlClient, path`/cliente/${customer}/filial`, bodyOf(company)))

/** Takes the company's own code. */
export const updateCompany = (codCliente: number, touched: Partial<CompanyForm>) =>
  amended({
    of: `company ${codCliente}`,
    read: async () => {
      const { value: company } = await getCompanyById(codCliente)
      return company && formOfCompany(company)
    },
    touched,
    write: async company => outcomeOf(await put(Environment.urlClient, '/cliente/filial', { codCliente, ...bodyOf(company) })),
  })

/** Switches it off or, when it is off, on again. */
export const activeInactiveCompany = async (codCliente: number) =>
  outcomeOf(await put(Environment.urlClient, '/cliente/alterarsituacao', { codCliente }))

const bodyOf = (company: CompanyForm) => ({
  ...named<Record<Exclude<keyof CompanyForm, keyof Place>, string | null>>(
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
  ...bodyOfPlace(company),
})
