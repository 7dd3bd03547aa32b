import type { FilesLost, WorkerAnswer, WorkerRequest } from './database.worker'
import type { DatabaseRequest, Row, Value } from './databaseRunner'

export type LocalDatabase = ReturnType<typeof openDatabase>

/**
 * One of the app's local databases; `createSql` runs when there is none of this name yet, and once more in place of a damaged
 * file.
 * A statement may run a second time when the phone takes the files back: write it so that this changes nothing.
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

/** Whether there is a folder of databases: the engine weighs too much to be fetched only to find nothing. */
async function hasDatabaseFiles() {
  try {
    const root = await navigator.storage.getDirectory()
    return !!(await root.getDirectoryHandle('.databases'))
  } catch (error) {
    // for any other reason the engine finds out
    return (error as Error).name !== 'NotFoundError'
  }
}

const runRequest = import.meta.env.MODE === 'test' ? createMemoryRunner() : createWorkerRunner()

/** The files lie in the browser's private file system, which only a worker can read and write at once. */
function createWorkerRunner() {
  /** At first the engine itself has to come, which takes its time on a bad line. */
  let patience = 60_000
  const waiting = new Map<number, { question: WorkerRequest; settle: (answer: WorkerAnswer) => void }>()
  let worker: Worker | undefined
  let lastId = 0

  function start() {
    const started = new Worker(new URL('./database.worker.ts', import.meta.url), { type: 'module' })
    started.onmessage = ({ data: answer }: MessageEvent<WorkerAnswer | FilesLost>) => {
      patience = 10_000
      if (answer !== 'files are lost') return waiting.get(answer.id)?.settle(answer)
      end()
      sendAll()
    }
    started.onerror = ({ message }) => {
      end()
      for (const [id, { settle }] of waiting) settle({ id, error: message || 'The worker did not start' })
    }
    return started
  }

  function end() {
    worker?.terminate()
    worker = undefined
  }

  function send(question: WorkerRequest) {
    worker ??= start()
    worker.postMessage(question)
  }

  function sendAll() {
    for (const { question } of waiting.values()) send(question)
  }

  // Safari lets a page that was left sleep: its worker would keep the files from the next one
  addEventListener('pagehide', end)

  return (request: DatabaseRequest) =>
    new Promise<Row[]>((resolve, reject) => {
      const id = ++lastId
      const question: WorkerRequest = { id, request, until: Date.now() + patience }
      const settle = (answer: WorkerAnswer) => {
        clearTimeout(timer)
        waiting.delete(id)
        if ('rows' in answer) resolve(answer.rows)
        else reject(new Error(`${request.name}: ${answer.error}`))
      }
      const timer = setTimeout(() => settle({ id, error: 'no answer' }), patience)
      waiting.set(id, { question, settle })
      send(question)
    })
}

/** For tests in Node: nothing outlives the test file. */
function createMemoryRunner() {
  let run: Promise<(request: DatabaseRequest) => Row[]> | undefined
  async function start() {
    const { createDatabaseRunner } = await import('./databaseRunner')
    const { default: sqlite3InitModule } = await import('@sqlite.org/sqlite-wasm')
    const sqlite3 = await sqlite3InitModule()
    return createDatabaseRunner({ open: () => new sqlite3.oo1.DB(':memory:'), remove: () => undefined })
  }
  return async (request: DatabaseRequest) => {
    run ??= start()
    return (await run)(request)
  }
}
