import { request } from 'node:http'
import type { Duplex } from 'node:stream'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { serveShop } from '../scripts/server'

/** A real service, as far as the server knows. It sends back each body that it gets. */
const service = await vi.hoisted(async () => {
  const { createServer } = await import('node:http')
  const server = createServer((request, response) => request.pipe(response))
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

/** Returns the status and the text of the answer. A POST sends its body in chunks, because it gives no length. */
async function ask(method: string, path: string, host = 'localhost') {
  const sent = request(shop.address + path, { method, headers: { host } })
  if (method === 'POST') sent.write('a chunk')
  sent.end()
  const answer = await new Promise<import('node:http').IncomingMessage>((resolve, reject) =>
    sent.on('response', resolve).on('error', reject),
  )
  return [answer.statusCode, await text(answer)]
}

test('the page contains keys, so other sites can’t read it by giving this machine another name', async () => {
  expect(await ask('POST', '/')).toEqual([200, expect.anything()])
  expect(await ask('POST', '/', 'shop.example')).toEqual([403, 'Ask for localhost'])
})

test.each([
  ['a body in chunks', 'POST', `http/${service.host}`, 200, 'a chunk'],
  ['a method that no service supports', 'TRACE', `http/${service.host}`, 405, 'No service is asked that'],
  ['another protocol than in the file', 'POST', `https/${service.host}`, 403, 'Not an address of the environment file'],
  ['a service that is down', 'POST', 'http/127.0.0.1:2', 502, 'No answer'],
  ['a page to which the app only links', 'GET', 'http/127.0.0.1:3', 403, 'Not an address of the environment file'],
  ['a service that isn’t in the file', 'POST', 'http/127.0.0.1:8', 403, 'Not an address of the environment file'],
])('the server forwards requests only to services in the environment file: %s', async (_, method, service, ...answer) => {
  expect(await ask(method, `/services/${service}/registro`)).toEqual(answer)
})

test('scripts in a page of a real service can’t use the app’s data if a link opens that page', async () => {
  const { headers } = await fetch(`${shop.address}/services/http/${service.host}/pagina`)
  expect(headers.get('content-security-policy')).toBe('sandbox allow-scripts')
})

test('an invalid WebSocket frame closes its connection, but doesn’t end the server', async () => {
  const client = new WebSocket(`${shop.address.replace('http', 'ws')}/services/wss/payment-status.sandbox/socket`)
  const connection = await new Promise<Duplex>(resolve => client.on('upgrade', ({ socket }) => resolve(socket)))
  // frames from a client must be masked, and this one isn't
  connection.write(Buffer.from([0x81, 0x01, 0x41]))
  await new Promise(resolve => client.on('close', resolve))
  expect(await ask('GET', '/ping')).toEqual([204, ''])
})
