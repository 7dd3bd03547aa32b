import { isNativeApp } from './shell'

/**
 * Reloads the page after some code couldn't be loaded. Only a reload finds the files of a new version, and many browsers
 * don't request a failed file again before a reload.
 */
export async function reloadApp() {
  // the installed app contains all its files, so a reload wouldn't find any new ones
  if (isNativeApp) return
  const isServerAvailable = await canLoadStartPage()
  // without the server, the browser would show its own error page
  if (isServerAvailable) location.reload()
}

async function canLoadStartPage() {
  try {
    const page = await fetch('/', { cache: 'no-store', signal: AbortSignal.timeout(10_000) })
    // read the whole page, because the connection may still break after the first part has arrived
    const text = await page.text()
    return page.ok && text !== ''
  } catch {
    return false
  }
}
