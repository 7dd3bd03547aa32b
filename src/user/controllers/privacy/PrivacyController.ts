import { scope } from '#/appConfig/scope'
import { inTurn } from '#/core/functions/inTurn'
import { Loaded } from '#/core/Loaded'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { noticeForPresent } from '#/user/controllers/noticeForPresent'
import type { PrivacyModel } from '#/user/models/PrivacyModel'
import * as ClientRepository from '#/user/repository/ClientRepository'

export type Consent = 'sms' | 'email' | 'push'

export class PrivacyController extends Loaded<PrivacyModel> {
  isSaving = false

  constructor(readonly customer: number) {
    // a choice from an earlier visit may still be on its way
    super(() => inTurn(`consents ${customer}`, () => ClientRepository.getPrivacy(customer)))
  }

  /** Saves at once, and one at a time. Gives whether the choice holds. */
  setConsent = (consent: Consent, isWanted: boolean) =>
    this.during('isSaving', async () => {
      const notice = noticeForPresent()
      const { isDone, record } = await ClientRepository.setPrivacy(this.customer, { [consent]: isWanted })
      if (record) this.value = record
      else void this.load()
      if (!isDone) notice(true, 'Falha ao realizar ação')
      else if (record && scope.userController.code === this.customer) {
        InsiderEvents.setOptIn(record.email, record.push, record.sms)
      }
      return isDone
    })
}
