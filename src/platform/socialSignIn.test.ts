import { expect, test, vi } from 'vitest'
import { socialSignIn } from './socialSignIn'

test("a provider's message counts though its window has closed before; without one the wait ends", async () => {
  vi.useFakeTimers()
  const consent = { closed: false }
  vi.stubGlobal('open', () => consent)
  const tell = (source: unknown, socialToken: string) =>
    dispatchEvent(Object.assign(new Event('message'), { source, origin: location.origin, data: { socialToken } }))

  const answer = socialSignIn('Google')
  consent.closed = true
  await vi.advanceTimersByTimeAsync(1000)
  tell({}, 'forged')
  tell(consent, 'token')
  expect(await answer).toBe('token')

  const given = socialSignIn('Google')
  await vi.advanceTimersByTimeAsync(3000)
  expect(await given).toBeUndefined()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})
