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

let loadingRunner: ReturnType<typeof createRunnerOnDisk> | undefined
let hasAnsweredRequest = false

self.onmessage = async ({ data }: MessageEvent<WorkerRequest>) => postMessage(await answerRequest(data))

async function answerRequest({ id, request, deadline }: WorkerRequest): Promise<WorkerAnswer | FilesLost> {
  try {
    loadingRunner ??= createRunnerOnDisk()
    const run = await loadingRunner
    // SQLite loaded too slowly, or the phone was asleep. The page has already reported a failure, so nothing may change now.
    if (Date.now() > deadline) return { id, error: 'too late' }
    const rows = run(request)
    hasAnsweredRequest = true
    return { id, rows }
  } catch (error) {
    // Safari may have closed the files since an earlier request. The page then repeats this request in a new worker.
    if (hasAnsweredRequest) return 'files are lost'
    // A worker whose requests have all failed only reports the error. Otherwise a wrong request would start workers for ever.
    return { id, error: String(error) }
  }
}

/** The number of files that SQLite keeps ready: two for each database, because each has a journal. */
const fileCount = 8

async function createRunnerOnDisk() {
  try {
    hideSqliteWarnings()
    const [sqlite3] = await Promise.all([sqlite3InitModule(), waitForUnlockedFiles()])
    preventFolderDeletion()
    const pool = await sqlite3.installOpfsSAHPoolVfs({ name: 'databases' })
    // creates only the missing files, for example after an interrupted first start
    await pool.reserveMinimumCapacity(fileCount)
    return createDatabaseRunner({ open: name => new pool.OpfsSAHPoolDb(`/${name}`), remove: name => pool.unlink(`/${name}`) })
  } catch (error) {
    // the next request tries again
    loadingRunner = undefined
    throw error
  }
}

/** Hides SQLite's warning about a storage that works only with special HTTP headers. The app uses another storage. */
function hideSqliteWarnings() {
  Object.assign(globalThis, { sqlite3ApiConfig: { warn: () => undefined } })
}

/**
 * Waits until the page from before a reload has closed the files, because SQLite tries to open each file only once. If a file is
 * still locked after 3 seconds, SQLite fails to open it, and the request fails.
 */
async function waitForUnlockedFiles() {
  // SQLite keeps all its files in ".databases/.opaque"
  const root = await navigator.storage.getDirectory()
  const pool = await root.getDirectoryHandle('.databases', { create: true })
  const folder = await pool.getDirectoryHandle('.opaque', { create: true })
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
