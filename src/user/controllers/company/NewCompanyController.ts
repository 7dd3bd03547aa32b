import { scope } from '#/appConfig/scope'
import { runInQueue } from '#/core/functions/runInQueue'
import type { CompanyModel } from '#/core/models/CompanyModel'
import type { Result } from '#/core/models/Result'
import { removeMask } from '#/core/utils/masks'
import {
  areChangesListed,
  type FormOrigin,
  ignoreWronglyEmptyList,
  matchesForm,
  PlaceFormController,
  placeFieldNames,
} from '#/user/controllers/address/PlaceFormController'
import { createEntryOnce } from '#/user/controllers/createEntryOnce'
import { getCompany as loadCompanies } from '#/user/controllers/customerLoaders'
import { stripAccents } from '#/user/controllers/fieldValidators'
import { trackTouchedFields } from '#/user/controllers/trackTouchedFields'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { type CompanyForm, toCompanyForm } from '#/user/repository/companies'
import { toOutcome } from '#/user/repository/outcome'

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
  #createCompanyOnce = createEntryOnce({
    queue: `companies ${this.customer}`,
    getKnownEntries: getKnownCompanies,
    getCode: ({ idClient }) => idClient,
    fetchEntries: async () =>
      ignoreWronglyEmptyList((await ClientRepository.getAllCompany(this.customer)).value, getKnownCompanies()),
    isSame: (company, sent) => matchesForm(toCompanyForm(company), sent),
    create: (company: CompanyForm) => ClientRepository.newCompany(this.customer, company),
    change: async ({ idClient }, company) => toOutcome(await ClientRepository.updateCompany(idClient, company)),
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
    const { isSavedCompany, ...outcome } = await (companyId ? this.#updateCompanyAndMakeMain(companyId) : this.#createCompany())
    if (outcome.isDone && this.isStillSignedIn) {
      await loadCompanies.reloadAfterChange(companies => companies.some(isSavedCompany))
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

  async #createCompany() {
    const earlierCodes = new Set(getKnownCompanies().map(({ idClient }) => idClient))
    const sent = this.formData
    const { existing, ...outcome } = await this.#createCompanyOnce(sent)
    const isSavedCompany = (company: CompanyModel) => {
      if (!existing) return !earlierCodes.has(company.idClient)
      // `existing` was created by an earlier try. If the customer has corrected it since, the list may still show the old texts.
      return company.idClient === existing.idClient && areChangesListed(toCompanyForm(company), toCompanyForm(existing), sent)
    }
    return { ...outcome, isSavedCompany }
  }

  #updateCompanyAndMakeMain = (code: number) =>
    runInQueue(`companies ${this.customer}`, async () => {
      const before = getKnownCompanies().find(({ idClient }) => idClient === code)
      const changes = this.#getTouchedFields(this.formData)
      const { isDone, fault } = await ClientRepository.updateCompany(code, changes)
      // ignore a failure of `makeMain`, because the customer's changes are already saved
      const makeMain = () => ClientRepository.setCompany(code).catch(() => undefined)
      const isMain = isDone && !!(await makeMain())?.isAccepted
      const isSavedCompany = (company: CompanyModel) =>
        company.idClient === code &&
        (company.isMain || !isMain) &&
        areChangesListed(toCompanyForm(company), before && toCompanyForm(before), changes)
      return { isDone, fault, isSavedCompany }
    })
}

const getKnownCompanies = () => scope.userController.user?.companies ?? []
