import { expect, test, vi } from 'vitest'
import { snackbarMessage } from '#/core/OurSnackbar'
import { Environment } from '#/core/settings'
import { launchUrl } from './launchUrl'
import { socialSignIn } from './socialSignIn'

vi.mock('./shell', () => ({ isNativeApp: true }))

const phone = vi.hoisted(() => {
  const listeners: Record<string, (event: object) => void> = {}
  return {
    listeners,
    inBrowser: vi.fn(async (_: { url: string }) => {}),
    outside: vi.fn(async (_: { url: string }) => ({ completed: true })),
    addListener: async (event: string, listener: (event: object) => void) => {
      listeners[event] = listener
      return { remove: async () => void delete listeners[event] }
    },
  }
})
vi.mock('@capacitor/app', () => ({ App: phone }))
vi.mock('@capacitor/browser', () => ({ Browser: { ...phone, open: phone.inBrowser, close: async () => {} } }))
vi.mock('@capacitor/app-launcher', () => ({ AppLauncher: { openUrl: phone.outside } }))

test("the phone opens every address, but the store's own site, which it would give back to the app, in a browser", async () => {
  launchUrl('tel:08001234567')
  await vi.waitFor(() => expect(phone.outside).toHaveBeenCalledWith({ url: 'tel:08001234567' }))
  const page = `${Environment.storeWebAddress}/torvale-premiada`
  launchUrl(page)
  await vi.waitFor(() => expect(phone.inBrowser).toHaveBeenCalledWith({ url: page }))

  phone.outside.mockResolvedValueOnce({ completed: false })
  launchUrl('mailto:sac@torvale.example')
  await vi.waitFor(() => expect(snackbarMessage.value?.isError).toBe(true))
})

test("a sign-in takes its own link only, and ends with the browser's", async () => {
  phone.inBrowser.mockClear()
  const signIn = async () => {
    const token = socialSignIn('Google')
    await vi.waitFor(() => expect(phone.inBrowser).toHaveBeenCalled())
    const state = new URL(phone.inBrowser.mock.lastCall![0].url).searchParams.get('state')
    phone.inBrowser.mockClear()
    return { token, state }
  }
  const { token, state } = await signIn()
  for (const url of [
    'torvale://social?socialToken=forged&state=1',
    `https://www.torvale.sandbox/?socialToken=forged&state=${state}`,
    `torvale://social?socialToken=right&state=${state}`,
  ])
    phone.listeners.appUrlOpen!({ url })
  expect(await token).toBe('right')
  await vi.waitFor(() => expect(phone.listeners).toEqual({}))

  const given = await signIn()
  phone.listeners.browserFinished!({})
  expect(await given.token).toBeUndefined()
})
