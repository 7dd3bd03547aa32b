import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { extname, join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import { getRequestListener } from '@hono/node-server'
import { ownServer } from '../sandbox/ownServer'
import { acceptPaymentStatus } from '../sandbox/paymentStatus'

const built = fileURLToPath(new URL('../dist/', import.meta.url))
const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.wasm': 'application/wasm',
  '.woff2': 'font/woff2',
}

export const thisMachine = '127.0.0.1'
const ownNames = ['localhost', thisMachine]

/**
 * Serves the built app with the stand-in services on one port; 0 takes a free one. The page holds all keys: until `host`
 * lets other machines in, nobody gets it who asks under a name that isn't this machine's own.
 */
export async function serveShop(port = 0, dist = built, host = thisMachine) {
  const files = new Map<string, ReturnType<typeof packed>>(
    readdirSync(dist, { recursive: true, withFileTypes: true })
      .filter(entry => entry.isFile())
      .map(entry => join(entry.parentPath, entry.name))
      .map(file => [`/${relative(dist, file).replaceAll('\\', '/')}`, packed(file)]),
  )
  const page = files.get('/index.html')!

  const server = createServer(
    getRequestListener(async request => {
      const { pathname, hostname } = new URL(request.url)
      if (host === thisMachine && !ownNames.includes(hostname)) return new Response('Ask for localhost', { status: 403 })
      const { body, headers } = files.get(pathname) ?? page
      const isAsked = /^\/(services|pictures|sandbox|ping)(\/|$)/.test(pathname)
      return isAsked ? ownServer.fetch(request) : new Response(body, { headers })
    }),
  )
  server.on('upgrade', acceptPaymentStatus)
  await new Promise<void>(resolve => server.listen(port, host, resolve))
  const name = [thisMachine, '0.0.0.0'].includes(host) ? 'localhost' : host
  const address = `http://${name}:${(server.address() as AddressInfo).port}`
  return {
    address,
    close() {
      server.closeAllConnections()
      server.close()
    },
  }
}

function packed(file: string) {
  const content = readFileSync(file)
  const isText = /\.(html|js|css|svg|wasm)$/.test(file)
  return {
    body: isText ? gzipSync(content) : content,
    headers: {
      'Content-Type': types[extname(file)] ?? 'application/octet-stream',
      ...(isText ? { 'Content-Encoding': 'gzip' } : {}),
      // only the page itself keeps its name from build to build
      'Cache-Control': file.endsWith('index.html') ? 'no-cache' : 'max-age=31536000, immutable',
    },
  }
}
