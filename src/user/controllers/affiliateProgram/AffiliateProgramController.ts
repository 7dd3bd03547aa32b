import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import { OurSnackbar } from '#/core/OurSnackbar'
import { getAffiliate } from '#/user/controllers/customerLoaders'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { sendAndVerify } from '#/user/repository/outcome'

/** Whether the customer takes part stands in their record. That they don't may also mean that nobody answered when they came. */
export class AffiliateProgramController extends Loader<unknown> {
  isChanging = false

  constructor(readonly customer: number) {
    super(getAffiliate, scope.userController.user?.isAffiliate || undefined)
  }

  setAffiliate = (isWanted: boolean) =>
    this.runWithFlag('isChanging', async () => {
      const { userController } = scope
      const isHere = () => userController.user?.idClient === this.customer
      if (!isHere()) return
      // whoever stays linked keeps the terms too: without them the page would offer no way out
      const isDone = (await this.#saveLink(isWanted)) && ((await this.#saveTerms(isWanted)) || !isWanted)
      await userController.updateUser(this.customer)
      // a slow service may not have told of the terms by now
      if (isHere() && userController.user?.isAffiliate !== isWanted) await getAffiliate()
      if (!isDone && isHere()) OurSnackbar.snackBarOf(true, 'Falha ao realizar ação')
    })

  async #saveLink(isWanted: boolean) {
    const { isDone } = await sendAndVerify({
      queue: `affiliate ${this.customer}`,
      send: () => ClientRepository.setAffiliate(this.customer, isWanted),
      isApplied: async () => (await ClientRepository.getCustomer(this.customer))?.activePartner === isWanted,
    })
    return isDone
  }

  async #saveTerms(areWanted: boolean) {
    const { isDone } = await sendAndVerify({
      queue: `affiliate ${this.customer}`,
      send: () => (areWanted ? ClientRepository.acceptTermAffiliate : ClientRepository.cancelTermAffiliate)(this.customer),
      isApplied: async () => (await ClientRepository.getPrivacy(this.customer)).value?.termoAceiteAfiliados === areWanted,
    })
    return isDone
  }
}
