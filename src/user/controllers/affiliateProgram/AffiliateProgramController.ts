import { scope } from '#/appConfig/scope'
import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import * as ClientRepository from '#/user/repository/ClientRepository'

const unheard = () => undefined

export class AffiliateProgramController extends ChangeNotifier {
  isChanging = false

  constructor(readonly customer: number) {
    super()
  }

  /** The customer's own record tells whether they are an affiliate now, whatever became of the answers. */
  setAffiliate = (isWanted: boolean) =>
    this.during('isChanging', async () => {
      const { userController } = scope
      const isHere = () => userController.user?.idClient === this.customer
      if (!isHere()) return
      const setTerms = isWanted ? ClientRepository.acceptTermAffiliate : ClientRepository.cancelTermAffiliate
      await ClientRepository.setAffiliate(this.customer, isWanted).catch(unheard)
      await setTerms(this.customer).catch(unheard)
      await userController.updateUser(this.customer)
      const holds = () => userController.user?.isAffiliate === isWanted
      // a slow service may not have told of the terms by now
      if (isHere() && !holds()) {
        const { activePartner, affiliatePartnerId } = userController.user!
        await userController.getAffiliate(activePartner, affiliatePartnerId, this.customer)
      }
      if (isHere() && !holds()) OurSnackbar.snackBarOf(true, 'Falha ao realizar ação')
    })
}
