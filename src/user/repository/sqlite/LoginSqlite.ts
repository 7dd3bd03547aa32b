import { decrypted, encrypted } from '#/core/functions/Functions'
import { openDatabase } from '#/platform/database'
import { durableStorage } from '#/platform/durableStorage'

const storedLogin = () => openDatabase('login_db.db', 'CREATE TABLE login(codCliente TEXT)')

/**
 * Stores the code of the customer who is signed in on this phone, enciphered. The database takes half a second to open, so a
 * start reads the note `storedLogin`, which has the same text:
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
    if (durableStorage.get('login') === undefined) {
      const enciphered = await LoginSqlite.readTable()
      // not if somebody has signed in or out meanwhile
      if (enciphered && durableStorage.get('login') === undefined) durableStorage.set('login', enciphered)
    }
    return decryptCode(durableStorage.get('login'))
  },

  async readTable() {
    const [row] = await storedLogin().query('SELECT codCliente FROM login')
    return row?.codCliente as string | null | undefined
  },

  async save(code: number) {
    const enciphered = encrypted(String(code))
    durableStorage.set('login', enciphered)
    await storedLogin().run('INSERT OR REPLACE INTO login(rowid, codCliente) VALUES (1, ?)', [enciphered])
  },

  /** Empties the table. `UserController` has emptied the note by then, because this code may still have to load. */
  remove: () => storedLogin().run('DELETE FROM login'),
}

function decryptCode(enciphered?: string) {
  if (!enciphered) return
  try {
    const code = Number(decrypted(enciphered))
    return Number.isInteger(code) ? code : undefined
  } catch {
    // enciphered with a key that the app no longer has
    return undefined
  }
}
