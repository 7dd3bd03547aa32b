import { randomId } from './randomId'

/** Texts that local storage refused to save. They last until the app closes. */
const textsOnlyInMemory = new Map<string, string>()

/** Saves short texts on the phone. If local storage is full or forbidden, they last until the app closes. It never throws. */
export const storage = {
  get: (key: string) => textsOnlyInMemory.get(key) ?? readLocalStorage(key),
  /** Returns false if local storage refuses the text. The old text is then deleted, unless `keepOldOnFailure` is set. */
  set(key: string, text: string, { keepOldOnFailure = false } = {}) {
    ignoreErrors(() => localStorage.setItem(key, text))
    const isSaved = readLocalStorage(key) === text
    if (isSaved) {
      textsOnlyInMemory.delete(key)
      return true
    }
    // The new text couldn't be saved. Delete the old one, which the next start would read, unless the caller can use an old text.
    if (!keepOldOnFailure) ignoreErrors(() => localStorage.removeItem(key))
    textsOnlyInMemory.set(key, text)
    return false
  },
}

function readLocalStorage(key: string) {
  try {
    return localStorage.getItem(key) ?? undefined
  } catch {
    // if the browser blocks site data, even reading local storage throws an error
    return undefined
  }
}

function ignoreErrors(work: () => void) {
  try {
    work()
  } catch {}
}

export function getOrCreateInstallationId(key: string) {
  const savedId = storage.get(key)
  if (savedId) return savedId
  const id = randomId()
  storage.set(key, id)
  return id
}
