import { randomId } from './randomId'

/** Texts that local storage refused to save. They last until the app closes. */
const unsaved = new Map<string, string>()

/** Saves short texts on the phone. If local storage is full or forbidden, they last until the app closes. It never throws. */
export const storage = {
  get: (key: string) => unsaved.get(key) ?? tryOrUndefined(() => localStorage.getItem(key)) ?? undefined,
  /**
   * Returns false if the text can't be saved. The old text is then deleted, because the next start would take it for the
   * current one. `keepOldOnFailure` keeps it: use that if an old text is better than none.
   */
  set(key: string, text: string, { keepOldOnFailure = false } = {}) {
    unsaved.delete(key)
    tryOrUndefined(() => localStorage.setItem(key, text))
    if (storage.get(key) === text) return true
    if (!keepOldOnFailure) tryOrUndefined(() => localStorage.removeItem(key))
    unsaved.set(key, text)
    return false
  },
}

function tryOrUndefined<T>(work: () => T) {
  try {
    return work()
  } catch {
    return undefined
  }
}

/** Returns the random id that this installation has under the key. The first call creates it. */
export function getOrCreateInstallationId(key: string) {
  const savedId = storage.get(key)
  if (savedId) return savedId
  const id = randomId()
  storage.set(key, id)
  return id
}
