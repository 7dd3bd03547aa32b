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

let runner: ReturnType<typeof loadSqliteWithFiles> | undefined
let hasWorked = false

self.onmessage = async ({ data }: MessageEvent<WorkerRequest>) => postMessage(await answerRequest(data))

async function answerRequest({ id, request, until }: WorkerRequest): Promise<WorkerAnswer | FilesLost> {
  try {
    runner ??= loadSqliteWithFiles()
    const run = await runner
    // SQLite loaded too slowly, or the phone was asleep: the page has already reported a failure, so nothing may change now
    if (Date.now() > until) return { id, error: 'too late' }
    const rows = run(request)
    hasWorked = true
    return { id, rows }
  } catch (error) {
    // Safari may close the files while the app runs. So after a success, the page first repeats the request in a new worker, and
    // only an error there is reported.
    return hasWorked ? 'files are lost' : { id, error: String(error) }
  }
}

async function loadSqliteWithFiles() {
  try {
    // SQLite warns if the storage that needs special HTTP headers is missing: hide that, because the app uses another storage
    Object.assign(globalThis, { sqlite3ApiConfig: { warn: () => undefined } })
    const [sqlite3] = await Promise.all([sqlite3InitModule(), waitForUnlockedFiles()])
    preventFolderDeletion()
    const pool = await sqlite3.installOpfsSAHPoolVfs({ name: 'databases' })
    // each database also needs a file for its journal; if the first start was interrupted, some files are missing
    await pool.reserveMinimumCapacity(8)
    return createDatabaseRunner({ open: name => new pool.OpfsSAHPoolDb(`/${name}`), remove: name => pool.unlink(`/${name}`) })
  } catch (error) {
    runner = undefined
    throw error
  }
}

/**
 * Waits until no other page holds the database files, for 3 seconds at most. After a reload, the old page may hold them a
 * moment longer, and SQLite tries to open each file only once.
 */
async function waitForUnlockedFiles() {
  const root = await navigator.storage.getDirectory()
  const pool = await root.getDirectoryHandle('.databases', { create: true })
  const folder = await pool.getDirectoryHandle('.opaque', { create: true })
  const deadline = Date.now() + 3000
  for await (const file of folder.values() as AsyncIterable<LockableFile>) {
    while (!(await isUnlocked(file)) && Date.now() < deadline) await wait(50)
  }
}

/** A file handle with the method that TypeScript's types for pages lack, because only workers have it. */
interface LockableFile {
  createSyncAccessHandle: () => Promise<{ close: () => void }>
}

const isUnlocked = (file: LockableFile) =>
  file.createSyncAccessHandle().then(
    handle => {
      handle.close()
      return true
    },
    () => false,
  )

/** If SQLite can't open one file, it would delete the folder with all databases. The app never needs to delete a folder. */
function preventFolderDeletion() {
  const { removeEntry } = FileSystemDirectoryHandle.prototype
  FileSystemDirectoryHandle.prototype.removeEntry = async function (name, options) {
    if (options?.recursive) throw new Error('The databases are kept')
    return removeEntry.call(this, name)
  }
}
