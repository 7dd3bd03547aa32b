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

/** Says that this worker can't use its files any more. The page then sends all pending requests to a new worker. */
export type FilesLost = 'files are lost'

let loadingRunner: ReturnType<typeof createDatabaseRunnerOnDisk> | undefined
let hasAnsweredRequest = false

self.onmessage = async ({ data }: MessageEvent<WorkerRequest>) => postMessage(await answerRequest(data))

async function answerRequest({ id, request, deadline }: WorkerRequest): Promise<WorkerAnswer | FilesLost> {
  try {
    const run = await loadRunner()
    // SQLite loaded too slowly, or the phone was asleep. The page has already reported a failure, so nothing may change now.
    if (Date.now() > deadline) return { id, error: 'too late' }
    const rows = run(request)
    hasAnsweredRequest = true
    return { id, rows }
  } catch (error) {
    // If an earlier request has succeeded, Safari has probably closed the files since. The page then sends this request to a new
    // worker.
    if (hasAnsweredRequest) return 'files are lost'
    // If no request has succeeded yet, this one may be wrong. It would fail in each new worker too, so only report the error.
    return { id, error: String(error) }
  }
}

function loadRunner() {
  loadingRunner ??= createDatabaseRunnerOnDisk().catch(error => {
    loadingRunner = undefined // the next request tries again
    throw error
  })
  return loadingRunner
}

/** SQLite needs two files for each database: the data and a journal. So these are enough for four databases. */
const fileCount = 8

async function createDatabaseRunnerOnDisk() {
  hideSqliteWarnings()
  const [sqlite3] = await Promise.all([sqlite3InitModule(), waitForUnlockedFiles()])
  preventFolderDeletion()
  const pool = await sqlite3.installOpfsSAHPoolVfs({ name: 'databases' })
  // creates only the missing files, for example after an interrupted first start
  await pool.reserveMinimumCapacity(fileCount)
  return createDatabaseRunner({ open: name => new pool.OpfsSAHPoolDb(`/${name}`), remove: name => pool.unlink(`/${name}`) })
}

/** Hides SQLite's warning about a storage that works only with special HTTP headers. The app uses another storage. */
function hideSqliteWarnings() {
  Object.assign(globalThis, { sqlite3ApiConfig: { warn: () => undefined } })
}

/** Waits until the page from before a reload has closed the files, because SQLite tries to open each file only once. */
async function waitForUnlockedFiles() {
  // SQLite keeps all its files in ".databases/.opaque"
  const root = await navigator.storage.getDirectory()
  const pool = await root.getDirectoryHandle('.databases', { create: true })
  const folder = await pool.getDirectoryHandle('.opaque', { create: true })
  // after 3 seconds, stop waiting: if a file is still locked, SQLite fails to open it, and the request fails
  const deadline = Date.now() + 3000
  for await (const file of folder.values() as AsyncIterable<LockableFile>) {
    while (!(await isUnlocked(file)) && Date.now() < deadline) await wait(50)
  }
}

/** TypeScript's DOM types lack this method of a file, because only workers can use it. */
interface LockableFile {
  createSyncAccessHandle: () => Promise<{ close: () => void }>
}

async function isUnlocked(file: LockableFile) {
  try {
    // fails while another page has the file open
    const handle = await file.createSyncAccessHandle()
    handle.close()
    return true
  } catch {
    return false
  }
}

/**
 * If SQLite can't open one of its files, it deletes the folder with all databases. This function makes that deletion fail, and
 * SQLite then only reports the error.
 */
function preventFolderDeletion() {
  const { removeEntry } = FileSystemDirectoryHandle.prototype
  FileSystemDirectoryHandle.prototype.removeEntry = async function (name, options) {
    // SQLite sets this option only to delete a folder with all its files
    if (options?.recursive) throw new Error('The databases are kept')
    return removeEntry.call(this, name)
  }
}
