import { isNativeApp } from './shell'

/**
 * Sends a request to a service. A web page can neither call other hosts nor read a redirect that it doesn't follow. Therefore the
 * phone's HTTP client sends the request in the installed app, and the app's own server does so for a browser.
 */
export async function sendRequest(address: string, init: RequestInit): Promise<Response> {
  if (isNativeApp) {
    const { sendNatively } = await import('./phoneClient')
    return sendNatively(address, init)
  }
  const headers = new Headers(init.headers)
  // With `fetch`, a page can't see where a redirect leads. So the app's server doesn't follow it, but describes it in its answer.
  if (init.redirect === 'manual') headers.set('x-redirect', 'manual')
  const response = await fetch(toProxyPath(address), { ...init, headers, redirect: 'follow' })
  return restoreRedirectStatus(response)
}

/** The app's own server passes requests on: "https://a.example/boleto?id=7" becomes "/services/https/a.example/boleto?id=7". */
export function toProxyPath(address: string) {
  const { protocol, host, pathname, search } = new URL(address)
  return `/services/${protocol.replace(':', '')}/${host}${pathname}${search}`
}

/**
 * Returns true if the address belongs to a stand-in: an imitation of a service, for tests and development. The app's own server
 * answers the requests for these addresses.
 */
export const isStandInAddress = (address: string) => new URL(address).host.endsWith('.sandbox')

function restoreRedirectStatus(response: Response) {
  // `fetch` hides redirects from the app. So the app's own server sends them with status 200, and their real status in a header.
  const redirectStatus = response.headers.get('x-status')
  if (!redirectStatus) return response
  return new Response(response.body, { status: Number(redirectStatus), headers: response.headers })
}

/**
 * Returns the address for a WebSocket. Unlike other requests, a WebSocket connects even a web page directly to the service. For
 * this, the content policy in `vite.config.ts` must list the service's host.
 */
export function resolveSocketAddress(address: string) {
  if (!isStandInAddress(address)) return address
  // a stand-in imitates the service in tests and development, and runs on the app's own server
  const ownSocketServer = location.origin.replace(/^http/, 'ws')
  return ownSocketServer + toProxyPath(address)
}
