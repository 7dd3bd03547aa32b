import { decrypted, encrypted } from '#/core/functions/Functions'
import { durableStorage } from '#/platform/durableStorage'
import type { AccountModel } from '#/user/repository/accounts'

interface SentKey {
  account: AccountModel
  sentAt: number
}

/** An access key is a code from an e-mail with which a customer can sign in. It is valid for this many milliseconds. */
const keyLifetime = 10 * 60_000

/**
 * Remembers to whom an access key was sent, and when, because the phone may end the app while the customer reads their e-mail.
 * The entry is encrypted, because it contains their name and e-mail address. The key is never stored.
 */
export const sentAccessKey = {
  get() {
    const savedText = durableStorage.get('accessKey')
    if (!savedText) return undefined
    try {
      const sentKey: SentKey = JSON.parse(decrypted(savedText))
      const isValid = !!sentKey.account.code && Date.now() < sentKey.sentAt + keyLifetime
      return isValid ? sentKey : undefined
    } catch {
      return undefined
    }
  },
  set: (sentKey: SentKey) => durableStorage.set('accessKey', encrypted(JSON.stringify(sentKey))),
  clear: () => durableStorage.set('accessKey', ''),
}
