import sqlite3InitModule from '@sqlite.org/sqlite-wasm'
import { createDatabaseRunner, type DatabaseRequest, type Row } from './databaseRunner'
import { wait } from './wait'

export interface WorkerRequest {
  id: number
  request: DatabaseRequest
  /** When the asker gives up, in milliseconds of the clock. */
  until: number
}

export type WorkerAnswer = { id: number; rows: Row[] } | { id: number; error: string }

/** This worker is of no use any more: a new one opens the files, and whoever waits asks that one. */
export type FilesLost = 'files are lost'

let runner: ReturnType<typeof openFiles> | undefined
let hasWorked = false

self.onmessage = async ({ data: question }: MessageEvent<WorkerRequest>) => postMessage(await handle(question))

async function handle({ id, request, until }: WorkerRequest): Promise<WorkerAnswer | FilesLost> {
  try {
    runner ??= openFiles()
    const run = await runner
    // the engine came late, or the phone slept: its failure was reported by then
    if (Date.now() > until) return { id, error: 'too late' }
    const rows = run(request)
    hasWorked = true
    return { id, rows }
  } catch (error) {
    // Safari takes files back while the app lives
    return hasWorked ? 'files are lost' : { id, error: String(error) }
  }
}

async function openFiles() {
  try {
    // it misses loudly the kind of storage that needs special headers, and does with the other
    Object.assign(globalThis, { sqlite3ApiConfig: { warn: () => undefined } })
    const [sqlite3] = await Promise.all([sqlite3InitModule(), waitForUnlockedFiles()])
    preventFolderDeletion()
    const pool = await sqlite3.installOpfsSAHPoolVfs({ name: 'databases' })
    // room for a journal beside each database, also after a first start that ended while it made the files
    await pool.reserveMinimumCapacity(8)
    return createDatabaseRunner({ open: name => new pool.OpfsSAHPoolDb(`/${name}`), remove: name => pool.unlink(`/${name}`) })
  } catch (error) {
    runner = undefined
    throw error
  }
}

/** The page before may hold them a moment longer, and the library tries each file only once. */
async function waitForUnlockedFiles() {
  const root = await navigator.storage.getDirectory()
  const pool = await root.getDirectoryHandle('.databases', { create: true })
  const folder = await pool.getDirectoryHandle('.opaque', { create: true })
  const deadline = Date.now() + 3000
  for await (const file of folder.values() as AsyncIterable<LockableFile>) {
    while (!(await isUnlocked(file)) && Date.now() < deadline) await wait(50)
  }
}

/** Only workers have it, and the page's types don't know it. */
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

/** When the library can't open one file, it deletes the folder with all of them. Nothing here ever needs to delete a folder. */
function preventFolderDeletion() {
  const { removeEntry } = FileSystemDirectoryHandle.prototype
  FileSystemDirectoryHandle.prototype.removeEntry = async function (name, options) {
    if (options?.recursive) throw new Error('The databases are kept')
    return removeEntry.call(this, name)
  }
}
