import type { PluginListenerHandle } from '@capacitor/core'
import { Environment, isAndroid } from '#/core/settings'
import { isStandInAddress, toProxyPath } from './httpClient'
import { randomId } from './randomId'
import { isNativeApp } from './shell'

/** Milliseconds to wait for the token after the provider's window has closed, because it may arrive late. */
const maxTokenDelay = 1500

export type SocialProvider = 'Google' | 'Facebook' | 'Apple'

/**
 * Lets the customer sign in with a provider. Returns the provider's token, which only the store's service can verify, or
 * undefined if they cancel. Call it directly in the click handler, otherwise browsers block the provider's window.
 */
export function requestSocialToken(provider: SocialProvider) {
  const address = `${Environment.urlSocialSignIn}/${provider}`
  return isNativeApp ? signInWithPhoneBrowser(address) : signInWithWindow(address)
}

function signInWithWindow(address: string) {
  // in tests, a stand-in imitates the sign-in provider, and its page is on the app's own server
  const providerPage = new URL(isStandInAddress(address) ? toProxyPath(address) : address, location.href)
  const providerWindow = open(providerPage, '_blank', 'width=420,height=640')

  return new Promise<string | undefined>(resolve => {
    const stopListeningAndResolve = (token?: string) => {
      clearInterval(closedCheck)
      removeEventListener('message', receiveToken)
      resolve(token)
    }
    const receiveToken = ({ source, origin, data }: MessageEvent) => {
      const isFromProvider = source === providerWindow && origin === providerPage.origin
      if (isFromProvider && typeof data?.socialToken === 'string') stopListeningAndResolve(data.socialToken)
    }
    const finishIfWindowClosed = () => {
      // `providerWindow` is null if the browser has blocked the window
      const isOpen = providerWindow && !providerWindow.closed
      if (isOpen) return
      clearInterval(closedCheck)
      // the provider's window is closed, but the token that it has sent may still be on its way
      setTimeout(stopListeningAndResolve, maxTokenDelay)
    }
    const closedCheck = setInterval(finishIfWindowClosed, 500)
    addEventListener('message', receiveToken)
  })
}

/**
 * Opens the provider's page in the phone's browser. The page returns to the app with a link such as
 * "torvale://social?socialToken=…&state=…". Any other page can open such a link too, so the app accepts only a link with the
 * random `state` that it has given to the provider's page.
 */
async function signInWithPhoneBrowser(address: string) {
  const [{ App }, { Browser }] = await Promise.all([import('@capacitor/app'), import('@capacitor/browser')])
  const page = new URL(address)
  const state = randomId()
  page.searchParams.set('state', state)

  const listeners: Promise<PluginListenerHandle>[] = []
  try {
    return await new Promise<string | undefined>((resolve, reject) => {
      const finishIfTokenFound = ({ url }: { url: string }) => {
        const token = readTokenIfStateMatches(url, state)
        if (token) resolve(token)
      }
      const finishWithoutToken = () => resolve(undefined)
      const finishAfterTokenDelay = () => void setTimeout(finishWithoutToken, maxTokenDelay)
      listeners.push(
        App.addListener('appUrlOpen', finishIfTokenFound),
        Browser.addListener('browserFinished', finishAfterTokenDelay),
      )
      // If the customer comes back with the app's icon, Android closes the provider's page without `browserFinished`. An iPhone
      // sends `resume` while that page is still open.
      if (isAndroid) listeners.push(App.addListener('resume', finishAfterTokenDelay))
      Browser.open({ url: page.href }).catch(reject)
    })
  } finally {
    for (const listener of listeners) void listener.then(({ remove }) => remove())
    // on Android, the browser has already closed itself when it followed the link back to the app
    if (!isAndroid) void Browser.close().catch(() => undefined)
  }
}

/** Returns the token from a link that has opened the app, or undefined if the link doesn't belong to this sign-in. */
function readTokenIfStateMatches(link: string, sentState: string) {
  const { searchParams } = new URL(link)
  const isLinkToApp = link.startsWith('torvale:')
  const isFromThisSignIn = searchParams.get('state') === sentState
  return isLinkToApp && isFromThisSignIn ? searchParams.get('socialToken') : undefined
}
