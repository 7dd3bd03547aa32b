import { decrypted, encrypted } from '#/core/functions/Functions'
import { lastingStorage } from '#/platform/lastingStorage'
import type { AccountModel } from '#/user/repository/accounts'

interface SentKey {
  account: AccountModel
  sentAt: number
}

/** For as long the service takes the key. */
const life = 10 * 60_000

/**
 * To whom an access key was sent, and when: the phone may drop the page while its owner reads the mail.
 * Enciphered, since it names them; the key itself is nowhere.
 */
export const sentAccessKey = {
  get() {
    try {
      const sent: SentKey = JSON.parse(decrypted(lastingStorage.get('accessKey') ?? ''))
      return sent.account.code && Date.now() < sent.sentAt + life ? sent : undefined
    } catch {
      return undefined
    }
  },
  set: (sent: SentKey) => lastingStorage.set('accessKey', encrypted(JSON.stringify(sent))),
  forget: () => lastingStorage.set('accessKey', ''),
}
