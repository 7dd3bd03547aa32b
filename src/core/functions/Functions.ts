import { cbc, ecb } from '@noble/ciphers/aes.js'
import { Environment } from '#/core/settings'
import { hasNetwork } from '#/platform/network'

/** Base64 of the enciphered text. The login key is for the credentials of a sign-in, the general key for all else. */
export function encrypted(text: string, { islogin = false } = {}) {
  return toBase64(createStoreCipher(islogin ? Environment.cipherLoginKey : Environment.cipherGeneralKey).encrypt(toBytes(text)))
}

/** Throws when the text is no Base64 or doesn't decipher with the general key. */
export function decrypted(base64: string) {
  return toText(createStoreCipher(Environment.cipherGeneralKey).decrypt(fromBase64(base64)))
}

/** The partner's code in the path of a "parceiro" link. Throws when the store didn't encipher it. */
export function decryptPartnerCode(segment: string) {
  const cipher = ecb(toBytes(Environment.cipherLinkKey))
  return toText(cipher.decrypt(fromBase64(segment.replaceAll('-', '+').replaceAll('_', '/'))))
}

export const testNetwork = hasNetwork

const createStoreCipher = (key: string) => cbc(toBytes(key), toBytes(Environment.cipherIv))

const toBytes = (text: string) => new TextEncoder().encode(text)
const toText = (bytes: Uint8Array) => new TextDecoder('utf-8', { fatal: true }).decode(bytes)
const toBase64 = (bytes: Uint8Array) => btoa(String.fromCharCode(...bytes))
const fromBase64 = (base64: string) => Uint8Array.from(atob(base64), character => character.charCodeAt(0))
