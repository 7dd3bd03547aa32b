import { Loaded } from '#/core/Loaded'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

export type Consent = 'sms' | 'email' | 'push'

const unheard = () => undefined

export class PrivacyController extends Loaded<PrivacyModel> {
  isSaving = false

  constructor(readonly customer: number) {
    super(() => ClientRepository.getPrivacy(customer))
  }

  /**
   * Saves at once, and one at a time: a save replaces the whole record. It starts from the record as it is by now,
   * so that nothing comes back that was withdrawn elsewhere. Gives whether the choice holds.
   */
  setConsent = (consent: Consent, isWanted: boolean) =>
    this.during('isSaving', async () => {
      const notice = noticeForPresent()
      const isSaved = await this.#save(consent, isWanted)
      if (!isSaved) notice(true, 'Falha ao realizar ação')
      return isSaved
    })

  async #save(consent: Consent, isWanted: boolean) {
    const { value: before, failure } = await ClientRepository.getPrivacy(this.customer)
    this.failure = failure
    if (!before) return false
    const wanted = { ...before, [consent]: isWanted }
    const outcome = await ClientRepository.setPrivacy(this.customer, wanted).catch(unheard)
    if (outcome) this.value = outcome.response ? wanted : before
    // without a word of the service the record tells what holds
    else await this.load()
    if (this.failure || this.value?.[consent] !== isWanted) return false
    const { email, push, sms } = this.value
    InsiderEvents.setOptIn(email, push, sms)
    return true
  }
}
