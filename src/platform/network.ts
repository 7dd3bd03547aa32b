import { Environment } from '#/core/settings'
import { sendRequest } from './httpClient'
import { isNativeApp } from './shell'

/**
 * Returns true if a server answers, with whatever status. In a browser that is the app's own server. The installed app and unit
 * tests have none, so they ask a service of the store.
 */
export async function hasNetwork() {
  if (navigator.onLine === false) return false
  const signal = AbortSignal.timeout(3000)
  try {
    const hasOwnServer = !isNativeApp && import.meta.env.MODE !== 'test'
    const answer = await (hasOwnServer
      ? fetch('/ping', { method: 'HEAD', cache: 'no-store', signal })
      : sendRequest(Environment.urlGeneric, { signal }))
    // the connection may break before the whole answer has arrived
    await answer.arrayBuffer()
    return true
  } catch {
    return false
  }
}
