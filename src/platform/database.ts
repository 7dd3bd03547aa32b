import type { FilesLost, WorkerAnswer, WorkerRequest } from './database.worker'
import type { DatabaseRequest, Row, Value } from './databaseRunner'

export type LocalDatabase = ReturnType<typeof openDatabase>

/**
 * Gives access to a database on the phone. The first statement opens it. If the database is new, `createSql` creates its tables.
 * If the browser closes the database files, a statement may run twice: write it so that this does no harm. A damaged database is
 * replaced with an empty one, so store nothing there that the app can't do without.
 */
export function openDatabase(name: string, createSql: string) {
  const send = (sql: string, values: Value[] = []) => runRequest({ name, createSql, sql, values })
  return {
    async query(sql: string, values?: Value[]) {
      // if the phone has no database yet, there are no rows, and SQLite, which is big, needn't be loaded
      return (await mayHaveDatabase()) ? send(sql, values) : []
    },
    /** Runs a statement that changes rows. Creates the database if it doesn't exist yet. */
    async run(sql: string, values?: Value[]) {
      await send(sql, values)
    },
  }
}

/** Returns false if no database was ever created on this phone. */
async function mayHaveDatabase() {
  try {
    const root = await navigator.storage.getDirectory()
    // without this folder there is no database, because the worker creates the folder before the first database
    await root.getDirectoryHandle('.databases')
    return true
  } catch (error) {
    const isFolderMissing = (error as Error).name === 'NotFoundError'
    if (isFolderMissing) return false
    // any other error says nothing about the folder: assume that it exists, and let the query itself succeed or fail
    return true
  }
}

const runRequest = import.meta.env.MODE === 'test' ? runInMemory : runInWorker

/**
 * The longest time in milliseconds that a request waits for its answer. It starts high, because the first request also loads
 * SQLite, and is lowered after the first answer.
 */
let maxWait = 60_000
const pending = new Map<number, { workerRequest: WorkerRequest; settle: (answer: WorkerAnswer) => void }>()
let worker: Worker | undefined
let lastId = 0

/** Sends the request to a worker, because SQLite must read and write files synchronously, which only a worker can do. */
function runInWorker(request: DatabaseRequest) {
  return new Promise<Row[]>((resolve, reject) => {
    const id = ++lastId
    const workerRequest: WorkerRequest = { id, request, deadline: Date.now() + maxWait }
    const timer = setTimeout(() => settle({ id, error: 'no answer' }), maxWait)
    pending.set(id, { workerRequest, settle })
    sendToWorker(workerRequest)

    function settle(answer: WorkerAnswer) {
      clearTimeout(timer)
      pending.delete(id)
      if ('rows' in answer) resolve(answer.rows)
      else reject(new Error(`${request.name}: ${answer.error}`))
    }
  })
}

function sendToWorker(workerRequest: WorkerRequest) {
  worker ??= startWorker()
  worker.postMessage(workerRequest)
}

function startWorker() {
  const newWorker = new Worker(new URL('./database.worker.ts', import.meta.url), { type: 'module' })
  newWorker.onmessage = ({ data }: MessageEvent<WorkerAnswer | FilesLost>) => settleRequestOrRestartWorker(data)
  newWorker.onerror = ({ message }) => {
    endWorker()
    // no request can be answered any more: `settle` ends each with an error and removes it from `pending`
    for (const [id, { settle }] of pending) settle({ id, error: message || 'The worker did not start' })
  }
  return newWorker
}

function settleRequestOrRestartWorker(answer: WorkerAnswer | FilesLost) {
  // the loading of SQLite has ended, so later requests needn't wait as long
  maxWait = 10_000
  if (answer === 'files are lost') restartWorker()
  else pending.get(answer.id)?.settle(answer)
}

/** Sends all pending requests to a new worker, because the old one can't use the database files any more. */
function restartWorker() {
  endWorker()
  // the first request starts the new worker
  for (const { workerRequest } of pending.values()) sendToWorker(workerRequest)
}

function endWorker() {
  worker?.terminate()
  worker = undefined
}

// Safari keeps a page in memory after the customer has left it: its worker would lock the files for the next page
addEventListener('pagehide', endWorker)

let inMemoryRunner: ReturnType<typeof createInMemoryDatabaseRunner> | undefined

/** For unit tests. Each test file starts without any database. */
async function runInMemory(request: DatabaseRequest) {
  inMemoryRunner ??= createInMemoryDatabaseRunner()
  const run = await inMemoryRunner
  return run(request)
}

async function createInMemoryDatabaseRunner() {
  const { createDatabaseRunner } = await import('./databaseRunner')
  const { default: sqlite3InitModule } = await import('@sqlite.org/sqlite-wasm')
  const sqlite3 = await sqlite3InitModule()
  return createDatabaseRunner({ open: () => new sqlite3.oo1.DB(':memory:'), remove: () => undefined })
}
