import { cbc, ecb } from '@noble/ciphers/aes.js'
import { Environment } from '#/core/settings'
import { hasNetwork } from '#/platform/network'
import { fromBase64 } from './fromBase64'

/** Encrypts a text and returns Base64. `islogin` uses the key for passwords instead of the general one. */
export function encrypted(text: string, { islogin = false } = {}) {
  const key = islogin ? Environment.cipherLoginKey : Environment.cipherGeneralKey
  return toBase64(createStoreCipher(key).encrypt(toBytes(text)))
}

/** Decrypts Base64 with the general key. Throws if the text isn't Base64 or can't be decrypted. */
export function decrypted(base64: string) {
  return toText(createStoreCipher(Environment.cipherGeneralKey).decrypt(fromBase64(base64)))
}

/** Decrypts the partner's code in a link such as "/parceiro/x7Kq…". Throws if it wasn't encrypted with the store's key. */
export function decryptPartnerCode(segment: string) {
  const cipher = ecb(toBytes(Environment.cipherLinkKey))
  // in an address, Base64 has "-" and "_" in place of "+" and "/", so put the usual characters back
  const base64 = segment.replaceAll('-', '+').replaceAll('_', '/')
  return toText(cipher.decrypt(fromBase64(base64)))
}

export const testNetwork = hasNetwork

const createStoreCipher = (key: string) => cbc(toBytes(key), toBytes(Environment.cipherIv))

const toBytes = (text: string) => new TextEncoder().encode(text)
const toText = (bytes: Uint8Array) => new TextDecoder('utf-8', { fatal: true }).decode(bytes)
const toBase64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))
