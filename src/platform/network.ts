import { Environment } from '#/core/settings'
import { sendRequest } from './httpClient'
import { isNativeApp } from './shell'

/** Whether the app's own server answers, or on a phone and in unit tests the store's, with any status. */
export async function hasNetwork() {
  if (navigator.onLine === false) return false
  const signal = AbortSignal.timeout(3000)
  try {
    const isOwn = !isNativeApp && import.meta.env.MODE !== 'test'
    const answer = await (isOwn
      ? fetch('/ping', { method: 'HEAD', cache: 'no-store', signal })
      : sendRequest(Environment.urlGeneric, { signal }))
    // the line may be cut before its end
    await answer.arrayBuffer()
    return true
  } catch {
    return false
  }
}
