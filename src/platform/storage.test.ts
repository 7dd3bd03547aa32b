/*
 * Checks which text survives a restart when local storage refuses to save.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

/** Loads the module again, as the next start of the app does. */
const startApp = async () => {
  // Without this, the import would return the same module, whose map in memory still holds the
  // unsaved text.
  vi.resetModules()
  return (await import('./storage')).storage
}

beforeEach(() => localStorage.clear())
afterEach(() => vi.restoreAllMocks())

test.each([
  ['no text', undefined, undefined],
  ['the old text, if that is better than none,', { keepOldOnFailure: true }, 'old'],
])('a text that the phone refuses to save lasts until the app closes; %s is left at the next start', async (_, options, left) => {
  const storage = await startApp()
  storage.set('key', 'old', options)
  // Only saving fails; reading and removing still work, so the old text can be deleted.
  const refusal = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  storage.set('key', 'new', options)
  expect(storage.get('key')).toBe('new')
  expect((await startApp()).get('key')).toBe(left)

  refusal.mockRestore()
  // The restart proves that this text reached local storage.
  storage.set('key', 'newest', options)
  expect((await startApp()).get('key')).toBe('newest')
})
