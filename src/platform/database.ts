import type { RetryInNewWorker, WorkerAnswer, WorkerRequest } from './database.worker'
import type { DatabaseRequest, Value } from './databaseRunner'

export type LocalDatabase = ReturnType<typeof openDatabase>

/**
 * Gives access to a database on the phone. The first statement opens it. If the database is new, `createSql` creates its tables.
 * If the browser closes the database files, the app sends unanswered statements again. They may then run twice: make sure
 * that this does no harm. A damaged database is replaced with an empty one, so store nothing there that the app can't do without.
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

const runRequest = import.meta.env.MODE === 'test' ? runRequestInMemory : runRequestInWorker

/** False while the first request loads SQLite, which may take long. */
let hasWorkerAnswered = false
const pending = new Map<number, { workerRequest: WorkerRequest; resolve: (answer: WorkerAnswer) => void }>()
let worker: Worker | undefined
let lastId = 0

/** Sends the request to a worker, because SQLite must read and write files synchronously, which only a worker can do. */
async function runRequestInWorker(request: DatabaseRequest) {
  const answer = await waitForWorkerAnswer(request)
  if ('error' in answer) throw new Error(`${request.name}: ${answer.error}`)
  return answer.rows
}

function waitForWorkerAnswer(request: DatabaseRequest) {
  return new Promise<WorkerAnswer>(resolve => {
    const id = ++lastId
    const maxWait = hasWorkerAnswered ? 10_000 : 60_000
    // the worker must not run the request after the time at which this page reports a failure
    const workerRequest = { id, request, deadline: Date.now() + maxWait }
    pending.set(id, { workerRequest, resolve })
    setTimeout(() => settleRequest({ id, error: 'no answer' }), maxWait)
    sendToWorker(workerRequest)
  })
}

/** Does nothing if the request has already got an answer. */
function settleRequest(answer: WorkerAnswer) {
  pending.get(answer.id)?.resolve(answer)
  pending.delete(answer.id)
}

function sendToWorker(workerRequest: WorkerRequest) {
  worker ??= createWorker()
  worker.postMessage(workerRequest)
}

function createWorker() {
  const newWorker = new Worker(new URL('./database.worker.ts', import.meta.url), { type: 'module' })
  newWorker.onmessage = ({ data: answer }: MessageEvent<WorkerAnswer | RetryInNewWorker>) => {
    // the browser may have closed this worker's database files, which a new worker can open again
    if (answer === 'retry in new worker') return resendRequestsToNewWorker()
    settleRequest(answer)
    hasWorkerAnswered = true
  }
  newWorker.onerror = ({ message }) => endWorkerAndFailRequests(message || 'The worker did not start')
  return newWorker
}

function resendRequestsToNewWorker() {
  endWorker()
  // `endWorker` has removed the old worker, so the first call of `sendToWorker` starts a new one
  for (const { workerRequest } of pending.values()) sendToWorker(workerRequest)
}

function endWorkerAndFailRequests(error: string) {
  endWorker()
  for (const id of pending.keys()) settleRequest({ id, error })
}

function endWorker() {
  worker?.terminate()
  worker = undefined
}

// Safari keeps a page in memory after the customer has left it: its worker would lock the files for the next page
addEventListener('pagehide', endWorker)

let inMemoryRunner: ReturnType<typeof createInMemoryDatabaseRunner> | undefined

/** For unit tests. Each test file starts without any database. */
async function runRequestInMemory(request: DatabaseRequest) {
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
