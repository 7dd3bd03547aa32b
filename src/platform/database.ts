import type { Answer, Question } from './database.worker'
import type { DatabaseRequest, Row, Value } from './databaseRunner'

export type LocalDatabase = Awaited<ReturnType<typeof openDatabase>>

/**
 * One of the app's local databases; `creation` runs when there is none of this name yet.
 * A statement may run a second time when another tab closes just then: write it so that this changes nothing.
 */
export async function openDatabase(name: string, version: number, creation: string) {
  const query = (sql: string, values: Value[] = []) => ask({ name, version, creation, sql, values })
  await query('SELECT 1')
  return {
    query,
    async run(sql: string, values?: Value[]) {
      await query(sql, values)
    },
  }
}

const ask = import.meta.env.MODE === 'test' ? inMemory() : inWorker()

/** The files lie in the browser's private file system, which only a worker can read and write at once. */
function inWorker() {
  const patience = 10_000
  const waiting = new Map<number, (answer: Answer) => void>()
  let worker: Worker | undefined
  let lastId = 0

  function start() {
    const started = new Worker(new URL('./database.worker.ts', import.meta.url), { type: 'module' })
    started.onmessage = ({ data: answer }: MessageEvent<Answer>) => waiting.get(answer.id)?.(answer)
    started.onerror = ({ message }) => {
      started.terminate()
      worker = undefined
      for (const [id, settle] of waiting) settle({ id, error: message || 'The worker did not start' })
    }
    return started
  }

  return (request: DatabaseRequest) =>
    new Promise<Row[]>((resolve, reject) => {
      const id = ++lastId
      const settle = (answer: Answer) => {
        clearTimeout(timer)
        waiting.delete(id)
        if ('rows' in answer) resolve(answer.rows)
        else reject(new Error(`${request.name}: ${answer.error}`))
      }
      const timer = setTimeout(() => settle({ id, error: 'no answer' }), patience)
      waiting.set(id, settle)
      worker ??= start()
      worker.postMessage({ id, request, until: Date.now() + patience } satisfies Question)
    })
}

/** For tests in Node: nothing outlives the test file. */
function inMemory() {
  let run: Promise<(request: DatabaseRequest) => Row[]> | undefined
  async function start() {
    const { databaseRunner } = await import('./databaseRunner')
    const { default: sqlite3InitModule } = await import('@sqlite.org/sqlite-wasm')
    const sqlite3 = await sqlite3InitModule()
    return databaseRunner(() => new sqlite3.oo1.DB(':memory:'))
  }
  return async (request: DatabaseRequest) => {
    run ??= start()
    return (await run)(request)
  }
}
