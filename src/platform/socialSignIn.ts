import { Environment } from '#/core/settings'

/** Milliseconds from the closing of the provider's window to the arrival of its message. */
const patience = 1500

export type SocialProvider = 'Google' | 'Facebook' | 'Apple'

/**
 * Lets the customer confirm at a provider who they are. Gives the provider's token, which only the store's service can
 * verify, or none when they think better of it. Call it straight from a tap: a browser opens no window otherwise.
 */
export function socialSignIn(provider: SocialProvider) {
  const page = new URL(pageAddress(`${Environment.urlSocialSignIn}/${provider}`), location.href)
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
      setTimeout(finish, patience)
    }, 500)
    addEventListener('message', receive)
  })
}

/** The stand-in provider's pages come from the app's own server. */
function pageAddress(address: string) {
  const { protocol, host, pathname } = new URL(address)
  return host.endsWith('.sandbox') ? `/services/${protocol.slice(0, -1)}/${host}${pathname}` : address
}
