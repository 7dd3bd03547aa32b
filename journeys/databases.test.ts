import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core'
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import type { openDatabase } from '#/platform/database'
import { executablePath } from './shop'

declare global {
  interface Window {
    openDatabase: typeof openDatabase
  }
}

let address: string
let browser: Browser
let phone: BrowserContext

// a page that has nothing but the databases
beforeAll(async () => {
  const { build, preview } = await import('vite')
  const root = await mkdtemp(join(tmpdir(), 'databases-'))
  const module = fileURLToPath(new URL('../src/platform/database.ts', import.meta.url))
  await writeFile(join(root, 'index.html'), '<link rel="icon" href="data:,"><script type="module" src="page.ts"></script>')
  await writeFile(
    join(root, 'page.ts'),
    `import { openDatabase } from ${JSON.stringify(module)}\nObject.assign(window, { openDatabase })`,
  )
  const config = { root, configFile: false, mode: 'production', logLevel: 'error' } as const
  await build(config)
  const server = await preview({ ...config, preview: { port: 0 } })
  address = `http://localhost:${(server.httpServer.address() as AddressInfo).port}`
  browser = await chromium.launch({ executablePath })
  return async () => {
    await browser.close()
    await server.close()
    await rm(root, { recursive: true })
  }
})

beforeEach(async () => {
  phone = await browser.newContext()
})

afterEach(() => phone.close())

async function openTab() {
  const tab = await phone.newPage()
  await tab.goto(address)
  await tab.waitForFunction(() => window.openDatabase)
  return tab
}

const query = (tab: Page, sql: string) =>
  tab.evaluate(async sql => {
    const database = await window.openDatabase('notes.db', 1, 'CREATE TABLE notes(id INTEGER PRIMARY KEY)')
    return (await database.query(sql)).map(row => row.id)
  }, sql)

const add = (tab: Page, id: number) => query(tab, `INSERT OR IGNORE INTO notes VALUES (${id})`)
const notes = (tab: Page) => query(tab, 'SELECT id FROM notes')

test('rows outlive a reload', async () => {
  const tab = await openTab()
  await add(tab, 1)
  await tab.reload()
  expect(await notes(tab)).toEqual([1])
})

test('tabs share the databases, also when the one that holds the files closes in the middle', async () => {
  const first = await openTab()
  await add(first, 1)
  const others = [await openTab(), await openTab()]
  for (const [index, tab] of others.entries()) await add(tab, index + 2)
  expect(await notes(first)).toEqual([1, 2, 3])

  const writes = others.flatMap((tab, index) => Array.from({ length: 20 }, (_, write) => add(tab, 100 * (index + 1) + write)))
  await first.close()
  await Promise.all(writes)
  for (const tab of others) expect(await notes(tab)).toHaveLength(43)
})

/** Runs a script in the worker before its own. */
const beforeWorker = (script: string) =>
  phone.route('**/database.worker*', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: `${script};${await response.text()}` })
  })

test('a file that a closed tab still holds for a moment costs no rows', async () => {
  const tab = await openTab()
  await add(tab, 1)
  await beforeWorker(`
    const { createSyncAccessHandle } = FileSystemFileHandle.prototype
    let refusals = 3
    FileSystemFileHandle.prototype.createSyncAccessHandle = async function () {
      if (!this.name.startsWith('.') && refusals-- > 0) throw new DOMException('held', 'NoModificationAllowedError')
      return createSyncAccessHandle.call(this)
    }`)
  await tab.reload()
  expect(await notes(tab)).toEqual([1])
})

test('a first start that was cut off leaves room for every database', async () => {
  const tab = await openTab()
  await tab.evaluate(async () => {
    const storage = await navigator.storage.getDirectory()
    const pool = await storage.getDirectoryHandle('.databases', { create: true })
    const folder = await pool.getDirectoryHandle('.opaque', { create: true })
    await folder.getFileHandle('the only one', { create: true })
  })
  await add(tab, 1)
  expect(await notes(tab)).toEqual([1])
})

test('files that the browser takes back are opened anew', async () => {
  await beforeWorker(`
    const { createSyncAccessHandle } = FileSystemFileHandle.prototype
    const held = []
    FileSystemFileHandle.prototype.createSyncAccessHandle = async function () {
      held.push(await createSyncAccessHandle.call(this))
      return held.at(-1)
    }
    const tests = new BroadcastChannel('tests')
    tests.onmessage = () => {
      for (const file of held) file.close()
      tests.postMessage('taken back')
    }`)
  const tab = await openTab()
  await add(tab, 1)
  await tab.evaluate(() => {
    const tests = new BroadcastChannel('tests')
    tests.postMessage('take back')
    return new Promise(resolve => tests.addEventListener('message', resolve))
  })
  await add(tab, 2)
  expect(await notes(tab)).toEqual([1, 2])
})

test('a page that sleeps after it was left holds no files, and has them again when it wakes', async () => {
  const tab = await openTab()
  await add(tab, 1)
  await tab.evaluate(() => dispatchEvent(new PageTransitionEvent('pagehide', { persisted: true })))
  await expect.poll(() => tab.evaluate(async () => (await navigator.locks.query()).held)).toEqual([])
  expect(await notes(tab)).toEqual([1])
})

test('without storage, as in a private window, opening fails', async () => {
  await beforeWorker("navigator.storage.getDirectory = () => Promise.reject(new DOMException('no storage', 'SecurityError'))")
  await expect(notes(await openTab())).rejects.toThrow('no storage')
})
