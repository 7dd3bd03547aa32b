import { scope } from '#/appConfig/scope'
import type { CompanyModel } from '#/core/models/CompanyModel'
import { DestinationsController } from '#/user/controllers/address/DestinationsController'
import { changeCompanies } from '#/user/controllers/address/listChanges'
import { getCompany } from '#/user/controllers/ownData'
import * as ClientRepository from '#/user/repository/ClientRepository'

/** The companies that a buyer keeps. */
export class CompanyController extends DestinationsController<CompanyModel> {
  constructor() {
    super({
      reload: getCompany,
      list: companies,
      codeOf: ({ idClient }) => idClient,
      change: changeCompanies,
      askForMain: ClientRepository.setCompany,
      failure: 'Falha ao usar esta empresa para entrega',
    })
  }

  /** The service only knows how to switch: `isInactive` says what is wanted. */
  activeInactiveCompany = (code: number, isInactive: boolean) =>
    this.during('isChanging', async () => {
      const outcome = await changeCompanies({
        ask: () => ClientRepository.activeInactiveCompany(code),
        isMade: () => find(code)?.isInactive === isInactive,
        apply: () => Object.assign(find(code) ?? {}, { isInactive }),
      })
      // another phone may have switched it before: then this brought it back
      return !!outcome?.response && find(code)?.isInactive === isInactive
    })
}

const companies = () => scope.userController.user?.companies ?? []
const find = (code: number) => companies().find(({ idClient }) => idClient === code)
