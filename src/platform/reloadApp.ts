import { isNativeApp } from './shell'

/**
 * Loads the app anew: only then it knows the files of a newer version, and many browsers remember until then that one
 * could not be had. Its page is asked for before: without an answer the browser would show an error of its own, and what is
 * there stays. A shell has all files.
 */
export async function reloadApp() {
  if (isNativeApp) return
  const page = await fetch('/', { cache: 'no-store', signal: AbortSignal.timeout(10_000) }).catch(() => undefined)
  // the line may be cut before its end
  const text = await page?.text().catch(() => '')
  if (page?.ok && text) location.reload()
}
