import { getOrCreateInstallationId, storage } from './storage'

/** `action` says which kind of page a push message opens. The other values are that page's parameters, in their order. */
export type PushData = Record<string, unknown>

const key = 'pushToken'

/** Returns the id by which services recognise this installation. It is random, because the app has no push service yet. */
export const getPushToken = async () => getOrCreateInstallationId(key)

/** True until the first call of `getPushToken`. So far, no service can have saved anything for this installation. */
export const isNewInstallation = () => !storage.get(key)

/**
 * Calls the listener with the data of each push message that the customer taps. The app has no push service yet: a message
 * from the page itself stands in for one, for example `postMessage({ push: { action: 'Frente' } })`.
 */
export function listenToPushTaps(listener: (data: PushData) => void) {
  addEventListener('message', ({ origin, data }) => {
    if (origin === location.origin && data?.push) listener(data.push)
  })
}
