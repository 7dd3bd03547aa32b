import { scope } from '#/appConfig/scope'
import { changeCompanies } from '#/user/controllers/address/listChanges'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { CompaniesController } from './CompaniesController'

/** The companies that a buyer keeps, and which of them is the main one. */
export class CompanyController extends CompaniesController {
  isChanging = false
  /** The one that is to become the main one. */
  chosen: number | undefined

  constructor() {
    super()
    void this.refresh()
  }

  refresh = changeCompanies.refresh

  /** Makes it the main one. */
  setCompany = (code: number) =>
    this.during('isChanging', async () => {
      this.chosen = code
      const outcome = await changeCompanies({
        ask: () => ClientRepository.setCompany(code),
        isMade: () => !!find(code)?.isMain,
        apply: () => {
          if (find(code)) for (const company of companies()) company.isMain = company.idClient === code
        },
      })
      this.chosen = undefined
      return !!outcome?.response
    })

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
