/*
 * Tests the local databases with real files in a browser, on a small page that is built for this
 * purpose and puts two databases on `window`. Each test gets a new browser context and so starts
 * with empty storage. Helpers run SQL in a tab, damage a stored file, or put a script in front of
 * the worker's code to imitate trouble in the browser. Such a script has to be registered before
 * the load that starts the worker.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type Browser, type BrowserContext, chromium, type Page } from 'playwright-core'
import { afterEach, beforeAll, beforeEach, expect, test } from 'vitest'
import type { LocalDatabase } from '#/platform/database'
import { executablePath } from './shop'

/**
 * Types for the two variables that the generated page sets. The callbacks passed to `evaluate`
 * read them inside the page.
 */
declare global {
  interface Window {
    database: LocalDatabase
    other: LocalDatabase
  }
}

let address: string
let browser: Browser
let phone: BrowserContext

// Builds and serves a page that contains only the databases.
beforeAll(async () => {
  const { build, preview } = await import('vite')
  const root = await mkdtemp(join(tmpdir(), 'databases-'))
  // The page is built in a temporary folder, so it needs the absolute path of the module.
  const module = fileURLToPath(new URL('../src/platform/database.ts', import.meta.url))
  // The inline icon keeps the browser from asking the server for one.
  await writeFile(join(root, 'index.html'), '<link rel="icon" href="data:,"><script type="module" src="page.ts"></script>')
  await writeFile(
    join(root, 'page.ts'),
    `import { openDatabase } from ${JSON.stringify(module)}
    const creation = 'CREATE TABLE notes(id INTEGER PRIMARY KEY)'
    window.other = openDatabase('other.db', creation)
    window.database = openDatabase('notes.db', creation)`,
  )
  // `configFile: false` keeps Vite from looking for a configuration file. The build and the server
  // must get the same `root`, because the server delivers what the build has written there.
  const config = { root, configFile: false, mode: 'production', logLevel: 'error' } as const
  await build(config)
  // Port 0 lets the system choose a free port, which is why the address is known only after the
  // start.
  const server = await preview({ ...config, preview: { port: 0 } })
  address = `http://localhost:${(server.httpServer.address() as AddressInfo).port}`
  browser = await chromium.launch({ executablePath })
  // Vitest runs the returned function after all tests. The folder goes last, when the server no
  // longer needs it.
  return async () => {
    await browser.close()
    await server.close()
    await rm(root, { recursive: true })
  }
})

beforeEach(async () => {
  // A new context has no files of earlier tests, and the routes of one test don't reach the next.
  phone = await browser.newContext()
})

afterEach(() => phone.close())

async function openTab() {
  const tab = await phone.newPage()
  await tab.goto(address)
  // The page sets `database` after `other`, so both exist once this one does.
  await tab.waitForFunction(() => window.database)
  return tab
}

/**
 * `OR IGNORE` makes a repeated id harmless instead of an error.
 */
const add = (tab: Page, id: number) => tab.evaluate(id => window.database.run('INSERT OR IGNORE INTO notes VALUES (?)', [id]), id)
const readNotes = (tab: Page) =>
  tab.evaluate(async () => (await window.database.query('SELECT id FROM notes')).map(row => row.id))

test('reading a database that doesn’t exist loads no database engine', async () => {
  const tab = await openTab()
  const asked: string[] = []
  // Listens after the page has loaded, so the list holds just the requests that reading causes.
  tab.on('request', request => asked.push(request.url()))
  expect(await readNotes(tab)).toEqual([])
  expect(asked).toEqual([])
})

test('rows are still there after a reload', async () => {
  const tab = await openTab()
  await add(tab, 1)
  // The reload ends the page and its worker, so the row has to come from the file.
  await tab.reload()
  expect(await readNotes(tab)).toEqual([1])
})

/**
 * Overwrites a part of `notes.db`, and returns how many files it has damaged. SQLite stores each database in a file with another
 * name. That file begins with 4096 bytes of its own, which contain the name of the database.
 */
const damage = (tab: Page, position: number) =>
  tab.evaluate(async position => {
    const storage = await navigator.storage.getDirectory()
    // Without the `create` option this fails if the folder doesn't exist yet.
    const folder = await (await storage.getDirectoryHandle('.databases')).getDirectoryHandle('.opaque')
    let damaged = 0
    for await (const file of folder.values() as AsyncIterable<FileSystemFileHandle>) {
      // The zero byte ends the name. Without it, a longer name such as `/notes.db-journal` would
      // match as well.
      if (!(await (await file.getFile()).text()).startsWith('/notes.db\0')) continue
      // Without this option, the new content would start empty, and the part with the name would
      // be lost.
      const writing = await file.createWritable({ keepExistingData: true })
      // Position 0 overwrites 100 bytes from 4096 on, where the database itself begins; 8192 does
      // so from 12288 on.
      await writing.write({ type: 'write', position: 4096 + position, data: new Uint8Array(100).fill(255) })
      // The change reaches the file only when the stream is closed.
      await writing.close()
      damaged++
    }
    return damaged
  }, position)

test.each([
  ['that isn’t readable at all', 0],
  ['with an unreadable table', 8192],
])('a damaged database %s is replaced by an empty one, and others keep their rows', async (_, position) => {
  const tab = await openTab()
  await add(tab, 1)
  // This row is the control: it must survive the damage to the other file.
  await tab.evaluate(() => window.other.run('INSERT INTO notes VALUES (1)'))
  await tab.reload()
  // As long as the file is in use, the error becomes a text, which isn't 1, and the poll tries
  // again. The number also proves that exactly one file was hit.
  await expect.poll(() => damage(tab, position).catch(() => 'the closed page still uses the file')).toBe(1)
  await add(tab, 2)
  await tab.reload()
  // Row 1 was in the damaged file. Finding row 2 alone shows that a new database took its place
  // and was saved.
  expect(await readNotes(tab)).toEqual([2])
  expect(await tab.evaluate(() => window.other.query('SELECT id FROM notes'))).toEqual([{ id: 1 }])
})

/** Runs a script in the database's worker, before the worker's own code. */
const runBeforeWorker = (script: string) =>
  phone.route('**/database.worker*', async route => {
    // Fetches the real worker and keeps its status and headers; just the body gets the script in
    // front.
    const response = await route.fetch()
    await route.fulfill({ response, body: `${script};${await response.text()}` })
  })

test('no rows are lost if a closed tab still uses the file for a moment', async () => {
  const tab = await openTab()
  await add(tab, 1)
  // The first three attempts to open a file fail as if another tab held it, and the fourth
  // succeeds: `refusals` is 3, 2, 1 and then 0. Files whose names begin with a dot are not
  // counted.
  await runBeforeWorker(`
    const { createSyncAccessHandle } = FileSystemFileHandle.prototype
    let refusals = 3
    FileSystemFileHandle.prototype.createSyncAccessHandle = async function () {
      if (!this.name.startsWith('.') && refusals-- > 0) throw new DOMException('held', 'NoModificationAllowedError')
      return createSyncAccessHandle.call(this)
    }`)
  // The tab above has loaded its worker without the script, so the refusals begin with this
  // reload.
  await tab.reload()
  expect(await readNotes(tab)).toEqual([1])
})

test('all databases work if the very first start was interrupted', async () => {
  const tab = await openTab()
  // Leaves a pool with a single file, before the page has used any database.
  await tab.evaluate(async () => {
    const storage = await navigator.storage.getDirectory()
    const pool = await storage.getDirectoryHandle('.databases', { create: true })
    const folder = await pool.getDirectoryHandle('.opaque', { create: true })
    await folder.getFileHandle('the only one', { create: true })
  })
  await add(tab, 1)
  expect(await readNotes(tab)).toEqual([1])
})

test('files that the browser has closed are opened again', async () => {
  // Remembers each opened file, closes them all on a message, and then answers.
  await runBeforeWorker(`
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
  // A channel doesn't receive its own messages, so the promise waits for the worker's answer.
  // Adding the listener after sending is early enough, because messages arrive after the running
  // script.
  await tab.evaluate(() => {
    const tests = new BroadcastChannel('tests')
    tests.postMessage('take back')
    return new Promise(resolve => tests.addEventListener('message', resolve))
  })
  await add(tab, 2)
  expect(await readNotes(tab)).toEqual([1, 2])
})

test('a page that sleeps in the back/forward cache leaves its files to the next page, and uses them again when it wakes', async () => {
  const tab = await openTab()
  await add(tab, 1)
  // The event is imitated, and the page goes on running, so the same tab can be used again below.
  await tab.evaluate(() => dispatchEvent(new PageTransitionEvent('pagehide', { persisted: true })))
  const next = await openTab()
  await add(next, 2)
  await next.close()
  // Row 2 was written by the other tab, so this one has to open the files again to see it.
  expect(await readNotes(tab)).toEqual([1, 2])
})

test('without storage, as in a private window, writing fails with an error', async () => {
  await runBeforeWorker("navigator.storage.getDirectory = () => Promise.reject(new DOMException('no storage', 'SecurityError'))")
  // The error arises in the worker and must reach the caller in the page with its message.
  await expect(add(await openTab(), 1)).rejects.toThrow('no storage')
})
