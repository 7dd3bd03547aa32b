import { decrypted, encrypted } from '#/core/functions/Functions'
import { durableStorage } from '#/platform/durableStorage'
import type { AccountModel } from '#/user/repository/accounts'

interface SentKey {
  account: AccountModel
  sentAt: number
}

/** For as long the service takes the key. */
const keyLifetime = 10 * 60_000

/**
 * To whom an access key was sent, and when: the phone may drop the page while its owner reads the mail.
 * Enciphered, since it names them; the key itself is nowhere.
 */
export const sentAccessKey = {
  get() {
    try {
      const sent: SentKey = JSON.parse(decrypted(durableStorage.get('accessKey') ?? ''))
      return sent.account.code && Date.now() < sent.sentAt + keyLifetime ? sent : undefined
    } catch {
      return undefined
    }
  },
  set: (sent: SentKey) => durableStorage.set('accessKey', encrypted(JSON.stringify(sent))),
  clear: () => durableStorage.set('accessKey', ''),
}
