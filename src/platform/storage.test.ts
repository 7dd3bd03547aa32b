import { afterEach, beforeEach, expect, test, vi } from 'vitest'

const start = async () => {
  vi.resetModules()
  return (await import('./storage')).storage
}

beforeEach(() => localStorage.clear())
afterEach(() => vi.restoreAllMocks())

test.each([
  ['a note', undefined, undefined],
  ['what is better old than lost', { orKeepsOld: true }, 'old'],
])('%s that the phone refuses to store is known until the next start', async (_, options, left) => {
  const storage = await start()
  storage.set('key', 'old', options)
  const refusal = vi.spyOn(localStorage, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  storage.set('key', 'new', options)
  expect(storage.get('key')).toBe('new')
  expect((await start()).get('key')).toBe(left)

  refusal.mockRestore()
  storage.set('key', 'newest', options)
  expect((await start()).get('key')).toBe('newest')
})
