/*
 * Plays the provider's window in a browser, with fake timers and a stubbed `open`.
 */
import { expect, test, vi } from 'vitest'
import { requestSocialToken } from './socialSignIn'

test("the provider's token may arrive shortly after its window has closed; without one, the sign-in is cancelled", async () => {
  vi.useFakeTimers()
  const providerWindow = { closed: false }
  vi.stubGlobal('open', () => providerWindow)
  const sendToken = (source: unknown, socialToken: string) =>
    dispatchEvent(Object.assign(new Event('message'), { source, origin: location.origin, data: { socialToken } }))

  const signIn = requestSocialToken('Google')
  providerWindow.closed = true
  // The check at 500 ms finds the window closed and allows 1500 ms more, so a token at 1000 ms is
  // in time.
  await vi.advanceTimersByTimeAsync(1000)
  sendToken({}, 'forged')
  sendToken(providerWindow, 'token')
  expect(await signIn).toBe('token')

  // The window is still closed, so this one ends at 2000 ms.
  const cancelledSignIn = requestSocialToken('Google')
  await vi.advanceTimersByTimeAsync(3000)
  expect(await cancelledSignIn).toBeUndefined()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})
