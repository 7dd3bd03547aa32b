import { isNativeApp } from './shell'

/**
 * Reloads the page after some code couldn't be loaded. Only a reload finds the files of a new version, and many browsers
 * don't request a failed file again before a reload. If the server doesn't answer, the page stays as it is, because the
 * browser would show its own error page. The installed app contains all files, so it never reloads.
 */
export async function reloadApp() {
  if (isNativeApp) return
  const canReload = await canLoadPage()
  if (canReload) location.reload()
}

async function canLoadPage() {
  try {
    const page = await fetch('/', { cache: 'no-store', signal: AbortSignal.timeout(10_000) })
    // the connection may break before the whole page has arrived
    const text = await page.text()
    return page.ok && text !== ''
  } catch {
    return false
  }
}
