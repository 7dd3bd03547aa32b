import { createServer } from 'node:http'
import { isIPv4 } from 'node:net'
import { build } from 'vite'
import { checkEnvironment } from '../sandbox/checkEnvironment'
import { environment } from '../sandbox/environment'
import { serveShop, thisMachine } from './server'

const port = Number(process.env.PORT || 4173)
const { HOST = '' } = process.env
// some shells set HOST to the machine's name, which must not open the shop to others
const host = isIPv4(HOST) ? HOST : thisMachine

checkEnvironment()
if (HOST && host !== HOST)
  console.log(`\n  HOST is "${HOST}", not an address such as 0.0.0.0. Only this machine can open the shop.`)
await checkPort()
await build({ logLevel: 'warn' })
const { address } = await serveShop(port, undefined, host)

console.log(`\n  Torvale is open at ${address} (best viewed at the size of a phone)`)
if (environment.URL_CLIENT?.endsWith('.sandbox')) console.log('  Sign in with ana@torvale.sandbox, password Oficina#2026')
console.log()

/** Ends the command if the port can't be opened. This runs before the build, so that the developer doesn't wait in vain. */
async function checkPort() {
  const server = createServer()
  try {
    await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, host, resolve))
    server.close()
  } catch (error) {
    const isTaken = (error as NodeJS.ErrnoException).code === 'EADDRINUSE'
    const problem = isTaken ? 'is already in use. Choose another port with PORT' : "can't be opened. Correct PORT or HOST"
    console.error(`\n  ${host}:${port} ${problem}.\n`)
    process.exit(1)
  }
}
