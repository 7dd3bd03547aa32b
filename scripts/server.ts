import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { extname, join, relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import { getRequestListener } from '@hono/node-server'
import { ownServer } from '../sandbox/ownServer'
import { acceptPaymentStatus } from '../sandbox/paymentStatus'

const defaultFolder = fileURLToPath(new URL('../dist/', import.meta.url))
const contentTypes: Record<string, string> = {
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
 * Serves the built app together with the stand-in services. Port 0 takes any free port. The page contains all keys, so only
 * this machine gets it, unless `host` lets others in.
 */
export async function serveShop(port = 0, folder = defaultFolder, host = thisMachine) {
  const files = new Map<string, ReturnType<typeof readFile>>(
    readdirSync(folder, { recursive: true, withFileTypes: true })
      .filter(entry => entry.isFile())
      .map(entry => join(entry.parentPath, entry.name))
      .map(file => [`/${relative(folder, file).replaceAll('\\', '/')}`, readFile(file)]),
  )
  const page = files.get('/index.html')!

  const server = createServer(
    getRequestListener(async request => {
      const { pathname, hostname } = new URL(request.url)
      // A foreign site could give this machine another name, and then read the page in the developer's browser.
      const isForeignName = host === thisMachine && !ownNames.includes(hostname)
      if (isForeignName) return new Response('Ask for localhost', { status: 403 })
      const isForOwnServer = /^\/(services|pictures|sandbox|ping)(\/|$)/.test(pathname)
      if (isForOwnServer) return ownServer.fetch(request)
      const { body, headers } = files.get(pathname) ?? page
      return new Response(body, { headers })
    }),
  )
  server.on('upgrade', acceptPaymentStatus)
  await new Promise<void>(resolve => server.listen(port, host, resolve))
  const hostname = [thisMachine, '0.0.0.0'].includes(host) ? 'localhost' : host
  const address = `http://${hostname}:${(server.address() as AddressInfo).port}`
  return {
    address,
    close() {
      server.closeAllConnections()
      server.close()
    },
  }
}

/** Reads a file into memory, compressed if that makes it smaller. */
function readFile(file: string) {
  const content = readFileSync(file)
  const isCompressible = /\.(html|js|css|svg|wasm)$/.test(file)
  return {
    body: isCompressible ? gzipSync(content) : content,
    headers: {
      'Content-Type': contentTypes[extname(file)] ?? 'application/octet-stream',
      ...(isCompressible ? { 'Content-Encoding': 'gzip' } : {}),
      // All other files get a new name when their content changes, so browsers can keep them.
      'Cache-Control': file.endsWith('index.html') ? 'no-cache' : 'max-age=31536000, immutable',
    },
  }
}
