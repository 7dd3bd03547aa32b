import { build } from 'vite'
import { serveShop } from './server'

await build({ logLevel: 'warn' })
const { address } = await serveShop(Number(process.env.PORT ?? 4173))

console.log(`
  Torvale is open at ${address} (best at phone size)
  Sign in with ana@torvale.sandbox, password Oficina#2026
`)
