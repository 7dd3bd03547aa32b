import { isNativeApp } from './shell'

/**
 * A page may not call foreign services, nor read where a redirect leads: the phone does it, or in a browser
 * the page's own server, which also answers from the stand-in services.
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
  const status = response.headers.get('x-status')
  return status ? new Response(response.body, { status: Number(status), headers: response.headers }) : response
}

/** The address at which a page reaches a service's socket. */
export function socketAddress(address: string) {
  const { protocol, host, pathname } = new URL(address)
  if (!host.endsWith('.sandbox')) return address
  return `${location.origin.replace(/^http/, 'ws')}/services/${protocol.slice(0, -1)}/${host}${pathname}`
}
