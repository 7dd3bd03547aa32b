import { scope } from '#/appConfig/scope'
import { Loaded } from '#/core/Loaded'
import { OurSnackbar } from '#/core/OurSnackbar'
import { getAffiliate } from '#/user/controllers/ownData'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { settled } from '#/user/repository/outcome'

/** Whether the customer takes part stands in their record. That they don't may also mean that nobody answered when they came. */
export class AffiliateProgramController extends Loaded<unknown> {
  isChanging = false

  constructor(readonly customer: number) {
    super(getAffiliate, scope.userController.user?.isAffiliate || undefined)
  }

  setAffiliate = (isWanted: boolean) =>
    this.during('isChanging', async () => {
      const { userController } = scope
      const isHere = () => userController.user?.idClient === this.customer
      if (!isHere()) return
      // whoever stays linked keeps the terms too: without them the page would offer no way out
      const isDone = (await this.#link(isWanted)) && ((await this.#setTerms(isWanted)) || !isWanted)
      await userController.updateUser(this.customer)
      // a slow service may not have told of the terms by now
      if (isHere() && userController.user?.isAffiliate !== isWanted) await getAffiliate()
      if (!isDone && isHere()) OurSnackbar.snackBarOf(true, 'Falha ao realizar ação')
    })

  async #link(isWanted: boolean) {
    const { isDone } = await settled({
      of: `affiliate ${this.customer}`,
      ask: () => ClientRepository.setAffiliate(this.customer, isWanted),
      holds: async () => (await ClientRepository.getCustomer(this.customer))?.activePartner === isWanted,
    })
    return isDone
  }

  async #setTerms(areWanted: boolean) {
    const { isDone } = await settled({
      of: `affiliate ${this.customer}`,
      ask: () => (areWanted ? ClientRepository.acceptTermAffiliate : ClientRepository.cancelTermAffiliate)(this.customer),
      holds: async () => (await ClientRepository.getPrivacy(this.customer)).value?.termoAceiteAfiliados === areWanted,
    })
    return isDone
  }
}
