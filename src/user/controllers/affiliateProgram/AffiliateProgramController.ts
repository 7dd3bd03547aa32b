import { scope } from '#/appConfig/scope'
import { Loader } from '#/core/Loader'
import { showError } from '#/core/OurSnackbar'
import { getAffiliate as reloadConsents } from '#/user/controllers/customerLoaders'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { sendAndVerify } from '#/user/repository/outcome'

/**
 * Lets the customer join or leave the affiliate program. First loads whether they are an affiliate, unless the sign-in has
 * already found that they are.
 */
export class AffiliateProgramController extends Loader<unknown> {
  isChanging = false

  constructor(readonly customer: number) {
    const isKnownAffiliate = scope.userController.user?.isAffiliate === true
    // If the customer isn't known as an affiliate, pass no value, so that `Loader` asks again: the request at the sign-in may
    // have failed.
    super(reloadConsents, isKnownAffiliate ? true : undefined)
  }

  joinOrLeaveProgram = (isJoining: boolean) =>
    this.runWithFlag('isChanging', async () => {
      const { userController } = scope
      // checked after each request, because the customer may sign out meanwhile
      const isSignedIn = () => userController.user?.idClient === this.customer
      if (!isSignedIn()) return
      const isDone = await this.#joinOrLeave(isJoining)
      await userController.updateUser(this.customer)
      if (!isSignedIn()) return
      // `isAffiliate` depends on the consents, for which `updateUser` doesn't wait
      const mayConsentsBeOutdated = userController.user?.isAffiliate !== isJoining
      if (mayConsentsBeOutdated) await reloadConsents()
      if (!isDone && isSignedIn()) showError('Falha ao realizar ação')
    })

  async #joinOrLeave(isJoining: boolean) {
    const isPartnerChangeSaved = await this.#saveIsActivePartner(isJoining)
    // If leaving has failed, the customer is still a partner. Keep their terms: without them, the page would offer to join.
    if (!isPartnerChangeSaved) return false
    const isTermsChangeSaved = await this.#acceptOrCancelTerms(isJoining)
    if (isJoining) return isTermsChangeSaved
    // leaving counts as done even if the terms couldn't be cancelled, because the customer is no longer an active partner
    return true
  }

  async #saveIsActivePartner(isActive: boolean) {
    const { isDone } = await sendAndVerify({
      queue: `affiliate ${this.customer}`,
      send: () => ClientRepository.setAffiliate(this.customer, isActive),
      isApplied: async () => (await ClientRepository.getCustomer(this.customer))?.activePartner === isActive,
    })
    return isDone
  }

  async #acceptOrCancelTerms(isAccepting: boolean) {
    const sendTerms = isAccepting ? ClientRepository.acceptTermAffiliate : ClientRepository.cancelTermAffiliate
    const { isDone } = await sendAndVerify({
      queue: `affiliate ${this.customer}`,
      send: () => sendTerms(this.customer),
      isApplied: async () => {
        const { value: consents } = await ClientRepository.getPrivacy(this.customer)
        return consents?.termoAceiteAfiliados === isAccepting
      },
    })
    return isDone
  }
}
