import { ChangeNotifier } from '#/core/ChangeNotifier'
import { OurSnackbar } from '#/core/OurSnackbar'
import { InsiderEvents } from '#/platform/InsiderEvents'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

export type Consent = 'sms' | 'email' | 'push'

const unheard = () => undefined

export class PrivacyController extends ChangeNotifier {
  /** None until it could be read: nobody agrees to what they can't see. */
  privacy: PrivacyModel | undefined
  isLoading = false
  hasFailed = false
  isSaving = false

  constructor(readonly customer: number) {
    super()
    void this.load()
  }

  load = () =>
    this.during('isLoading', async () => {
      const privacy = await ClientRepository.getPrivacy(this.customer).catch(unheard)
      this.hasFailed = !privacy
      this.privacy = privacy ?? this.privacy
    })

  /**
   * Saves at once, and one at a time: a save replaces the whole record. It starts from the record as it is by now,
   * so that nothing comes back that was withdrawn elsewhere. Gives whether the choice holds.
   */
  setConsent = (consent: Consent, isWanted: boolean) =>
    this.during('isSaving', async () => {
      const isSaved = await this.#save(consent, isWanted)
      if (!isSaved) OurSnackbar.snackBarOf(true, 'Falha ao realizar ação')
      return isSaved
    })

  async #save(consent: Consent, isWanted: boolean) {
    const before = await ClientRepository.getPrivacy(this.customer).catch(unheard)
    if (!before) return false
    const wanted = { ...before, [consent]: isWanted }
    const outcome = await ClientRepository.setPrivacy(this.customer, wanted).catch(unheard)
    if (outcome) this.privacy = outcome.response ? wanted : before
    // without a word of the service the record tells what holds
    else await this.load()
    if (this.hasFailed || this.privacy?.[consent] !== isWanted) return false
    const { email, push, sms } = this.privacy
    InsiderEvents.setOptIn(email, push, sms)
    return true
  }
}
