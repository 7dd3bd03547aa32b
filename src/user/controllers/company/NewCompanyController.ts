import { scope } from '#/appConfig/scope'
import { CompanyModel } from '#/core/models/CompanyModel'
import type { Found } from '#/core/models/Found'
import { type FormRoad, isSamePlace, PlaceController } from '#/user/controllers/address/PlaceController'
import { newEntry } from '#/user/controllers/newEntry'
import { getCompany } from '#/user/controllers/ownData'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { settled } from '#/user/repository/outcome'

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
  #create = newEntry({
    before: companies,
    codeOf: ({ idClient }) => idClient,
    read: async () => (await getCompany()).value,
    isSame,
    create: ClientRepository.newCompany,
    change: ({ idClient }, company: CompanyModel) => ClientRepository.updateCompany({ ...company, idClient }),
  })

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
    if (!own.contributorType) return { isDone: false, fault: contributorFault }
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
    const outcome = await (companyId ? this.#change(company) : this.#create(company))
    if (outcome.isDone) await getCompany()
    return outcome
  }

  /** It becomes the main one too. */
  async #change(company: CompanyModel) {
    const { idClient } = company
    const outcome = await settled({
      ask: () => ClientRepository.updateCompany(company),
      holds: async () => (await getCompany()).value?.some(each => each.idClient === idClient && isSame(each, company)),
    })
    if (outcome.isDone) await ClientRepository.setCompany(idClient).catch(() => undefined)
    return outcome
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
