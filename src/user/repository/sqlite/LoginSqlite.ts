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
  /** Returns undefined if nobody is signed in. */
  async readCustomerCode() {
    // After a sign-out, the text is empty. If it is missing, the phone has deleted it, or nobody has signed in yet.
    const isLoginMissing = () => durableStorage.get('login') === undefined
    if (isLoginMissing()) {
      const encryptedCode = await LoginSqlite.readEncryptedCode()
      // if somebody has signed in or out meanwhile, their new text must stay
      if (encryptedCode && isLoginMissing()) durableStorage.set('login', encryptedCode)
    }
    return decryptCode(durableStorage.get('login'))
  },

  async readEncryptedCode() {
    const [row] = await openLoginDatabase().query('SELECT codCliente FROM login')
    return row?.codCliente as string | null | undefined
  },

  async save(code: number) {
    const encryptedCode = encrypted(String(code))
    durableStorage.set('login', encryptedCode)
    // always the same row, so that the code of an earlier customer is replaced
    await openLoginDatabase().run('INSERT OR REPLACE INTO login(rowid, codCliente) VALUES (1, ?)', [encryptedCode])
  },

  /**
   * Removes the code only from the database. `UserController` itself empties the text in `durableStorage`, because this module
   * may not be loaded yet.
   */
  remove: () => openLoginDatabase().run('DELETE FROM login'),
}

function decryptCode(encryptedCode?: string) {
  if (!encryptedCode) return undefined
  try {
    const code = Number(decrypted(encryptedCode))
    return Number.isInteger(code) ? code : undefined
  } catch {
    // the text is damaged, or was encrypted with another key
    return undefined
  }
}
