import { openDatabase } from '#/platform/database'
import { randomId } from '#/platform/randomId'

/**
 * A database that holds one value.
 *
 * The start of the app can't wait for the databases, which open after half a second: the browser's storage has a copy that is
 * read at once. While a value is written, the copy is a mark, unlike any other, with the value behind it: whoever leaves the page
 * before the database has it still finds it. A mark alone says "ask the database".
 */
export function storedValue<T extends string | number>(file: string, table: string, column: string, type: 'TEXT' | 'INTEGER') {
  const open = () => openDatabase(file, 1, `CREATE TABLE ${table}(${column} ${type})`)
  const mark = () => `?${randomId()}`
  /** The copy that this tab has made and the database hasn't got yet. */
  let latest = ''

  async function readDatabase() {
    const copy = localStorage.getItem(file)
    const [row] = await (await open()).query(`SELECT ${column} FROM ${table}`)
    const value = (row?.[column] ?? null) as T | null
    if (copy !== latest && localStorage.getItem(file) === copy) localStorage.setItem(file, JSON.stringify(value))
    return value ?? undefined
  }

  async function write(value: T | null) {
    const mine = `${mark()} ${JSON.stringify(value)}`
    latest = mine
    localStorage.setItem(file, mine)
    const database = await open()
    if (value === null) await database.run(`DELETE FROM ${table}`)
    else await database.run(`INSERT OR REPLACE INTO ${table}(rowid, ${column}) VALUES (1, ?)`, [value])
    // a later one settles the copy itself
    if (latest !== mine) return
    latest = ''
    // who wrote last is uncertain when another tab has left its mark meanwhile
    localStorage.setItem(file, localStorage.getItem(file) === mine ? JSON.stringify(value) : mark())
  }

  return {
    /** None when nothing is stored. */
    async read() {
      const copy = localStorage.getItem(file) ?? 'null'
      const [, unwritten] = copy.match(/^\?\S+ (.*)/s) ?? []
      if (unwritten) {
        const value = JSON.parse(unwritten) as T | null
        if (copy !== latest) write(value).catch(() => {})
        return value ?? undefined
      }
      if (copy.startsWith('?')) return readDatabase()
      // the browser may lose its latest copies when the phone ends the app: once the start is over, the database corrects them
      setTimeout(() => readDatabase().catch(() => {}), 3000)
      return (JSON.parse(copy) as T | null) ?? undefined
    },
    save: (value: T) => write(value),
    remove: () => write(null),
  }
}

export function storedFlag(file: string, table: string, column: string) {
  const { read, save } = storedValue<number>(file, table, column, 'INTEGER')
  return {
    /** None when there was no choice yet. */
    async read() {
      const value = await read()
      return value === undefined ? undefined : value !== 0
    },
    save: (flag: boolean) => save(Number(flag)),
  }
}
