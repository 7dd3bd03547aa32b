import type { Database } from '@sqlite.org/sqlite-wasm'

export type Value = string | number | null
export type Row = Record<string, Value>

export interface DatabaseRequest {
  name: string
  createSql: string
  sql: string
  values: Value[]
}

/** Opens and deletes database files: in the browser's private file system, or in memory for tests. */
interface Files {
  open: (name: string) => Database
  remove: (name: string) => void
}

/** Returns a function that runs one request. Each database is opened, and created if necessary, by its first request. */
export function createDatabaseRunner(files: Files) {
  const opened = new Map<string, Database>()

  function openOrCreate({ name, createSql }: DatabaseRequest) {
    const database = files.open(name)
    try {
      // otherwise most of a deleted row's data would stay in the file
      database.exec('PRAGMA secure_delete = ON')
      // SQLite's `user_version` is 0 until the tables are created
      const hasTables = database.selectValue('PRAGMA user_version')
      if (!hasTables) {
        database.transaction(() => void database.exec(`${createSql}; PRAGMA user_version = 1`))
      }
    } catch (error) {
      database.close()
      throw error
    }
    opened.set(name, database)
    return database
  }

  function runRequest(request: DatabaseRequest) {
    const database = opened.get(request.name) ?? openOrCreate(request)
    return database.exec({ sql: request.sql, bind: request.values, rowMode: 'object', returnValue: 'resultRows' }) as Row[]
  }

  return (request: DatabaseRequest) => {
    try {
      return runRequest(request)
    } catch (error) {
      if (!isDamagedFile(error)) throw error
      // replace the damaged file with an empty database: the app can do without its rows
      opened.get(request.name)?.close()
      opened.delete(request.name)
      files.remove(request.name)
      return runRequest(request)
    }
  }
}

/** Recognises SQLITE_CORRUPT (11) and SQLITE_NOTADB (26). The lowest 8 bits are the kind of error, the others its details. */
const isDamagedFile = (error: unknown) => [11, 26].includes((error as { resultCode: number }).resultCode & 0xff)
