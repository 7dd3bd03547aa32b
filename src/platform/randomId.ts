/** A page at another machine's plain address, such as a phone that looks at a computer's shop, has no `randomUUID`. */
export const randomId = (): string =>
  crypto.randomUUID?.() ??
  [...crypto.getRandomValues(new Uint8Array(16))].map(byte => byte.toString(16).padStart(2, '0')).join('')
