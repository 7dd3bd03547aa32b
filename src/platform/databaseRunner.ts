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

/** Returns a function that runs database requests. The first request for a database opens it, and creates it if necessary. */
export function createDatabaseRunner(files: Files) {
  const opened = new Map<string, Database>()

  function openOrCreateDatabase({ name, createSql }: DatabaseRequest) {
    const database = files.open(name)
    try {
      // otherwise most of a deleted row's data would stay in the file
      database.exec('PRAGMA secure_delete = ON')
      createTablesIfNew(database, createSql)
    } catch (error) {
      database.close()
      throw error
    }
    opened.set(name, database)
    return database
  }

  function runStatement(request: DatabaseRequest) {
    const database = opened.get(request.name) ?? openOrCreateDatabase(request)
    return database.exec({ sql: request.sql, bind: request.values, rowMode: 'object', returnValue: 'resultRows' }) as Row[]
  }

  function deleteDatabase(name: string) {
    opened.get(name)?.close()
    opened.delete(name)
    files.remove(name)
  }

  return (request: DatabaseRequest) => {
    try {
      return runStatement(request)
    } catch (error) {
      if (!isDamagedFileError(error)) throw error
      // the app can do without the rows, so the request runs again with an empty database
      deleteDatabase(request.name)
      return runStatement(request)
    }
  }
}

function createTablesIfNew(database: Database, createSql: string) {
  // `user_version` is a number that SQLite stores for the app: 0 in a new database, and 1 after its tables are created
  const hasTables = database.selectValue('PRAGMA user_version')
  if (hasTables) return
  database.transaction(() => {
    database.exec(`${createSql}; PRAGMA user_version = 1`)
  })
}

/** The codes of SQLite's errors for a damaged file (SQLITE_CORRUPT) and for one that is no database (SQLITE_NOTADB). */
const damageCodes = [11, 26]

function isDamagedFileError(error: unknown) {
  const { resultCode } = error as { resultCode: number }
  // the lowest 8 bits are the kind of error, the others its details
  const kind = resultCode & 0xff
  return damageCodes.includes(kind)
}
