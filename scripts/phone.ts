import { writeFileSync } from 'node:fs'
import { build } from 'vite'
import { checkEnvironment } from '../sandbox/checkEnvironment'
import { environment } from '../sandbox/environment'

checkEnvironment({ isForPhone: !process.env.STAND_INS })
await build({ logLevel: 'warn' })

// links of the store's site open the app: Android's project wants to know which, and reads no environment file
const { hostname: host } = new URL(environment.STORE_WEB_ADDRESS!)
writeFileSync(new URL('../android/store.json', import.meta.url), JSON.stringify({ host }))
