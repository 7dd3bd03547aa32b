import { createCipheriv, createDecipheriv } from 'node:crypto'
import { environment } from '../environment'

/** The login key encrypts passwords, the general key everything else. */
type Key = 'login' | 'general'

const getKey = (key: Key) => environment[key === 'login' ? 'CIPHER_LOGIN_KEY' : 'CIPHER_GENERAL_KEY']!

export function encrypt(text: string, key: Key = 'general') {
  const cipher = createCipheriv('aes-128-cbc', getKey(key), environment.CIPHER_IV!)
  return cipher.update(text, 'utf8', 'base64') + cipher.final('base64')
}

/** Returns undefined if the text wasn't encrypted with this key. */
export function decrypt(text: unknown, key: Key = 'general') {
  try {
    const decipher = createDecipheriv('aes-128-cbc', getKey(key), environment.CIPHER_IV!)
    return decipher.update(String(text), 'base64', 'utf8') + decipher.final('utf8')
  } catch {
    return undefined
  }
}
