import sqlite3InitModule from '@sqlite.org/sqlite-wasm'
import { createDatabaseRunner, type DatabaseRequest, type Row } from './databaseRunner'
import { wait } from './wait'

export interface WorkerRequest {
  id: number
  request: DatabaseRequest
  /** The time at which the page stops waiting for the answer, in milliseconds like `Date.now()`. */
  deadline: number
}

export type WorkerAnswer = { id: number; rows: Row[] } | { id: number; error: string }

/** Asks the page to send all pending requests to a new worker, because Safari may have closed the database files of this one. */
export type RetryInNewWorker = 'retry in new worker'

let loadingRunner: ReturnType<typeof createRunnerForStoredDatabases> | undefined
let hasAnsweredRequest = false

self.onmessage = async ({ data }: MessageEvent<WorkerRequest>) => postMessage(await answerRequest(data))

async function answerRequest({ id, request, deadline }: WorkerRequest): Promise<WorkerAnswer | RetryInNewWorker> {
  try {
    const run = await loadDatabaseRunner()
    // SQLite loaded too slowly, or the phone was asleep. The page has already reported a failure, so nothing may change now.
    if (Date.now() > deadline) return { id, error: 'too late' }
    const rows = run(request)
    hasAnsweredRequest = true
    return { id, rows }
  } catch (error) {
    // Safari may have closed the files since the last request. A new worker can open them again.
    if (hasAnsweredRequest) return 'retry in new worker'
    // no request has ever succeeded in this worker, so a new worker would probably fail too
    return { id, error: String(error) }
  }
}

function loadDatabaseRunner() {
  loadingRunner ??= createRunnerForStoredDatabases().catch(error => {
    loadingRunner = undefined // the next request tries again
    throw error
  })
  return loadingRunner
}

/** SQLite needs two files for each database: the data and a journal. So these are enough for four databases. */
const fileCount = 8

async function createRunnerForStoredDatabases() {
  hideSqliteWarnings()
  keepSqliteFromDeletingDatabases()
  // while SQLite is loading, wait for the database files: after a reload, the old page may still have them open
  const [sqlite3] = await Promise.all([sqlite3InitModule(), waitForUnlockedFiles()])
  const pool = await sqlite3.installOpfsSAHPoolVfs({ name: 'databases' })
  // SQLite can't create files later, when it opens a database, so this creates those that are missing
  await pool.reserveMinimumCapacity(fileCount)
  return createDatabaseRunner({ open: name => new pool.OpfsSAHPoolDb(`/${name}`), remove: name => pool.unlink(`/${name}`) })
}

/** Hides SQLite's warning about a storage that works only with special HTTP headers. The app uses another storage. */
function hideSqliteWarnings() {
  Object.assign(globalThis, { sqlite3ApiConfig: { warn: () => undefined } })
}

/** After a reload, the old page may still have the files open. SQLite doesn't wait for them, so this function does. */
async function waitForUnlockedFiles() {
  // SQLite keeps all its files in ".databases/.opaque"
  const root = await navigator.storage.getDirectory()
  const pool = await root.getDirectoryHandle('.databases', { create: true })
  const folder = await pool.getDirectoryHandle('.opaque', { create: true })
  // wait at most 3 seconds: if a file is still locked then, SQLite reports the error
  const deadline = Date.now() + 3000
  for await (const file of folder.values() as AsyncIterable<LockableFile>) {
    while ((await isLocked(file)) && Date.now() < deadline) await wait(50)
  }
}

/** TypeScript's DOM types lack this method of a file, because only workers can use it. */
interface LockableFile {
  createSyncAccessHandle: () => Promise<{ close: () => void }>
}

async function isLocked(file: LockableFile) {
  try {
    // open the file only as a test: that fails while another tab, or the page from before a reload, has the file open
    const handle = await file.createSyncAccessHandle()
    handle.close()
    return false
  } catch {
    return true
  }
}

function keepSqliteFromDeletingDatabases() {
  const { removeEntry } = FileSystemDirectoryHandle.prototype
  // replaces the browser's method in this worker
  FileSystemDirectoryHandle.prototype.removeEntry = async function (name, options) {
    // If SQLite can't open a file, it tries to delete the folder with all databases. Refuse that: only this is `recursive`.
    if (options?.recursive) throw new Error('The databases are kept')
    return removeEntry.call(this, name)
  }
}
