/**
 * Returns a random text. A phone that loads the app from a developer's computer over plain http has no `crypto.randomUUID`,
 * so there it is made of random bytes.
 */
export const randomId = (): string =>
  crypto.randomUUID?.() ??
  [...crypto.getRandomValues(new Uint8Array(16))].map(byte => byte.toString(16).padStart(2, '0')).join('')
