import { randomId } from './randomId'

/** What the storage refused to take. */
const unsaved = new Map<string, string>()

/** Short texts that outlive the run. Where the storage is full or forbidden only this run knows them, and nothing fails. */
export const storage = {
  get: (key: string) => unsaved.get(key) ?? tryOrUndefined(() => localStorage.getItem(key)) ?? undefined,
  /**
   * Whether it is written. What can't be takes the old text with it, which would count at the next start, unless that is
   * better than none.
   */
  set(key: string, text: string, { orKeepsOld = false } = {}) {
    unsaved.delete(key)
    tryOrUndefined(() => localStorage.setItem(key, text))
    if (storage.get(key) === text) return true
    if (!orKeepsOld) tryOrUndefined(() => localStorage.removeItem(key))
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

/** A random text of this installation's own: made once, then kept. */
export function getInstallationId(key: string) {
  const kept = storage.get(key)
  if (kept) return kept
  const id = randomId()
  storage.set(key, id)
  return id
}
