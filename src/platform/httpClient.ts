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
  const response = await fetch(toOwnServerPath(address), { ...init, headers, redirect: 'follow' })
  return restoreRedirectStatus(response)
}

/** The app's own server passes requests on: "https://a.example/boleto?id=7" becomes "/services/https/a.example/boleto?id=7". */
export function toOwnServerPath(address: string) {
  const { protocol, host, pathname, search } = new URL(address)
  return `/services/${protocol.replace(':', '')}/${host}${pathname}${search}`
}

/** True for the address of a stand-in, which imitates a service in tests and development, and runs on the app's own server. */
export const isStandInAddress = (address: string) => new URL(address).host.endsWith('.sandbox')

/** Gives a redirect its real status again: the app's own server sends it with status 200, and the real one in a header. */
function restoreRedirectStatus(response: Response) {
  const redirectStatus = response.headers.get('x-status')
  if (!redirectStatus) return response
  return new Response(response.body, { status: Number(redirectStatus), headers: response.headers })
}

/**
 * Returns the address for a WebSocket to a service. Unlike other requests, a WebSocket may connect to any host, so it needs the
 * app's own server only if the service is a stand-in.
 */
export function getSocketAddress(address: string) {
  if (!isStandInAddress(address)) return address
  const ownSocketServer = location.origin.replace(/^http/, 'ws')
  return ownSocketServer + toOwnServerPath(address)
}
