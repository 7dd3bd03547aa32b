/*
 * Checks how addresses open and how a sign-in ends in the installed Android app, with one shared
 * fake in place of the Capacitor plugins. The fake records the opened addresses and keeps the
 * listeners by event name, so a test can play the phone and send events itself. Because both tests
 * use the same fake, the second clears the recorded calls before it starts.
 */
import { expect, test, vi } from 'vitest'
import { snackbarMessage } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { launchUrl } from './launchUrl'
import { requestSocialToken } from './socialSignIn'

vi.mock('./shell', () => ({ isNativeApp: true }))
vi.mock('#/core/settings', async importOriginal => ({ ...(await importOriginal<object>()), isAndroid: true }))

/**
 * Vitest moves `vi.mock` above the imports, so the object that the mocks use must be hoisted too.
 */
const phone = vi.hoisted(() => {
  const listeners: Record<string, (event: object) => void> = {}
  return {
    listeners,
    openInBrowser: vi.fn(async (_: { url: string }) => {}),
    openInOtherApp: vi.fn(async (_: { url: string }) => ({ completed: true })),
    // Holds one listener per event. Removing it deletes the entry, so an empty object proves that
    // the sign-in has cleaned up.
    addListener: async (event: string, listener: (event: object) => void) => {
      listeners[event] = listener
      return { remove: async () => void delete listeners[event] }
    },
  }
})
vi.mock('@capacitor/app', () => ({ App: phone }))
vi.mock('@capacitor/browser', () => ({ Browser: { ...phone, open: phone.openInBrowser, close: async () => {} } }))
vi.mock('@capacitor/app-launcher', () => ({ AppLauncher: { openUrl: phone.openInOtherApp } }))

test("the phone chooses the app for an address, but the store's site opens in the browser, not in this app again", async () => {
  launchUrl('tel:08001234567')
  await vi.waitFor(() => expect(phone.openInOtherApp).toHaveBeenCalledWith({ url: 'tel:08001234567' }))
  const page = `${Environment.storeWebAddress}/torvale-premiada`
  launchUrl(page)
  await vi.waitFor(() => expect(phone.openInBrowser).toHaveBeenCalledWith({ url: page }))

  phone.openInOtherApp.mockResolvedValueOnce({ completed: false })
  launchUrl('mailto:sac@torvale.example')
  await vi.waitFor(() => expect(snackbarMessage.value?.isError).toBe(true))
})

test("a sign-in accepts only the link with its own state, and is cancelled when the provider's page closes", async () => {
  phone.openInBrowser.mockClear()
  const signIn = async () => {
    const token = requestSocialToken('Google')
    await vi.waitFor(() => expect(phone.openInBrowser).toHaveBeenCalled())
    const state = new URL(phone.openInBrowser.mock.lastCall![0].url).searchParams.get('state')
    // Otherwise the next sign-in would find this call and read the old `state`.
    phone.openInBrowser.mockClear()
    // The promise is wrapped in an object, because an async function that returned it directly
    // would wait for the token.
    return { token, state }
  }
  const { token, state } = await signIn()
  // The first link has a wrong state, the second the right state but the wrong scheme. Accepting
  // either would give 'forged', since the first result wins.
  for (const url of [
    'torvale://social?socialToken=forged&state=1',
    `https://www.torvale.sandbox/?socialToken=forged&state=${state}`,
    `torvale://social?socialToken=right&state=${state}`,
  ])
    phone.listeners.appUrlOpen!({ url })
  expect(await token).toBe('right')
  await vi.waitFor(() => expect(phone.listeners).toEqual({}))

  // if the customer returns with the app's icon, Android closes the page and sends only `resume`
  for (const event of ['browserFinished', 'resume']) {
    // Real timers run here, so each round lasts the 1500 ms that a late token is given.
    const cancelled = await signIn()
    phone.listeners[event]!({})
    expect(await cancelled.token).toBeUndefined()
  }
})
