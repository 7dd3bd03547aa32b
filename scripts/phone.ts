import { writeFileSync } from 'node:fs'
import { build } from 'vite'
import shell from '../capacitor.config.json' with { type: 'json' }
import { checkEnvironment } from '../sandbox/checkEnvironment'
import { environment } from '../sandbox/environment'

const isForDesk = !!process.env.STAND_INS
checkEnvironment({ isForPhone: !isForDesk })
if (!isForDesk && shell.server && 'url' in shell.server) {
  console.error(`\n  The app would look for its shop at ${shell.server.url}: take "url" out of capacitor.config.json again.\n`)
  process.exit(1)
}
await build({ logLevel: 'warn' })

// links of the store's site open the app: Android's project wants to know which, and reads no environment file
const { hostname: host } = new URL(environment.STORE_WEB_ADDRESS!)
writeFileSync(new URL('../android/store.json', import.meta.url), JSON.stringify({ host }))
