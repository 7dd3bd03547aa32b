import { scope } from '#/appConfig/scope'
import type { CompanyModel } from '#/core/models/CompanyModel'
import { DestinationsController } from '#/user/controllers/address/DestinationsController'
import { getCompany } from '#/user/controllers/ownData'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { settled } from '#/user/repository/outcome'

/** The companies that a buyer keeps. */
export class CompanyController extends DestinationsController<CompanyModel> {
  constructor() {
    super({
      of: `companies ${scope.userController.code}`,
      reload: getCompany,
      list: companies,
      codeOf: ({ idClient }) => idClient,
      askForMain: ClientRepository.setCompany,
      failure: 'Falha ao usar esta empresa para entrega',
    })
  }

  /** The service only knows how to switch: `isInactive` says what is wanted. */
  activeInactiveCompany = (code: number, isInactive: boolean) =>
    this.during('isChanging', async () => {
      const { isDone } = await settled({
        of: this.kind.of,
        // another phone may have switched it before
        looksFirst: true,
        ask: () => ClientRepository.activeInactiveCompany(code),
        holds: async () => {
          const { value: company } = await ClientRepository.getCompanyById(code)
          return company && company.isInactive === isInactive
        },
      })
      if (isDone) {
        Object.assign(find(code) ?? {}, { isInactive })
        await getCompany()
      }
      return isDone
    })
}

const companies = () => scope.userController.user?.companies ?? []
const find = (code: number) => companies().find(({ idClient }) => idClient === code)
