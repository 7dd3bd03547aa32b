import { randomId } from './randomId'

/** Texts that local storage refused to save. They last until the app closes. */
const textsOnlyInMemory = new Map<string, string>()

/** Saves short texts on the phone, or until the app closes if local storage is full or forbidden. Its functions never throw. */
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
    // Saving has failed. Delete the old text, so that the next start doesn't read it. Keep it if the caller can use an old text.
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
