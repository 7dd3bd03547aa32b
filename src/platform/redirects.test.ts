import { expect, test } from 'vitest'
import { fetchWithRedirects, findServiceOrigins } from './redirects'

const places: Record<string, [status: number, location?: string]> = {
  'https://shop.example/moved': [307, '/here'],
  'https://shop.example/here': [200],
  'https://shop.example/away': [307, 'https://other.example/there'],
  'https://other.example/there': [302, 'https://shop.example/here'],
  'https://shop.example/round': [302, '/round'],
  'https://shop.example/old': [301, 'https://new.example/old'],
  'https://new.example/old': [200],
}

const ours = findServiceOrigins({ URL_CHECKOUT: 'https://new.example/v1', STORE_APP_LINK: 'https://other.example/app' })

async function go(path: string) {
  const asked: { address: string; names: string[]; body: unknown }[] = []
  const headers = new Headers({
    authorization: 'Bearer 1',
    'x-access-token': '2',
    'access-code': '3',
    accept: 'application/json',
  })
  const ask = async (address: unknown, init: RequestInit = {}) => {
    asked.push({ address: String(address), names: [...(init.headers as Headers).keys()].sort(), body: init.body })
    const [status, location] = places[String(address)]!
    return new Response(null, { status, headers: location ? { location } : {} })
  }
  const answer = await fetchWithRedirects(
    `https://shop.example${path}`,
    { method: 'POST', headers, body: 'order' },
    ours,
    5,
    ask as typeof fetch,
  )
  return { asked, status: answer.status }
}

const all = ['accept', 'access-code', 'authorization', 'x-access-token']

test('tokens go along on the same host, and never to or through another one', async () => {
  expect((await go('/moved')).asked.map(({ names }) => names)).toEqual([all, all])
  const { asked, status } = await go('/away')
  expect(asked.map(({ names }) => names)).toEqual([all, ['accept'], ['accept']])
  expect(asked.map(({ body }) => body)).toEqual(['order', 'order', undefined])
  expect(status).toBe(200)
})

test('a service that has moved to another host of the store’s gets all that was sent', async () => {
  const { asked } = await go('/old')
  expect(asked.map(({ names, body }) => [names, body])).toEqual([
    [all, 'order'],
    [all, 'order'],
  ])
})

test('a circle of redirects ends', async () => {
  expect((await go('/round')).status).toBe(302)
})
