import { getOrCreateInstallationId, storage } from './storage'

/**
 * The data of a push message, which names the page to open: `{ action: 'Categoria', id: 5, slug: 'solda' }` opens category 5.
 */
export type PushData = Record<string, unknown>

const key = 'pushToken'

/** Returns the id by which services recognise this installation. It is a random id, because the app has no push service yet. */
export const getPushToken = async () => getOrCreateInstallationId(key)

/** True until the first call of `getPushToken`. Until then, no service can have saved anything for this installation. */
export const isNewInstallation = () => !storage.get(key)

export function listenToPushTaps(listener: (data: PushData) => void) {
  // There is no push service yet. To imitate a tap, run `postMessage({ push: { action: 'Carrinho' } })` in the browser's console.
  addEventListener('message', ({ origin, data }) => {
    const isFromThisPage = origin === location.origin
    if (isFromThisPage && data?.push) listener(data.push)
  })
}
