/** Only these headers are sent to a host that doesn't belong to the store. */
const harmlessHeaders = ['accept', 'accept-language', 'content-type', 'user-agent']
/**
 * After these statuses, the new address gets the same method and body. Browsers change a POST to a GET after a 301, but here a
 * service that has moved answers so.
 */
const repeatingRedirects = [301, 307, 308]

type Send = (address: string, init: RequestInit) => Promise<Response>
type Init = RequestInit & { headers: Headers }

/** Returns the origins of all services in an environment file. Pages that the app only links to are left out. */
export const findServiceOrigins = (settings: Record<string, string | undefined>) =>
  new Set(
    Object.entries(settings).flatMap(([name, value = '']) =>
      /^URL_|_BASE$|^CHAT_WEBHOOK$/.test(name) && URL.canParse(value) ? new URL(value).origin : [],
    ),
  )

/**
 * Sends a request to a real service and follows its redirects. Tokens and keys are sent to another host only if that is one of
 * the `serviceOrigins`. After a redirect to any other host, they aren't sent again. After `maxRedirects` redirects, the next
 * one is returned as the answer.
 */
export async function fetchWithRedirects(
  address: string,
  init: Init,
  serviceOrigins: Set<string>,
  maxRedirects = 5,
  send: Send = fetch,
) {
  for (let redirects = 0; ; redirects++) {
    const answer = await send(address, { ...init, redirect: 'manual' })
    const location = answer.headers.get('location')
    const isRedirect = answer.status >= 300 && answer.status <= 399 && location
    if (!isRedirect || redirects === maxRedirects) return answer

    const next = new URL(location, address)
    const mayGetTokens = next.origin === new URL(address).origin || serviceOrigins.has(next.origin)
    if (!mayGetTokens) init = { ...init, headers: keepHarmlessHeaders(init.headers) }
    const isRepeated = repeatingRedirects.includes(answer.status) || init.method === 'HEAD'
    if (!isRepeated) init = { ...init, method: 'GET', body: undefined }
    address = next.href
  }
}

const keepHarmlessHeaders = (headers: Headers) => new Headers([...headers].filter(([name]) => harmlessHeaders.includes(name)))
