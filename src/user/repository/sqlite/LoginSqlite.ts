import { decrypted, encrypted } from '#/core/functions/Functions'
import { storedValue } from './storedValue'

const login = storedValue<string>('login_db.db', 'login', 'codCliente', 'TEXT')

/** The code of the customer who is signed in on this phone, stored enciphered. */
export const LoginSqlite = {
  async read() {
    const enciphered = await login.read()
    return enciphered === undefined ? undefined : customerCode(enciphered)
  },
  save: (code: number) => login.save(encrypted(String(code))),
  remove: login.remove,
}

function customerCode(enciphered: string) {
  try {
    const code = Number(decrypted(enciphered))
    return Number.isInteger(code) ? code : undefined
  } catch {
    // enciphered with a key that the app no longer has
    return undefined
  }
}
