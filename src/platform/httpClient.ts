import { isNativeApp } from './shell'

/**
 * Sends a request to a service. A web page can neither call other hosts nor read a redirect that it doesn't follow. Therefore the
 * phone's HTTP client sends the request in the installed app, and the app's own server does so for a browser.
 */
export function sendRequest(address: string, init: RequestInit) {
  return isNativeApp ? sendThroughPhone(address, init) : sendThroughOwnServer(address, init)
}

async function sendThroughPhone(address: string, init: RequestInit) {
  const { sendNatively } = await import('./phoneClient')
  return sendNatively(address, init)
}

async function sendThroughOwnServer(address: string, init: RequestInit) {
  const headers = new Headers(init.headers)
  // `manual` means that the caller wants to read a redirect, not follow it. In a page, `fetch` can't do that. So this header asks
  // the app's own server to send the redirect with status 200, and its real status in the header `x-status`.
  if (init.redirect === 'manual') headers.set('x-redirect', 'manual')
  const response = await fetch(toProxyPath(address), { ...init, headers, redirect: 'follow' })
  const redirectStatus = response.headers.get('x-status')
  if (!redirectStatus) return response
  return new Response(response.body, { status: Number(redirectStatus), headers: response.headers })
}

/** Returns the path for a request through the app's own server: "/services/https/a.example/x" for "https://a.example/x". */
export function toProxyPath(address: string) {
  const { protocol, host, pathname, search } = new URL(address)
  return `/services/${protocol.replace(':', '')}/${host}${pathname}${search}`
}

/**
 * Returns true if the address belongs to a stand-in: an imitation of a service, for tests and development. The app's own server
 * answers the requests for these addresses.
 */
export const isStandInAddress = (address: string) => new URL(address).host.endsWith('.sandbox')

/**
 * Returns the address for a WebSocket. In a browser, `sendRequest` goes through the app's own server, but a WebSocket connects
 * directly to the service. So the content policy in `vite.config.ts` must list the service's host.
 */
export function resolveSocketAddress(address: string) {
  if (!isStandInAddress(address)) return address
  // a stand-in imitates the service in tests and development, and runs on the app's own server
  const ownSocketServer = location.origin.replace(/^http/, 'ws')
  return ownSocketServer + toProxyPath(address)
}
