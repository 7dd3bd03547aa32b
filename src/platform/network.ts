/** Whether the app's own server answers, with any status. Unit tests have no such server and count as connected. */
export async function hasNetwork() {
  if (import.meta.env.MODE === 'test') return true
  return fetch('/ping', { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(3000) }).then(
    () => true,
    () => false,
  )
}
