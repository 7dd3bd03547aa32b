import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { build } from 'vite'
import { executablePath } from '../journeys/shop'
import { serveShop } from './server'

/** Builds the current code into a temporary folder, serves it and starts a browser. `close` ends and removes all of it. */
export async function openFreshShop() {
  const dist = await mkdtemp(join(tmpdir(), 'shop-'))
  await build({ build: { outDir: dist, emptyOutDir: true }, logLevel: 'error' })
  const shop = await serveShop(0, `${dist}/`)
  const browser = await chromium.launch({ executablePath })
  return {
    address: shop.address,
    browser,
    async close() {
      await browser.close()
      shop.close()
      await rm(dist, { recursive: true })
    },
  }
}
