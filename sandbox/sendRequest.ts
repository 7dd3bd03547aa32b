import { environment } from './environment'
import { sandbox } from './index'

/** Lets a test call a stand-in with the store's token: `sendRequest('GET', 'checkout.sandbox/pedido/7')`. */
export function sendRequest(method: string, address: string, body?: object) {
  const headers = { authorization: `Bearer ${environment.BEARER_TOKEN}` }
  return sandbox.fetch(new Request(`https://${address}`, { method, headers, body: body && JSON.stringify(body) }))
}

/** Sends a request and returns the `results` of the response. */
export const fetchResults = async (...request: Parameters<typeof sendRequest>) =>
  (await (await sendRequest(...request)).json()).results
