import { scope } from '#/appConfig/scope'
import type { CompanyModel } from '#/core/models/CompanyModel'
import { DestinationsController } from '#/user/controllers/address/DestinationsController'
import { getCompany } from '#/user/controllers/customerLoaders'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { sendAndVerify } from '#/user/repository/outcome'

/** The companies for which a buyer can order. */
export class CompanyController extends DestinationsController<CompanyModel> {
  constructor() {
    super({
      queue: `companies ${scope.userController.code}`,
      reload: getCompany,
      getList: getKnownCompanies,
      getCode: ({ idClient }) => idClient,
      saveMain: ClientRepository.setCompany,
      failureText: 'Falha ao usar esta empresa para entrega',
    })
  }

  activeInactiveCompany = (code: number, { isInactive }: { isInactive: boolean }) =>
    this.runWithFlag('isChanging', async () => {
      const isDone = await this.#saveIsInactive(code, isInactive)
      if (!isDone) return false
      const company = getKnownCompanies().find(({ idClient }) => idClient === code)
      // if somebody else has signed in meanwhile, these are their companies, and the changed one isn't among them
      if (!company) return true
      // show the change even if `reload` fails
      company.isInactive = isInactive
      const isChanged = (listed: CompanyModel) => listed.idClient === code && listed.isInactive === isInactive
      void this.options.reload.reloadAfterChange(companies => companies.some(isChanged), { isCopyUpdated: true })
      return true
    })

  async #saveIsInactive(code: number, isInactive: boolean) {
    const { isDone } = await sendAndVerify({
      queue: this.options.queue,
      // The request makes an active company inactive, and an inactive one active. If another phone has already made this change,
      // the request would undo it.
      checksFirst: true,
      send: () => ClientRepository.activeInactiveCompany(code),
      isApplied: async () => {
        const { value: company } = await ClientRepository.getCompanyById(code)
        return company && company.isInactive === isInactive // undefined if the service didn't answer
      },
    })
    return isDone
  }
}

const getKnownCompanies = () => scope.userController.user?.companies ?? []
