import { writeFileSync } from 'node:fs'
import { build } from 'vite'
import capacitorConfig from '../capacitor.config.json' with { type: 'json' }
import { checkEnvironment } from '../sandbox/checkEnvironment'
import { environment } from '../sandbox/environment'

// Builds the app for the phone projects in android/ and ios/. README.md explains both kinds of builds.

/** With STAND_INS=1, the app uses the stand-ins on the developer's computer. It then needs that computer's address. */
const usesStandIns = !!process.env.STAND_INS
checkEnvironment({ isForPhone: !usesStandIns })
if (!usesStandIns && capacitorConfig.server && 'url' in capacitorConfig.server) {
  console.error(`\n  The app would load its pages from ${capacitorConfig.server.url}. Remove "url" from capacitor.config.json.\n`)
  process.exit(1)
}
await build({ logLevel: 'warn' })

// Links to the store's site open the app. The Android project needs the host of that site, but can't read the environment file.
const { hostname: host } = new URL(environment.STORE_WEB_ADDRESS!)
writeFileSync(new URL('../android/store.json', import.meta.url), JSON.stringify({ host }))
