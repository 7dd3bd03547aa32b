export function randomId(): string {
  if (crypto.randomUUID) return crypto.randomUUID()
  // browsers have no `randomUUID` on plain http, for example when a phone loads the app from a developer's computer
  const bytes = [...crypto.getRandomValues(new Uint8Array(16))]
  return bytes.map(byte => byte.toString(16).padStart(2, '0')).join('')
}
