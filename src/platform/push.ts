import { getOrCreateInstallationId, storage } from './storage'

/**
 * The data of a push message. `action` tells which page it opens. The other values are that page's parameters, in the order of
 * `pageByLinkKind`.
 */
export type PushData = Record<string, unknown>

const key = 'pushToken'

/** Returns the id by which services recognise this installation. It is random until the app has a push service. */
export const getPushToken = async () => getOrCreateInstallationId(key)

/** True until the first call of `getPushToken`. Until then, no service can have saved anything for this installation. */
export const isNewInstallation = () => !storage.get(key)

/**
 * The app has no push service yet, so only developers send these messages: to try one, run
 * `postMessage({ push: { action: 'Frente' } })` in the browser's console.
 */
export function listenToPushTaps(listener: (data: PushData) => void) {
  addEventListener('message', ({ origin, data }) => {
    const isFromThisPage = origin === location.origin
    if (isFromThisPage && data?.push) listener(data.push)
  })
}
