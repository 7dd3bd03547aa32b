import { decrypted, encrypted } from '#/core/functions/Functions'
import { openDatabase } from '#/platform/database'
import { lastingStorage } from '#/platform/lastingStorage'

const login = () => openDatabase('login_db.db', 'CREATE TABLE login(codCliente TEXT)')

/**
 * Stores the code of the customer who is signed in on this phone, enciphered. The database takes half a second to open, so a
 * start reads the note `login`, which has the same text:
 *
 * | note   | who is signed in                                      |
 * | ------ | ----------------------------------------------------- |
 * | a code | this customer                                         |
 * | empty  | nobody                                                |
 * | none   | whoever the table names: the phone has lost its notes |
 */
export const LoginSqlite = {
  /** Returns undefined if nobody is signed in. */
  async read() {
    if (lastingStorage.get('login') === undefined) {
      const enciphered = await LoginSqlite.readTable()
      // not if somebody has signed in or out meanwhile
      if (enciphered && lastingStorage.get('login') === undefined) lastingStorage.set('login', enciphered)
    }
    return customerCode(lastingStorage.get('login'))
  },

  async readTable() {
    const [row] = await login().query('SELECT codCliente FROM login')
    return row?.codCliente as string | null | undefined
  },

  async save(code: number) {
    const enciphered = encrypted(String(code))
    lastingStorage.set('login', enciphered)
    await login().run('INSERT OR REPLACE INTO login(rowid, codCliente) VALUES (1, ?)', [enciphered])
  },

  /** Empties the table. `UserController` has emptied the note by then, because this code may still have to load. */
  remove: () => login().run('DELETE FROM login'),
}

function customerCode(enciphered?: string) {
  if (!enciphered) return
  try {
    const code = Number(decrypted(enciphered))
    return Number.isInteger(code) ? code : undefined
  } catch {
    // enciphered with a key that the app no longer has
    return undefined
  }
}
