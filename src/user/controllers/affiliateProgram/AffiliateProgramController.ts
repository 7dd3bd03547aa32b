import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import { OurSnackbar } from '#/core/OurSnackbar'
import { getAffiliate } from '#/user/controllers/customerLoaders'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { sendAndVerify } from '#/user/repository/outcome'

/** Loads whether the customer is an affiliate. Only a "yes" from the sign-in is trusted: a "no" may mean a failed request. */
export class AffiliateProgramController extends Loader<unknown> {
  isChanging = false

  constructor(readonly customer: number) {
    super(getAffiliate, scope.userController.user?.isAffiliate || undefined)
  }

  joinOrLeaveProgram = (isJoining: boolean) =>
    this.runWithFlag('isChanging', async () => {
      const { userController } = scope
      const isSignedIn = () => userController.user?.idClient === this.customer
      if (!isSignedIn()) return
      const isDone = await this.#saveLinkAndTerms(isJoining)
      await userController.updateUser(this.customer)
      // the new record may have arrived before the consents, which decide `isAffiliate`
      if (isSignedIn() && userController.user?.isAffiliate !== isJoining) await getAffiliate()
      if (!isDone && isSignedIn()) OurSnackbar.snackBarOf(true, 'Falha ao realizar ação')
    })

  async #saveLinkAndTerms(isJoining: boolean) {
    // a customer who is still linked must keep the terms: without them, the page would offer to join instead of to leave
    if (!(await this.#saveLink(isJoining))) return false
    const areTermsSaved = await this.#saveTerms(isJoining)
    // without the link they have left, even if the terms are still accepted
    return areTermsSaved || !isJoining
  }

  async #saveLink(isLinked: boolean) {
    const { isDone } = await sendAndVerify({
      queue: `affiliate ${this.customer}`,
      send: () => ClientRepository.setAffiliate(this.customer, isLinked),
      isApplied: async () => (await ClientRepository.getCustomer(this.customer))?.activePartner === isLinked,
    })
    return isDone
  }

  async #saveTerms(areAccepted: boolean) {
    const { isDone } = await sendAndVerify({
      queue: `affiliate ${this.customer}`,
      send: () => (areAccepted ? ClientRepository.acceptTermAffiliate : ClientRepository.cancelTermAffiliate)(this.customer),
      isApplied: async () => (await ClientRepository.getPrivacy(this.customer)).value?.termoAceiteAfiliados === areAccepted,
    })
    return isDone
  }
}
