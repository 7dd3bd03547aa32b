import { execSync } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, chromium } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { orders } from '#sandbox/checkout/orders'
import { getTopPage, goTo, newCustomer } from '../scripts/faults/walk'
import { serveShop } from '../scripts/server'
import { executablePath, phone } from './shop'

/** As a phone ends an app: nothing gets the time to write what it knows. */
async function end(context: BrowserContext, profile: string) {
  const lines = execSync('ps -A -ww -o pid=,ppid=,args=', { encoding: 'utf8' }).trim().split('\n')
  const all = lines.map(line => {
    const [, pid, parent, command = ''] = /^\s*(\d+)\s+(\d+)\s+(.*)/.exec(line) ?? []
    return { pid: Number(pid), parent: Number(parent), command }
  })
  const [browser] = all.filter(({ command }) => command.includes(profile) && !command.includes('--type='))
  const own = new Set([browser!])
  // a set also walks over what comes into it meanwhile
  for (const { pid } of own) for (const each of all) if (each.parent === pid) own.add(each)
  const isStorage = ({ command }: (typeof all)[number]) => command.includes('storage.mojom.StorageService')
  const storageFirst = [...own].sort((one, other) => Number(isStorage(other)) - Number(isStorage(one)))
  expect(isStorage(storageFirst[0]!)).toBe(true)
  const isClosed = context.waitForEvent('close')
  for (const signal of ['SIGSTOP', 'SIGKILL']) for (const { pid } of storageFirst) process.kill(pid, signal)
  await isClosed
}

test('a phone ends the app right after a sign-in and an order: the next start knows of both', async () => {
  const shop = await serveShop()
  const profile = await mkdtemp(join(tmpdir(), 'phone-'))
  let context: BrowserContext
  onTestFinished(async () => {
    await context.close()
    shop.close()
    await rm(profile, { recursive: true })
  })
  const { codCliente, email } = newCustomer()
  const open = async (path: string) => {
    context = await chromium.launchPersistentContext(profile, { executablePath, ...phone })
    const page = await context.newPage()
    await page.goto(shop.address + path)
    return { page, email, hasProduct: path !== '/' }
  }

  // an earlier run has left a guest's cart on the disk
  const first = await open('/')
  await goTo(first, 'CartPage')
  await context!.close()

  const second = await open('/carrinho')
  await goTo(second, 'FinishOrderPage')
  await second.page.getByText('Copiar Código').waitFor()
  await end(context!, profile)

  const { page } = await open('/carrinho')
  await page.getByText(/^Pedido \d+ recebido/).waitFor()
  await getTopPage(page).getByText('PAGAR COM PIX').waitFor()
  expect(orders.filter(({ customer }) => customer === codCliente)).toHaveLength(1)
}, 120_000)
