import { scope } from '#/appConfig/scope'
import { CompanyModel } from '#/core/models/CompanyModel'
import type { Found } from '#/core/models/Found'
import { changeCompanies } from '#/user/controllers/address/listChanges'
import { type FormRoad, isSamePlace, PlaceController } from '#/user/controllers/address/PlaceController'
import { getCompany } from '#/user/controllers/ownData'
import * as ClientRepository from '#/user/repository/ClientRepository'

/** How a company stands with its state's tax, by the service's code. */
export const contributorTypes = [
  { value: 'CONTRIBUINTE', label: 'Contribuinte' },
  { value: 'NAO_CONTRIBUINTE', label: 'Não Contribuinte' },
  { value: 'NAO_CONTRIBUINTE_COM_IE', label: 'Não Contribuinte com IE' },
  { value: 'ORGAO_PUBLICO', label: 'Orgão Público' },
]

export const contributorFault = 'Selecionte um tipo de contribuinte!'

const blank = {
  cnpj: '',
  corporateName: '',
  invoiceEmail: '',
  contributorType: '',
  stateRegistration: '',
  suframaRegistration: '',
}

/** The form for a new company, or for the one whose code it is given. */
export class NewCompanyController extends PlaceController<typeof blank> {
  /** What the service calls the company: nobody has to mend that to change something else. */
  nameOnRecord = ''
  /** The companies that were there before the first try: they may come later than the form. */
  #known?: Set<number>

  constructor(
    page: string | undefined,
    customer: number,
    road: FormRoad,
    readonly companyId?: number,
  ) {
    super(page, customer, road, blank)
    if (companyId) void this.load()
    else this.takeTriedZipCode()
  }

  load = () =>
    this.during('isLoading', async () => {
      const { value: company, failure } = await this.#findCompany()
      this.failure = failure
      if (!company) return
      const { cnpjMasked: cnpj, corporateName, invoiceEmail, contributorType, stateRegistration, suframaRegistration } = company
      this.nameOnRecord = corporateName
      this.own = { cnpj, corporateName, invoiceEmail, contributorType, stateRegistration, suframaRegistration }
      this.fillIn(company.address)
    })

  async #findCompany(): Promise<Found<CompanyModel>> {
    const isOwn = () => companies().some(({ idClient }) => idClient === this.companyId)
    const { failure } = isOwn() ? {} : await getCompany()
    if (failure) return { failure }
    // the page may have been opened by the customer before
    return isOwn() ? ClientRepository.getCompanyById(this.companyId!) : { failure: { reason: 'refused' } }
  }

  /** Only those who are registered with their state are asked for the number. */
  get hasStateRegistration() {
    return ['CONTRIBUINTE', 'NAO_CONTRIBUINTE_COM_IE'].includes(this.own.contributorType)
  }

  protected get words() {
    return this.companyId
      ? { success: 'Empresa atualizada com sucesso', failure: 'Falha ao atualizar empresa' }
      : { success: 'Empresa criada com sucesso', failure: 'Falha ao criar nova empresa' }
  }

  protected async send() {
    const { own, companyId } = this
    if (!own.contributorType) return { response: false, fault: contributorFault }
    const company: CompanyModel = {
      ...CompanyModel.fromJson({}),
      idClient: companyId ?? this.customer,
      corporateName: own.corporateName.trim(),
      // may hold letters
      cnpj: own.cnpj.replace(/[./-]/g, ''),
      stateRegistration: own.stateRegistration.trim(),
      contributorType: own.contributorType,
      suframaRegistration: own.suframaRegistration.trim(),
      invoiceEmail: own.invoiceEmail.trim(),
      address: this.address,
    }
    this.#known ??= new Set(companies().map(({ idClient }) => idClient))
    const known = this.#known
    return changeCompanies(
      companyId
        ? {
            ask: () => ClientRepository.updateCompany(company),
            next: () => ClientRepository.setCompany(companyId),
            isMade: () => companies().some(each => each.idClient === companyId && isSame(each, company)),
          }
        : {
            ask: () => ClientRepository.newCompany(company),
            isMade: () => companies().some(({ idClient, cnpj }) => !known.has(idClient) && digits(cnpj) === company.cnpj),
          },
    )
  }
}

const companies = () => scope.userController.user?.companies ?? []
const digits = (cnpj: string) => cnpj.replace(/[./-]/g, '')

/** Whether the service keeps what it was sent. */
const isSame = (kept: CompanyModel, sent: CompanyModel) =>
  (['corporateName', 'contributorType', 'stateRegistration', 'suframaRegistration', 'invoiceEmail'] as const).every(
    key => kept[key] === sent[key],
  ) &&
  digits(kept.cnpj) === sent.cnpj &&
  isSamePlace(kept.address, sent.address)
