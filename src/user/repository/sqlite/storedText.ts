import { openDatabase } from '#/platform/database'
import { randomId } from '#/platform/randomId'
import { storage } from '#/platform/storage'

/**
 * A database that holds one text.
 *
 * The start of the app can't wait for the databases, which open after half a second: the browser's storage has a copy that is
 * read at once. While a value is written, the copy is a mark, unlike any other, with the value behind it: whoever leaves the page
 * before the database has it still finds it. A mark alone, from an earlier version, says "ask the database".
 */
export function storedText(file: string, table: string, column: string) {
  const open = () => openDatabase(file, `CREATE TABLE ${table}(${column} TEXT)`)
  /** The copy that this run has made and the database hasn't got yet. */
  let latest = ''

  async function readDatabase(onCorrection?: () => void) {
    const copy = storage.get(file)
    const [row] = await open().query(`SELECT ${column} FROM ${table}`)
    const value = (row?.[column] ?? null) as string | null
    const stored = JSON.stringify(value)
    if (copy !== stored && copy !== latest && storage.get(file) === copy) {
      // what was removed has left an empty row: without any the phone has tidied up, and the copy counts
      if (!row && copy?.startsWith('"')) void write(JSON.parse(copy)).catch(() => {})
      else {
        storage.set(file, stored)
        onCorrection?.()
      }
    }
    return value ?? undefined
  }

  async function write(value: string | null) {
    const mine = `?${randomId()} ${JSON.stringify(value)}`
    latest = mine
    storage.set(file, mine)
    await open().run(`INSERT OR REPLACE INTO ${table}(rowid, ${column}) VALUES (1, ?)`, [value])
    // a later one settles the copy itself
    if (latest !== mine) return
    latest = ''
    storage.set(file, JSON.stringify(value))
  }

  return {
    /** None when nothing is stored. What it gave may turn out to be old. */
    async read(onCorrection?: () => void) {
      const copy = storage.get(file) ?? 'null'
      const [, unwritten] = copy.match(/^\?\S+ (.*)/s) ?? []
      if (unwritten) {
        const value = JSON.parse(unwritten) as string | null
        if (copy !== latest) write(value).catch(() => {})
        return value ?? undefined
      }
      if (copy.startsWith('?')) return readDatabase()
      // the browser may lose its latest copies when the phone ends the app: once the start is over, the database corrects them
      setTimeout(() => readDatabase(onCorrection).catch(() => {}), 3000)
      return (JSON.parse(copy) as string | null) ?? undefined
    },
    save: (value: string) => write(value),
    remove: () => write(null),
  }
}
