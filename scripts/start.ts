import { createServer } from 'node:http'
import { isIPv4 } from 'node:net'
import { build } from 'vite'
import { checkEnvironment } from '../sandbox/checkEnvironment'
import { environment } from '../sandbox/environment'
import { serveShop, thisMachine } from './server'

const port = Number(process.env.PORT || 4173)
const { HOST = '' } = process.env
// some shells set it by themselves, to a name
const host = isIPv4(HOST) ? HOST : thisMachine

checkEnvironment()
if (HOST && host !== HOST) console.log(`\n  HOST is "${HOST}", not an address such as 0.0.0.0: only this machine gets in.`)
await checkPlace()
await build({ logLevel: 'warn' })
const { address } = await serveShop(port, undefined, host)

console.log(`\n  Torvale is open at ${address} (best at phone size)`)
if (environment.URL_CLIENT?.endsWith('.sandbox')) console.log('  Sign in with ana@torvale.sandbox, password Oficina#2026')
console.log()

/** The build takes its time: whoever can't open the shop afterwards hears of it before. */
async function checkPlace() {
  const server = createServer()
  try {
    await new Promise<void>((resolve, reject) => server.once('error', reject).listen(port, host, resolve))
    server.close()
  } catch (error) {
    const isTaken = (error as NodeJS.ErrnoException).code === 'EADDRINUSE'
    const advice = isTaken ? 'is taken: name another port in PORT' : "can't be opened: put PORT or HOST right"
    console.error(`\n  ${host}:${port} ${advice}.\n`)
    process.exit(1)
  }
}
