import { isNativeApp } from './shell'

/**
 * Sends a request to a service. A page can neither call other hosts nor read a redirect that it doesn't follow. Therefore the
 * phone's HTTP client sends the request in the installed app, and the app's own server does so for a browser.
 */
export async function sendRequest(address: string, init: RequestInit): Promise<Response> {
  if (isNativeApp) return (await import('./phoneClient')).sendNatively(address, init)
  const { protocol, host, pathname, search } = new URL(address)
  const headers = new Headers(init.headers)
  if (init.redirect === 'manual') headers.set('x-redirect', 'manual')
  const response = await fetch(`/services/${protocol.slice(0, -1)}/${host}${pathname}${search}`, {
    ...init,
    headers,
    redirect: 'follow',
  })
  // the app's server returns a redirect as an ordinary answer, with the real status in this header
  const redirectStatus = response.headers.get('x-status')
  if (!redirectStatus) return response
  return new Response(response.body, { status: Number(redirectStatus), headers: response.headers })
}

/** Returns the address for a WebSocket to a service. The stand-in services are at the app's own server. */
export function getSocketAddress(address: string) {
  const { protocol, host, pathname } = new URL(address)
  const isStandIn = host.endsWith('.sandbox')
  if (!isStandIn) return address
  return `${location.origin.replace(/^http/, 'ws')}/services/${protocol.slice(0, -1)}/${host}${pathname}`
}
