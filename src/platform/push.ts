import { getInstallationId, storage } from './storage'

/** The kind of a pending record under `action`, its items after it. */
export type PushData = Record<string, unknown>

const key = 'pushToken'

/** The push service's token for this installation. */
export const getPushToken = async () => getInstallationId(key)

/** Before that is asked for: no service has kept anything under it yet. */
export const isNewInstallation = () => !storage.get(key)

/**
 * Calls the listener with the data of every message that the customer taps.
 * In the browser the page's own `postMessage({ push: { action: 'Frente' } })` stands in for one.
 */
export function onPush(listener: (data: PushData) => void) {
  addEventListener('message', ({ origin, data }) => {
    if (origin === location.origin && data?.push) listener(data.push)
  })
}
