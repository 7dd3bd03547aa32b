import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import { showError } from '#/core/OurSnackbar'
import { getAffiliate } from '#/user/controllers/customerLoaders'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { sendAndVerify } from '#/user/repository/outcome'

/** Loads whether the customer is an affiliate, unless the sign-in has already found that they are. */
export class AffiliateProgramController extends Loader<unknown> {
  isChanging = false

  constructor(readonly customer: number) {
    const isKnownAffiliate = scope.userController.user?.isAffiliate === true
    // without a value, the `Loader` sends a request, because the one at the sign-in may have failed
    super(getAffiliate, isKnownAffiliate ? true : undefined)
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
      if (!isDone && isSignedIn()) showError('Falha ao realizar ação')
    })

  async #saveLinkAndTerms(isJoining: boolean) {
    const isLinkSaved = await this.#saveLink(isJoining)
    // a customer who is still linked must keep the terms: without them, the page would offer to join instead of to leave
    if (!isLinkSaved) return false
    const areTermsSaved = await this.#acceptOrCancelTerms(isJoining)
    // without the link, a customer has left the program, even if the terms are still accepted
    const isLeaving = !isJoining
    return isLeaving || areTermsSaved
  }

  async #saveLink(isLinked: boolean) {
    const { isDone } = await sendAndVerify({
      queue: `affiliate ${this.customer}`,
      send: () => ClientRepository.setAffiliate(this.customer, isLinked),
      isApplied: async () => (await ClientRepository.getCustomer(this.customer))?.activePartner === isLinked,
    })
    return isDone
  }

  async #acceptOrCancelTerms(isAccepting: boolean) {
    const { isDone } = await sendAndVerify({
      queue: `affiliate ${this.customer}`,
      send: () =>
        isAccepting ? ClientRepository.acceptTermAffiliate(this.customer) : ClientRepository.cancelTermAffiliate(this.customer),
      isApplied: async () => (await ClientRepository.getPrivacy(this.customer)).value?.termoAceiteAfiliados === isAccepting,
    })
    return isDone
  }
}
