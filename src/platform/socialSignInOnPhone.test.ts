/*
 * Runs a sign-in in the installed app against a minimal fake phone, which remembers the opened
 * page and a link listener.
 */
import { expect, test, vi } from 'vitest'
import { requestSocialToken } from './socialSignIn'

type Listener = (event: { url: string }) => void
const phone = vi.hoisted(() => ({ openLink: undefined as Listener | undefined, openedPage: '' }))

vi.mock('./shell', () => ({ isNativeApp: true }))
vi.mock('@capacitor/app', () => ({
  App: {
    // Ignores the event name, so the latest listener added through `App` is the one that gets the
    // links.
    addListener: async (_: string, listener: Listener) => {
      phone.openLink = listener
      return { remove: async () => undefined }
    },
  },
}))
vi.mock('@capacitor/browser', () => ({
  Browser: {
    addListener: async () => ({ remove: async () => undefined }),
    open: async ({ url }: { url: string }) => {
      phone.openedPage = url
    },
    close: async () => undefined,
  },
}))

test('only the link with the state of this sign-in brings a token: any page can open the others', async () => {
  const signIn = requestSocialToken('Google')
  // The link listener is added before the page opens, so `openLink` is set once this wait ends.
  await vi.waitFor(() => expect(phone.openedPage).not.toBe(''))
  const state = new URL(phone.openedPage).searchParams.get('state')
  // No state, a wrong state, then the right one.
  for (const query of ['socialToken=forged', 'socialToken=forged&state=x', `socialToken=own&state=${state}`])
    phone.openLink!({ url: `torvale://social?${query}` })
  expect(await signIn).toBe('own')
})
