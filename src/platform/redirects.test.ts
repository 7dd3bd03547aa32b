/*
 * Follows chains of redirects through a table of made-up answers, and records which headers and
 * which body each request carries. `sendOrder` starts every chain with the same POST and tokens,
 * so the tests differ only in the path.
 */
import { expect, test } from 'vitest'
import { fetchWithSafeRedirects, findServiceOrigins } from './redirects'

const answersByAddress: Record<string, [status: number, location?: string]> = {
  'https://shop.example/moved': [307, '/here'],
  'https://shop.example/here': [200],
  'https://shop.example/away': [307, 'https://other.example/there'],
  'https://other.example/there': [302, 'https://shop.example/here'],
  'https://shop.example/round': [302, '/round'],
  'https://shop.example/old': [301, 'https://new.example/old'],
  'https://new.example/old': [200],
}

/**
 * Only `new.example` becomes a service origin, through the prefix `URL_`. The name
 * `STORE_APP_LINK` doesn't count as a service, so `other.example` stays foreign.
 */
const serviceOrigins = findServiceOrigins({ URL_CHECKOUT: 'https://new.example/v1', STORE_APP_LINK: 'https://other.example/app' })

/** Sends an order with all kinds of tokens. Returns what each request contained, and the status of the last answer. */
async function sendOrder(path: string) {
  const requests: { headerNames: string[]; body: unknown }[] = []
  const headers = new Headers({
    authorization: 'Bearer 1',
    'x-access-token': '2',
    'access-code': '3',
    accept: 'application/json',
  })
  const send = async (address: unknown, init: RequestInit = {}) => {
    requests.push({ headerNames: [...(init.headers as Headers).keys()].sort(), body: init.body })
    const [status, location] = answersByAddress[String(address)]!
    return new Response(null, { status, headers: location ? { location } : {} })
  }
  const order = { method: 'POST', headers, body: 'order' }
  const options = { serviceOrigins, send: send as typeof fetch }
  const answer = await fetchWithSafeRedirects(`https://shop.example${path}`, order, options)
  return { requests, status: answer.status }
}

/**
 * In alphabetical order, as `send` sorts the names that it records.
 */
const allHeaders = ['accept', 'access-code', 'authorization', 'x-access-token']

test('a redirect takes the tokens along on the same host, but never to or through a foreign one', async () => {
  expect((await sendOrder('/moved')).requests.map(({ headerNames }) => headerNames)).toEqual([allHeaders, allHeaders])
  const { requests, status } = await sendOrder('/away')
  // The third request is back on `shop.example`, but the tokens were dropped at the second and
  // don't return. The body survives the 307, and the 302 then turns the POST into a GET without
  // one.
  expect(requests.map(({ headerNames }) => headerNames)).toEqual([allHeaders, ['accept'], ['accept']])
  expect(requests.map(({ body }) => body)).toEqual(['order', 'order', undefined])
  expect(status).toBe(200)
})

test('a service that has moved to another host of the store gets the tokens and the body', async () => {
  // The status is 301, where a browser would change the POST to a GET and lose the order.
  const { requests } = await sendOrder('/old')
  expect(requests).toEqual([
    { headerNames: allHeaders, body: 'order' },
    { headerNames: allHeaders, body: 'order' },
  ])
})

test('endless redirects stop, and the last one is the answer', async () => {
  // `/round` leads to itself: after the first request and five redirects, the sixth answer is
  // returned as it is.
  expect((await sendOrder('/round')).status).toBe(302)
})
