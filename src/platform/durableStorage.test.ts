/*
 * Plays several starts of the app on fake timers. `savedTexts` and `localStorage` outlive a start,
 * while `startApp` loads the module anew with empty state of its own. The tests start a restore or
 * a wait, move the clock, and only then look at the result.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

interface SavedText {
  key: string
}

/** What IndexedDB has on disk. */
const savedTexts = new Map<string, SavedText>()

/** Loads the module again, as the next start of the app does. IndexedDB then needs `delay` milliseconds for each transaction. */
async function startApp({ delay }: { delay: number }) {
  // `getAll` copies the texts when the request starts, not when the transaction completes, so a
  // later `put` doesn't show up in a running read.
  const store = {
    getAll: () => ({ result: [...savedTexts.values()] }),
    put: (text: SavedText) => savedTexts.set(text.key, text),
  }
  const transaction = () => callLater('oncomplete', { objectStore: () => store }, delay)
  vi.stubGlobal('indexedDB', { open: () => callLater('onsuccess', { result: { transaction } }, 0) })
  vi.resetModules()
  return (await import('./durableStorage')).durableStorage
}

function callLater(handler: string, target: Record<string, unknown>, delay: number) {
  // Looks the handler up only when the timer fires, because the module assigns it after it gets
  // the target.
  setTimeout(() => (target[handler] as () => void)(), delay)
  return target
}

/** Saves an old text and then a new one, which is only in IndexedDB: the phone ends the app before local storage is on disk. */
async function saveAndEndApp() {
  const storage = await startApp({ delay: 0 })
  storage.set('cart', 'old')
  // At this point "old" has version 1. "new" gets version 2, which remains only in IndexedDB once
  // these entries are put back.
  const entriesOnDisk = Object.entries({ ...localStorage })
  storage.set('cart', 'new')
  await vi.runAllTimersAsync()
  localStorage.clear()
  for (const [key, text] of entriesOnDisk) localStorage.setItem(key, text)
}

beforeEach(() => {
  localStorage.clear()
  savedTexts.clear()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each([
  ['is restored, even if IndexedDB needs four seconds', 4000, 'new'],
  ['is given up after five seconds, so that nobody waits forever', 60_000, 'old'],
])('a text that local storage has lost %s', async (_, delay, expected) => {
  await saveAndEndApp()
  const storage = await startApp({ delay })
  const restoring = storage.restore()
  // In the first case reading takes 4000 ms, so version 2 replaces version 1. In the second, the
  // limit of 5000 ms ends the wait first.
  await vi.advanceTimersByTimeAsync(5000)
  await restoring
  expect(storage.get('cart')).toBe(expected)
})

test('a text that changes while IndexedDB is still reading keeps the change, also at the next start', async () => {
  await saveAndEndApp()
  const storage = await startApp({ delay: 4000 })
  const restoring = storage.restore()
  // Local storage is back at version 1, so this gets version 2, the same as the lost "new" that
  // the read returns. A tie must not bring "new" back.
  storage.set('cart', 'newest')
  await vi.runAllTimersAsync()
  await restoring
  expect(storage.get('cart')).toBe('newest')

  const nextStorage = await startApp({ delay: 0 })
  const restoringAgain = nextStorage.restore()
  await vi.runAllTimersAsync()
  await restoringAgain
  expect(nextStorage.get('cart')).toBe('newest')
})

test('an order waits at most a second until it is saved', async () => {
  const storage = await startApp({ delay: 4000 })
  storage.set('sentOrder', '{}')
  const onEnd = vi.fn()
  // Not awaited here, because the promise resolves only when the fake clock moves.
  void storage.waitUntilWritten().then(onEnd)
  await vi.advanceTimersByTimeAsync(900)
  expect(onEnd).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(100)
  expect(onEnd).toHaveBeenCalled()
})
