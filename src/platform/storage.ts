import { randomId } from './randomId'

/** Short texts that outlive the run. Where a browser forbids storage nothing is kept, and nothing fails. */
export const storage = {
  get(key: string) {
    try {
      return localStorage.getItem(key) ?? undefined
    } catch {
      return undefined
    }
  },
  set(key: string, text: string) {
    try {
      localStorage.setItem(key, text)
    } catch {
      // full or forbidden
    }
  },
}

/** A random text of this installation's own: made once, then kept. */
export function installationId(key: string) {
  const kept = storage.get(key)
  if (kept) return kept
  const id = randomId()
  storage.set(key, id)
  return id
}
