import { Environment } from '#/core/settings'
import { sendRequest } from './httpClient'
import { isNativeApp } from './shell'

/** Returns true if a server answers within 3 seconds, with whatever status. */
export async function hasNetwork() {
  if (navigator.onLine === false) return false
  try {
    const answer = await pingServer(AbortSignal.timeout(3000))
    // the connection may break before the whole answer has arrived
    await answer.arrayBuffer()
    return true
  } catch {
    return false
  }
}

function pingServer(signal: AbortSignal) {
  const hasOwnServer = !isNativeApp && import.meta.env.MODE !== 'test'
  if (hasOwnServer) return fetch('/ping', { method: 'HEAD', cache: 'no-store', signal })
  // the installed app and unit tests have no server of their own, so they call a service of the store
  return sendRequest(Environment.urlGeneric, { signal })
}
