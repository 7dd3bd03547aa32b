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

  #isStillSignedIn = () => scope.userController.user?.idClient === this.customer

  joinOrLeaveProgram = (isJoining: boolean) =>
    this.runWithFlag('isChanging', async () => {
      if (!this.#isStillSignedIn()) return
      const isDone = isJoining ? await this.#join() : await this.#leave()
      await this.#reloadAffiliateStatus({ expected: isJoining })
      if (!isDone && this.#isStillSignedIn()) showError('Falha ao realizar ação')
    })

  async #join() {
    const isPartner = await this.#setPartnerActive(true)
    if (!isPartner) return false
    return this.#setTermsAccepted(true)
  }

  async #leave() {
    const isPartnershipEnded = await this.#setPartnerActive(false)
    // don't cancel the program's terms for a customer who is still a partner: the page would then offer them to join
    if (!isPartnershipEnded) return false
    await this.#setTermsAccepted(false)
    // It doesn't matter if the terms couldn't be cancelled: a customer who is no longer a partner has left the program.
    return true
  }

  async #reloadAffiliateStatus({ expected }: { expected: boolean }) {
    await scope.userController.updateUser(this.customer)
    // `isAffiliate` also depends on the consents, for which `updateUser` doesn't wait
    const mayConsentsBeOutdated = this.#isStillSignedIn() && scope.userController.user?.isAffiliate !== expected
    if (mayConsentsBeOutdated) await reloadConsents()
  }

  async #setPartnerActive(isActive: boolean) {
    const { isDone } = await sendAndVerify({
      queue: `affiliate ${this.customer}`,
      send: () => ClientRepository.setAffiliate(this.customer, isActive),
      isApplied: async () => (await ClientRepository.getCustomer(this.customer))?.activePartner === isActive,
    })
    return isDone
  }

  async #setTermsAccepted(isAccepted: boolean) {
    const sendTerms = isAccepted ? ClientRepository.acceptTermAffiliate : ClientRepository.cancelTermAffiliate
    const { isDone } = await sendAndVerify({
      queue: `affiliate ${this.customer}`,
      send: () => sendTerms(this.customer),
      isApplied: async () => {
        const { value: consents } = await ClientRepository.getPrivacy(this.customer)
        return consents?.termoAceiteAfiliados === isAccepted
      },
    })
    return isDone
  }
}
