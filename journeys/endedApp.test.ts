import { execSync } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, chromium } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { orders } from '#sandbox/checkout/orders'
import { createCustomer, getTopPage, goTo } from '../scripts/faults/walk'
import { serveShop } from '../scripts/server'
import { executablePath, phone } from './shop'

/** Kills the browser at once, as a phone ends an app: no process has time to save anything. */
async function killBrowser(context: BrowserContext, profile: string) {
  const lines = execSync('ps -A -ww -o pid=,ppid=,args=', { encoding: 'utf8' }).trim().split('\n')
  const processes = lines.map(line => {
    const [, pid, parent, command = ''] = /^\s*(\d+)\s+(\d+)\s+(.*)/.exec(line) ?? []
    return { pid: Number(pid), parent: Number(parent), command }
  })
  const browser = processes.find(({ command }) => command.includes(profile) && !command.includes('--type='))!
  // the loop also visits processes that are added while it runs, so it finds the children of children
  const browserProcesses = new Set([browser])
  for (const { pid } of browserProcesses)
    for (const candidate of processes) if (candidate.parent === pid) browserProcesses.add(candidate)
  // the process that writes the local storage is stopped before all others, so that it can't save anything more
  const isStorage = ({ command }: (typeof processes)[number]) => command.includes('storage.mojom.StorageService')
  const storageFirst = [...browserProcesses].sort((one, other) => Number(isStorage(other)) - Number(isStorage(one)))
  expect(isStorage(storageFirst[0]!)).toBe(true)
  const isClosed = context.waitForEvent('close')
  for (const signal of ['SIGSTOP', 'SIGKILL']) for (const { pid } of storageFirst) process.kill(pid, signal)
  await isClosed
}

/** Runs in the page. After a start, a busy phone may need seconds to open IndexedDB. */
function slowDownIndexedDb() {
  const { open } = IDBFactory.prototype
  IDBFactory.prototype.open = function (...options) {
    const opening = open.apply(this, options)
    opening.addEventListener('success', event => {
      event.stopImmediatePropagation()
      setTimeout(() => opening.onsuccess!(event), 3000)
    })
    return opening
  }
}

test('if the phone ends the app right after a sign-in and an order, even a slow next start still has both', async () => {
  const shop = await serveShop()
  const profile = await mkdtemp(join(tmpdir(), 'phone-'))
  let context: BrowserContext
  onTestFinished(async () => {
    await context.close()
    shop.close()
    await rm(profile, { recursive: true })
  })
  const { codCliente, email } = createCustomer()
  const open = async (path: string, { isSlow = false } = {}) => {
    context = await chromium.launchPersistentContext(profile, { executablePath, ...phone })
    if (isSlow) await context.addInitScript(slowDownIndexedDb)
    const page = await context.newPage()
    await page.goto(shop.address + path)
    return { page, email, hasProduct: path !== '/' }
  }

  // an earlier run of the app has saved a guest's cart
  const first = await open('/')
  await goTo(first, 'CartPage')
  await context!.close()

  const second = await open('/carrinho')
  await goTo(second, 'FinishOrderPage')
  await second.page.getByText('Copiar Código').waitFor()
  await killBrowser(context!, profile)

  const { page } = await open('/carrinho', { isSlow: true })
  await page.getByText(/^Pedido \d+ recebido/).waitFor()
  await getTopPage(page).getByText('PAGAR COM PIX').waitFor()
  expect(orders.filter(({ customer }) => customer === codCliente)).toHaveLength(1)
}, 120_000)
