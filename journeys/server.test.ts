import { request } from 'node:http'
import type { Duplex } from 'node:stream'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { serveShop } from '../scripts/server'

/** A service of the store's own, which gives back what it is sent. */
const service = await vi.hoisted(async () => {
  const { createServer } = await import('node:http')
  const server = createServer((asked, answer) => asked.pipe(answer))
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  return { server, host: `127.0.0.1:${(server.address() as { port: number }).port}` }
})

vi.mock('#sandbox/environment', async original => {
  const { environment, ...rest } = await original<typeof import('#sandbox/environment')>()
  return {
    ...rest,
    environment: {
      ...environment,
      URL_PIX: `http://${service.host}`,
      URL_POINTS: 'http://127.0.0.1:2',
      STORE_APP_LINK: 'http://127.0.0.1:3',
    },
  }
})

let shop: Awaited<ReturnType<typeof serveShop>>
beforeAll(async () => {
  shop = await serveShop()
})
afterAll(() => {
  shop.close()
  service.server.close()
})

/** Without a length the body goes in pieces. */
async function ask(method: string, path: string, host = 'localhost') {
  const asked = request(shop.address + path, { method, headers: { host } })
  if (method === 'POST') asked.write('a piece')
  asked.end()
  const answer = await new Promise<import('node:http').IncomingMessage>((resolve, reject) =>
    asked.on('response', resolve).on('error', reject),
  )
  return [answer.statusCode, await text(answer)]
}

test('the page with its keys is for this machine only, under whatever name another site leads here', async () => {
  expect(await ask('POST', '/')).toEqual([200, expect.anything()])
  expect(await ask('POST', '/', 'shop.example')).toEqual([403, 'Ask for localhost'])
})

test.each([
  ['a body in pieces', 'POST', `http/${service.host}`, 200, 'a piece'],
  ['a method that no service knows', 'TRACE', `http/${service.host}`, 405, 'No service is asked that'],
  ['another protocol than the file names', 'POST', `https/${service.host}`, 403, 'Not an address of the environment file'],
  ['a service that is down', 'POST', 'http/127.0.0.1:2', 502, 'No answer'],
  ['a page that is only linked to', 'GET', 'http/127.0.0.1:3', 403, 'Not an address of the environment file'],
  ['a service that is not ours', 'POST', 'http/127.0.0.1:8', 403, 'Not an address of the environment file'],
])('the store’s own services are asked as the environment file says: %s', async (_, method, place, ...answer) => {
  expect(await ask(method, `/services/${place}/registro`)).toEqual(answer)
})

test('a page of theirs that a link opens by itself doesn’t run as the app', async () => {
  const { headers } = await fetch(`${shop.address}/services/http/${service.host}/pagina`)
  expect(headers.get('content-security-policy')).toBe('sandbox allow-scripts')
})

test('a frame that can’t be read ends its own line, and no server', async () => {
  const client = new WebSocket(`${shop.address.replace('http', 'ws')}/services/wss/payment-status.sandbox/socket`)
  const line = await new Promise<Duplex>(resolve => client.on('upgrade', ({ socket }) => resolve(socket)))
  // a frame from a client has to be masked
  line.write(Buffer.from([0x81, 0x01, 0x41]))
  await new Promise(resolve => client.on('close', resolve))
  expect(await ask('GET', '/ping')).toEqual([204, ''])
})
