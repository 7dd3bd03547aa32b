import { Environment } from '#/core/settings'
import { send } from './httpClient'
import { isInShell } from './shell'

/** Whether the app's own server answers, or on a phone the store's, with any status. Unit tests count as connected. */
export async function hasNetwork() {
  if (import.meta.env.MODE === 'test') return true
  const signal = AbortSignal.timeout(3000)
  const answer = isInShell
    ? send(Environment.urlGeneric, { signal })
    : fetch('/ping', { method: 'HEAD', cache: 'no-store', signal })
  return answer.then(
    () => true,
    () => false,
  )
}
