import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'

/** Sees to it that the companies of the signed-in buyer are known: they may come later than the buyer. */
export class CompaniesController extends ChangeNotifier {
  isLoading = false
  hasFailed = false

  constructor() {
    super()
    if (!scope.userController.user?.companies.length) void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      this.hasFailed = !(await scope.userController.getCompany())
    })
}
