import { scope } from '#/appConfig/scope'
import type { CompanyModel } from '#/core/models/CompanyModel'
import type { Result } from '#/core/models/Result'
import { removeMask } from '#/core/utils/masks'
import { createPlaceSaver } from '#/user/controllers/address/createPlaceSaver'
import { type FormOrigin, PlaceFormController, placeFieldNames } from '#/user/controllers/address/PlaceFormController'
import { getCompany as loadCompanies } from '#/user/controllers/customerLoaders'
import { stripAccents } from '#/user/controllers/fieldValidators'
import { trackTouchedFields } from '#/user/controllers/trackTouchedFields'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { type CompanyForm, toCompanyForm } from '#/user/repository/companies'

/** The ways in which a company can be registered for the tax of its state. `value` is the service's code. */
export const contributorTypes = [
  { value: 'CONTRIBUINTE', label: 'Contribuinte' },
  { value: 'NAO_CONTRIBUINTE', label: 'Não Contribuinte' },
  { value: 'NAO_CONTRIBUINTE_COM_IE', label: 'Não Contribuinte com IE' },
  { value: 'ORGAO_PUBLICO', label: 'Orgão Público' },
]

export const missingContributorTypeText = 'Selecionte um tipo de contribuinte!'

const emptyFields = {
  cnpj: '',
  corporateName: '',
  invoiceEmail: '',
  contributorType: '',
  stateRegistration: '',
  suframaRegistration: '',
}

/** The fields of a group belong together: if one has changed, all are sent. */
const fieldGroups = [placeFieldNames, ['cnpj', 'corporateName'], ['contributorType', 'stateRegistration']] as const

/** The form for a new company. With a `companyId`, it changes that company. */
export class NewCompanyController extends PlaceFormController<typeof emptyFields> {
  /** The saved company name. It is accepted even if it breaks the rules, so that the customer can change the other fields. */
  savedCorporateName = ''
  #getTouchedFields = trackTouchedFields<CompanyForm>({})
  #saver = createPlaceSaver({
    queue: `companies ${this.customer}`,
    getKnownEntries: getKnownCompanies,
    getCode: ({ idClient }) => idClient,
    toForm: toCompanyForm,
    fetchEntries: () => ClientRepository.getAllCompany(this.customer),
    create: company => ClientRepository.newCompany(this.customer, company),
    update: ClientRepository.updateCompany,
    makeMain: ClientRepository.setCompany,
  })

  constructor(
    pageId: string | undefined,
    customer: number,
    origin: FormOrigin,
    readonly companyId?: number,
  ) {
    super(pageId, customer, origin, emptyFields)
    if (companyId) void this.load()
    else this.prefillSimulatedZipCode(getKnownCompanies().map(({ address }) => address))
  }

  load = () => this.runWithFlag('isLoading', () => this.#loadCompany(this.companyId!))

  async #loadCompany(id: number) {
    const { value: company, failure } = await this.#fetchCompanyIfOwn(id)
    this.failure = failure
    if (company) this.#fillInCompany(company)
  }

  #fillInCompany(company: CompanyModel) {
    const { cnpjMasked: cnpj, corporateName, invoiceEmail, contributorType, stateRegistration, suframaRegistration } = company
    this.extraFields = { cnpj, corporateName, invoiceEmail, contributorType, stateRegistration, suframaRegistration }
    // the form accepts this name as it is, even if it breaks the rules for a new one
    this.savedCorporateName = corporateName
    this.setSavedPlace(company.address)
    // `formData` contains the saved values now: what differs from them later is what the customer has changed
    this.#getTouchedFields = trackTouchedFields(this.formData, ...fieldGroups)
  }

  async #fetchCompanyIfOwn(id: number): Promise<Result<CompanyModel>> {
    const isListed = () => getKnownCompanies().some(({ idClient }) => idClient === id)
    if (!isListed()) {
      // the app's list of companies may be outdated: load it again
      const { failure } = await loadCompanies()
      if (failure) return { failure }
    }
    // the id may come from the page of an earlier customer: never show their company to the one who is signed in now
    if (!isListed()) return { failure: { reason: 'refused' } }
    return ClientRepository.getCompanyById(id)
  }

  /** True if the form must ask for the number under which the company is registered in its state. */
  get hasStateRegistration() {
    return ['CONTRIBUINTE', 'NAO_CONTRIBUINTE_COM_IE'].includes(this.extraFields.contributorType)
  }

  protected get outcomeTexts() {
    return this.companyId
      ? { success: 'Empresa atualizada com sucesso', failure: 'Falha ao atualizar empresa' }
      : { success: 'Empresa criada com sucesso', failure: 'Falha ao criar nova empresa' }
  }

  protected async createOrUpdate() {
    if (!this.extraFields.contributorType) return { isDone: false, fault: missingContributorTypeText }
    const { companyId } = this
    const { isSaved, ...outcome } = companyId
      ? await this.#saver.updateAndMakeMain(companyId, () => this.#getTouchedFields(this.formData))
      : await this.#saver.create(this.formData)
    if (outcome.isDone && this.isStillSignedIn) {
      await loadCompanies.reloadAfterChange(companies => companies.some(isSaved))
    }
    return outcome
  }

  protected override get formData() {
    const form = super.formData
    // remove accents only from a new name: a customer who changes other fields keeps the name as it was saved
    const isNameSaved = this.extraFields.corporateName === this.savedCorporateName
    return {
      ...form,
      corporateName: isNameSaved ? form.corporateName : stripAccents(form.corporateName),
      cnpj: removeMask(this.extraFields.cnpj),
    }
  }
}

const getKnownCompanies = () => scope.userController.user?.companies ?? []
