import type { Database } from '@sqlite.org/sqlite-wasm'

export type Value = string | number | null
export type Row = Record<string, Value>

export interface DatabaseRequest {
  name: string
  version: number
  creation: string
  sql: string
  values: Value[]
}

/** Runs requests on databases that stay open; `open` knows where their files lie. */
export function databaseRunner(open: (name: string) => Database) {
  const opened = new Map<string, Database>()

  function create({ name, version, creation }: DatabaseRequest) {
    const database = open(name)
    try {
      if (!database.selectValue('PRAGMA user_version')) {
        database.transaction(() => void database.exec(`${creation}; PRAGMA user_version = ${version}`))
      }
    } catch (error) {
      database.close()
      throw error
    }
    opened.set(name, database)
    return database
  }

  return (request: DatabaseRequest) => {
    const database = opened.get(request.name) ?? create(request)
    return database.exec({ sql: request.sql, bind: request.values, rowMode: 'object', returnValue: 'resultRows' }) as Row[]
  }
}
