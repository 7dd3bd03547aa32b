import { scope } from '#/appConfig/scope'
import { inTurn } from '#/core/functions/inTurn'
import type { CompanyModel } from '#/core/models/CompanyModel'
import type { Found } from '#/core/models/Found'
import { type FormRoad, holdsForm, PlaceController, placeKeys } from '#/user/controllers/address/PlaceController'
import { newEntry } from '#/user/controllers/newEntry'
import { getCompany } from '#/user/controllers/ownData'
import { touchedSince } from '#/user/controllers/touchedSince'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { type CompanyForm, formOfCompany } from '#/user/repository/companies'
import { wordOn } from '#/user/repository/outcome'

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
  #touched = touchedSince<CompanyForm>({})
  #create = newEntry({
    of: `companies ${this.customer}`,
    before: companies,
    codeOf: ({ idClient }) => idClient,
    read: async () => (await ClientRepository.getAllCompany(this.customer)).value,
    isSame: (company, sent) => holdsForm(formOfCompany(company), sent),
    create: (company: CompanyForm) => ClientRepository.newCompany(this.customer, company),
    change: async ({ idClient }, company) => wordOn(await ClientRepository.updateCompany(idClient, company)),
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
      this.#touched = touchedSince(this.form, placeKeys, ['cnpj', 'corporateName'], ['contributorType', 'stateRegistration'])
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
    if (!this.own.contributorType) return { isDone: false, fault: contributorFault }
    const outcome = await (this.companyId ? this.#change(this.companyId) : this.#create(this.form))
    if (outcome.isDone) await getCompany.afterChange()
    return outcome
  }

  protected override get form() {
    // may hold letters
    return { ...super.form, cnpj: this.own.cnpj.replace(/[./-]/g, '') }
  }

  /** It becomes the main one too. */
  #change = (code: number) =>
    inTurn(`companies ${this.customer}`, async () => {
      const outcome = await ClientRepository.updateCompany(code, this.#touched(this.form))
      if (outcome.isDone) await ClientRepository.setCompany(code).catch(() => undefined)
      return outcome
    })
}

const companies = () => scope.userController.user?.companies ?? []
