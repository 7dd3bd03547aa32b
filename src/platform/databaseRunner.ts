import type { Database } from '@sqlite.org/sqlite-wasm'

export type Value = string | number | null
export type Row = Record<string, Value>

export interface DatabaseRequest {
  name: string
  createSql: string
  sql: string
  values: Value[]
}

/** Knows where the files lie. */
interface Files {
  open: (name: string) => Database
  remove: (name: string) => void
}

/** Runs requests on databases that stay open. */
export function createDatabaseRunner(files: Files) {
  const opened = new Map<string, Database>()

  function create({ name, createSql }: DatabaseRequest) {
    const database = files.open(name)
    try {
      // without it, most of a deleted row stays in the file
      database.exec('PRAGMA secure_delete = ON')
      // tells that the tables are there
      if (!database.selectValue('PRAGMA user_version')) {
        database.transaction(() => void database.exec(`${createSql}; PRAGMA user_version = 1`))
      }
    } catch (error) {
      database.close()
      throw error
    }
    opened.set(name, database)
    return database
  }

  function run(request: DatabaseRequest) {
    const database = opened.get(request.name) ?? create(request)
    return database.exec({ sql: request.sql, bind: request.values, rowMode: 'object', returnValue: 'resultRows' }) as Row[]
  }

  return (request: DatabaseRequest) => {
    try {
      return run(request)
    } catch (error) {
      if (!isDamagedFile(error)) throw error
      // begin a new file: the app can do without the rows of the damaged one
      opened.get(request.name)?.close()
      opened.delete(request.name)
      files.remove(request.name)
      return run(request)
    }
  }
}

/** SQLITE_CORRUPT and SQLITE_NOTADB; the higher bits tell more of the same. */
const isDamagedFile = (error: unknown) => [11, 26].includes((error as { resultCode: number }).resultCode & 0xff)
