import type { PluginListenerHandle } from '@capacitor/core'
import { Environment, isAndroid } from '#/core/settings'
import { randomId } from './randomId'
import { isNativeApp } from './shell'

/** Milliseconds from the closing of the provider's window to the arrival of its message. */
const tokenDelay = 1500

export type SocialProvider = 'Google' | 'Facebook' | 'Apple'

/**
 * Lets the customer confirm at a provider who they are. Gives the provider's token, which only the store's service can
 * verify, or none when they think better of it. Call it straight from a tap: a browser opens no window otherwise.
 */
export function socialSignIn(provider: SocialProvider) {
  const address = `${Environment.urlSocialSignIn}/${provider}`
  return isNativeApp ? signInWithPhoneBrowser(address) : signInWithWindow(address)
}

function signInWithWindow(address: string) {
  const page = new URL(pageAddress(address), location.href)
  const consent = open(page, '_blank', 'width=420,height=640')

  return new Promise<string | undefined>(resolve => {
    const finish = (token?: string) => {
      clearInterval(watch)
      removeEventListener('message', receive)
      resolve(token)
    }
    const receive = ({ source, origin, data }: MessageEvent) => {
      if (source === consent && origin === page.origin && typeof data?.socialToken === 'string') finish(data.socialToken)
    }
    // a window that was closed, or never opened, sends nothing; but its message may arrive after it has closed
    const watch = setInterval(() => {
      if (consent?.closed === false) return
      clearInterval(watch)
      setTimeout(finish, tokenDelay)
    }, 500)
    addEventListener('message', receive)
  })
}

/** The stand-in provider's pages come from the app's own server. */
function pageAddress(address: string) {
  const { protocol, host, pathname } = new URL(address)
  return host.endsWith('.sandbox') ? `/services/${protocol.slice(0, -1)}/${host}${pathname}` : address
}

/**
 * On a phone the page opens in the phone's browser and comes back with a link: "torvale://social?socialToken=…&state=…".
 * Any page can open such a link, so it counts only while a sign-in is open here, and not with another one's `state`.
 */
async function signInWithPhoneBrowser(address: string) {
  const [{ App }, { Browser }] = await Promise.all([import('@capacitor/app'), import('@capacitor/browser')])
  const page = new URL(address)
  const state = randomId()
  page.searchParams.set('state', state)

  const listeners: Promise<PluginListenerHandle>[] = []
  try {
    return await new Promise<string | undefined>((resolve, reject) => {
      const receive = ({ url }: { url: string }) => {
        const answer = new URL(url).searchParams
        const token = url.startsWith('torvale:') && answer.get('socialToken')
        if (token && (answer.get('state') ?? state) === state) resolve(token)
      }
      // the link may arrive after the browser has closed
      const giveUp = () => void setTimeout(resolve, tokenDelay)
      listeners.push(App.addListener('appUrlOpen', receive), Browser.addListener('browserFinished', giveUp))
      Browser.open({ url: page.href }).catch(reject)
    })
  } finally {
    for (const listener of listeners) void listener.then(({ remove }) => remove())
    // Android has closed it when the link brought the app back
    if (!isAndroid) void Browser.close().catch(() => undefined)
  }
}
