import type { FilesLost, WorkerAnswer, WorkerRequest } from './database.worker'
import type { DatabaseRequest, Row, Value } from './databaseRunner'

export type LocalDatabase = ReturnType<typeof openDatabase>

/**
 * Opens one of the databases on the phone. `createSql` creates its tables if the database doesn't exist yet, or if its file is
 * damaged and a new one must replace it. If the browser closes the files, a statement may run twice: write it so that this does
 * no harm.
 */
export function openDatabase(name: string, createSql: string) {
  const send = (sql: string, values: Value[] = []) => runRequest({ name, createSql, sql, values })
  return {
    query: async (sql: string, values?: Value[]) => ((await hasDatabaseFiles()) ? send(sql, values) : []),
    async run(sql: string, values?: Value[]) {
      await send(sql, values)
    },
  }
}

/** Returns false if no database was ever created. A query then needs no SQLite, which is too big to load for an empty result. */
async function hasDatabaseFiles() {
  try {
    const root = await navigator.storage.getDirectory()
    return !!(await root.getDirectoryHandle('.databases'))
  } catch (error) {
    // after any other error there may be files: the query itself will tell
    return (error as Error).name !== 'NotFoundError'
  }
}

const runRequest = import.meta.env.MODE === 'test' ? createMemoryRunner() : createWorkerRunner()

/** Runs the requests in a worker, because only workers can read and write the browser's private files synchronously. */
function createWorkerRunner() {
  /** The longest time in milliseconds that a request waits for its answer. The first ones also wait until SQLite is loaded. */
  let maxWait = 60_000
  const pending = new Map<number, { workerRequest: WorkerRequest; settle: (answer: WorkerAnswer) => void }>()
  let worker: Worker | undefined
  let lastId = 0

  function startWorker() {
    const newWorker = new Worker(new URL('./database.worker.ts', import.meta.url), { type: 'module' })
    newWorker.onmessage = ({ data: answer }: MessageEvent<WorkerAnswer | FilesLost>) => {
      maxWait = 10_000
      if (answer !== 'files are lost') return pending.get(answer.id)?.settle(answer)
      endWorker()
      sendAllAgain()
    }
    newWorker.onerror = ({ message }) => {
      endWorker()
      for (const [id, { settle }] of pending) settle({ id, error: message || 'The worker did not start' })
    }
    return newWorker
  }

  function endWorker() {
    worker?.terminate()
    worker = undefined
  }

  function sendToWorker(workerRequest: WorkerRequest) {
    worker ??= startWorker()
    worker.postMessage(workerRequest)
  }

  function sendAllAgain() {
    for (const { workerRequest } of pending.values()) sendToWorker(workerRequest)
  }

  // Safari doesn't close a page that the customer leaves, but lets it sleep: its worker would lock the files for the next page
  addEventListener('pagehide', endWorker)

  return (request: DatabaseRequest) =>
    new Promise<Row[]>((resolve, reject) => {
      const id = ++lastId
      const workerRequest: WorkerRequest = { id, request, until: Date.now() + maxWait }
      const settle = (answer: WorkerAnswer) => {
        clearTimeout(timer)
        pending.delete(id)
        if ('rows' in answer) resolve(answer.rows)
        else reject(new Error(`${request.name}: ${answer.error}`))
      }
      const timer = setTimeout(() => settle({ id, error: 'no answer' }), maxWait)
      pending.set(id, { workerRequest, settle })
      sendToWorker(workerRequest)
    })
}

/** Runs the requests in memory, for unit tests in Node. Each test file starts without any database. */
function createMemoryRunner() {
  let run: Promise<(request: DatabaseRequest) => Row[]> | undefined
  async function loadSqliteInMemory() {
    const { createDatabaseRunner } = await import('./databaseRunner')
    const { default: sqlite3InitModule } = await import('@sqlite.org/sqlite-wasm')
    const sqlite3 = await sqlite3InitModule()
    return createDatabaseRunner({ open: () => new sqlite3.oo1.DB(':memory:'), remove: () => undefined })
  }
  return async (request: DatabaseRequest) => {
    run ??= loadSqliteInMemory()
    return (await run)(request)
  }
}
