/** After a redirect to a host that isn't one of the app's services, only these headers are sent. */
const harmlessHeaders = ['accept', 'accept-language', 'content-type', 'user-agent']

/**
 * After these statuses, the new address gets the same method and body. Browsers change a POST to a GET after a 301. But here, 301
 * means that a service has moved, and its new address needs the whole request.
 */
const statusesThatKeepMethod = [301, 307, 308]

type Send = (address: string, init: RequestInit) => Promise<Response>

interface RedirectOptions {
  serviceOrigins: Set<string>
  maxRedirects?: number
  send?: Send
}

/**
 * Returns the origins of all services in an environment file, including the pages for the social sign-in. Pages that the app only
 * links to are left out.
 */
export function findServiceOrigins(settings: Record<string, string | undefined>) {
  const origins = new Set<string>()
  for (const [name, address = ''] of Object.entries(settings)) {
    const isService = name.startsWith('URL_') || name.endsWith('_BASE') || name === 'CHAT_WEBHOOK'
    if (isService && URL.canParse(address)) origins.add(new URL(address).origin)
  }
  return origins
}

/**
 * Sends a request and follows its redirects. Another host gets the tokens and keys only if it is one of the `serviceOrigins`.
 * After a redirect to any other host, the rest of this chain of redirects doesn't get them either, even if it leads back to a
 * service.
 */
export async function fetchWithSafeRedirects(address: string, init: RequestInit, options: RedirectOptions): Promise<Response> {
  const { serviceOrigins, maxRedirects = 5, send = fetch } = options
  const answer = await send(address, { ...init, redirect: 'manual' })
  const location = answer.headers.get('location')
  const isRedirect = answer.status >= 300 && answer.status <= 399 && !!location
  if (!isRedirect || maxRedirects === 0) return answer // after too many redirects, the last one is the answer

  const target = new URL(location, address)
  const isTrusted = target.origin === new URL(address).origin || serviceOrigins.has(target.origin)
  // as in browsers, every host may get the body, but only a trusted one gets the tokens
  const headers = isTrusted ? init.headers : keepHarmlessHeaders(init.headers)
  const nextInit = { ...init, ...getMethodAndBodyAfterRedirect(answer.status, init), headers }
  return fetchWithSafeRedirects(target.href, nextInit, { ...options, maxRedirects: maxRedirects - 1 })
}

function getMethodAndBodyAfterRedirect(status: number, { method, body }: RequestInit) {
  const isMethodKept = statusesThatKeepMethod.includes(status) || method === 'HEAD'
  if (isMethodKept) return { method, body }
  // any other redirect leads to a page that shows the result: load that page, and don't send the data again
  return { method: 'GET', body: undefined }
}

const keepHarmlessHeaders = (headers: RequestInit['headers']) =>
  new Headers([...new Headers(headers)].filter(([name]) => harmlessHeaders.includes(name)))
