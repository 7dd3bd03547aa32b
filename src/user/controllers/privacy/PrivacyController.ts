import { Loaded } from '#/core/Loaded'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'
import { settled } from '#/user/repository/outcome'

export type Consent = 'sms' | 'email' | 'push'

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
    this.value = before
    const { isDone } = await settled({
      ask: () => ClientRepository.setPrivacy(this.customer, wanted),
      holds: async () => {
        await this.load()
        return !this.failure && this.value?.[consent] === isWanted
      },
    })
    if (!isDone) return false
    this.value = wanted
    const { email, push, sms } = wanted
    InsiderEvents.setOptIn(email, push, sms)
    return true
  }
}
