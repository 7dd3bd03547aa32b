import sqlite3InitModule from '@sqlite.org/sqlite-wasm'
import { createDatabaseRunner, type DatabaseRequest, type Row } from './databaseRunner'
import { wait } from './wait'

export interface WorkerRequest {
  id: number
  request: DatabaseRequest
  /** The time at which the page stops waiting for the answer, in milliseconds like `Date.now()`. */
  until: number
}

export type WorkerAnswer = { id: number; rows: Row[] } | { id: number; error: string }

/** Says that this worker can't use its files any more. The page then starts a new one and sends it all pending requests. */
export type FilesLost = 'files are lost'

let loadingRunner: ReturnType<typeof loadSqliteWithFiles> | undefined
let hasAnsweredRequest = false

self.onmessage = async ({ data }: MessageEvent<WorkerRequest>) => postMessage(await answerRequest(data))

async function answerRequest({ id, request, until }: WorkerRequest): Promise<WorkerAnswer | FilesLost> {
  try {
    loadingRunner ??= loadSqliteWithFiles()
    const run = await loadingRunner
    // SQLite loaded too slowly, or the phone was asleep. The page has already reported a failure, so nothing may change now.
    if (Date.now() > until) return { id, error: 'too late' }
    const rows = run(request)
    hasAnsweredRequest = true
    return { id, rows }
  } catch (error) {
    // Safari may have closed the files since an earlier request. The page then repeats this request in a new worker. A worker
    // that hasn't answered any request yet returns the error instead, so that a wrong request isn't repeated for ever.
    const mayHaveLostFiles = hasAnsweredRequest
    return mayHaveLostFiles ? 'files are lost' : { id, error: String(error) }
  }
}

async function loadSqliteWithFiles() {
  try {
    hideSqliteWarnings()
    const [sqlite3] = await Promise.all([sqlite3InitModule(), waitForUnlockedFiles()])
    preventFolderDeletion()
    const pool = await sqlite3.installOpfsSAHPoolVfs({ name: 'databases' })
    // Each database needs a second file for its journal. `reserveMinimumCapacity` creates only the missing files, for example
    // after an interrupted first start.
    await pool.reserveMinimumCapacity(8)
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

/** After a reload, the old page may hold the files a moment longer, but SQLite tries to open each file only once. */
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

/** If SQLite can't open one file, it would delete the folder with all databases. The app never needs to delete a folder. */
function preventFolderDeletion() {
  const { removeEntry } = FileSystemDirectoryHandle.prototype
  FileSystemDirectoryHandle.prototype.removeEntry = async function (name, options) {
    // only a folder is deleted with this option
    if (options?.recursive) throw new Error('The databases are kept')
    return removeEntry.call(this, name)
  }
}
