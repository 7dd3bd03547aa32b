const harmlessHeaders = ['accept', 'accept-language', 'content-type', 'user-agent']
/** These send the same again to another address. Browsers make a question of a 301, but a service that has moved gives one. */
const repeatingRedirects = [301, 307, 308]

type Send = (address: string, init: RequestInit) => Promise<Response>
type Init = RequestInit & { headers: Headers }

/** Where the services of an environment file are, but not the pages that the app only links to. */
export const findServiceOrigins = (settings: Record<string, string | undefined>) =>
  new Set(
    Object.entries(settings).flatMap(([name, value = '']) =>
      /^URL_|_BASE$|^CHAT_WEBHOOK$/.test(name) && URL.canParse(value) ? new URL(value).origin : [],
    ),
  )

/**
 * Asks a real service, and goes where it sends on. Another host gets none of the tokens and keys that were meant for it, unless
 * it is one of `ours`.
 */
export async function fetchWithRedirects(address: string, init: Init, ours: Set<string>, most = 5, ask: Send = fetch) {
  for (let redirects = 0; ; redirects++) {
    const answer = await ask(address, { ...init, redirect: 'manual' })
    const place = answer.headers.get('location')
    if (answer.status < 300 || answer.status > 399 || !place || redirects === most) return answer

    const next = new URL(place, address)
    if (next.origin !== new URL(address).origin && !ours.has(next.origin))
      init = { ...init, headers: new Headers([...init.headers].filter(([name]) => harmlessHeaders.includes(name))) }
    if (!repeatingRedirects.includes(answer.status) && init.method !== 'HEAD') init = { ...init, method: 'GET', body: undefined }
    address = next.href
  }
}
