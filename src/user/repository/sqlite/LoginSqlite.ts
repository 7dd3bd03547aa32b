import { decrypted, encrypted } from '#/core/functions/Functions'
import { openDatabase } from '#/platform/database'
import { durableStorage } from '#/platform/durableStorage'

const openLoginDatabase = () => openDatabase('login_db.db', 'CREATE TABLE login(codCliente TEXT)')

/**
 * Stores the encrypted code of the customer who is signed in on this phone. The database takes half a second to open, so the
 * same text is also in `durableStorage` under "login", where the app reads it at its start:
 *
 * | text in `durableStorage` | who is signed in                                                     |
 * | ------------------------ | -------------------------------------------------------------------- |
 * | a code                   | this customer                                                        |
 * | empty                    | nobody                                                               |
 * | undefined                | the customer in the database: the phone may have deleted the text    |
 */
export const LoginSqlite = {
  /** Returns undefined if nobody is signed in, or if the code can't be decrypted. Throws if the database can't be read. */
  async readCustomerCode() {
    if (isLoginMissing()) await restoreLogin()
    return decryptCustomerCode(durableStorage.get('login'))
  },

  async readEncryptedCode() {
    const [row] = await openLoginDatabase().query('SELECT codCliente FROM login')
    return row?.codCliente as string | null | undefined
  },

  async save(code: number) {
    const encryptedCode = encrypted(String(code))
    durableStorage.set('login', encryptedCode) // the app reads this copy at its start
    // always the same row, so that the code of an earlier customer is replaced
    await openLoginDatabase().run('INSERT OR REPLACE INTO login(rowid, codCliente) VALUES (1, ?)', [encryptedCode])
  },

  /**
   * Removes the customer's code only from the database. `UserController` empties `login` in `durableStorage` itself, so that a
   * sign-out needn't wait until this module is loaded.
   */
  remove: () => openLoginDatabase().run('DELETE FROM login'),
}

/** True if nobody has signed in yet, or if the phone has deleted `login`. After a sign-out, it is an empty text, not missing. */
const isLoginMissing = () => durableStorage.get('login') === undefined

/** Copies `login` from the database to `durableStorage`. */
async function restoreLogin() {
  const encryptedCode = await LoginSqlite.readEncryptedCode()
  // If somebody has signed in or out during the query, `login` has a newer value: don't overwrite that.
  if (encryptedCode && isLoginMissing()) durableStorage.set('login', encryptedCode)
}

function decryptCustomerCode(encryptedCode?: string) {
  if (!encryptedCode) return undefined
  try {
    const code = Number(decrypted(encryptedCode))
    return Number.isInteger(code) ? code : undefined
  } catch {
    // the text is damaged, or was encrypted with another key
    return undefined
  }
}
