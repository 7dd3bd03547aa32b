import { scope } from '#/appConfig/scope'
import { Loaded } from '#/core/Loaded'
import type { CompanyModel } from '#/core/models/CompanyModel'
import { notEmpty } from '#/user/controllers/address/listChanges'
import { getCompany } from '#/user/controllers/ownData'

/** Sees to it that the companies of the signed-in buyer are known: they may come later than the buyer. */
export class CompaniesController extends Loaded<CompanyModel[]> {
  constructor() {
    super(getCompany, notEmpty(scope.userController.user?.companies))
  }
}
