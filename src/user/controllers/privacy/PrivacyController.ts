import { scope } from '#/appConfig/scope'
import { runInQueue } from '#/core/functions/runInQueue'
import { Loader } from '#/core/Loader'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { prepareCustomerNotice } from '#/user/controllers/prepareCustomerNotice'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

export type Consent = 'sms' | 'email' | 'push'

export class PrivacyController extends Loader<PrivacyModel> {
  isSaving = false

  constructor(readonly customer: number) {
    // load the consents after all pending changes, because a change from an earlier visit may not have arrived yet
    super(() => runInQueue(`consents ${customer}`, () => ClientRepository.getPrivacy(customer)))
  }

  /** Saves one consent. Returns whether that succeeded, or undefined if another one is still being saved. */
  setConsent = (consent: Consent, isWanted: boolean) =>
    this.runWithFlag('isSaving', async () => {
      const notice = prepareCustomerNotice()
      const { isDone, record: consents } = await ClientRepository.setPrivacy(this.customer, { [consent]: isWanted })
      if (consents) this.value = consents
      // without `consents` in the result, it is unclear which ones are saved now, so load them
      else void this.load()
      if (consents && isDone) this.#sendConsentsToInsider(consents)
      if (!isDone) notice.showError('Falha ao realizar ação')
      return isDone
    })

  #sendConsentsToInsider({ email, push, sms }: PrivacyModel) {
    const isSameCustomer = scope.userController.code === this.customer
    if (isSameCustomer) InsiderEvents.setOptIn(email, push, sms)
  }
}
