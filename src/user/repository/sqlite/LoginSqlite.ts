import { decrypted, encrypted } from '#/core/functions/Functions'
import { storedText } from './storedText'

const login = storedText('login_db.db', 'login', 'codCliente')

/** The code of the customer who is signed in on this phone, stored enciphered. */
export const LoginSqlite = {
  async read(onCorrection?: () => void) {
    const enciphered = await login.read(onCorrection)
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
