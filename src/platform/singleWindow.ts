import { isNativeApp } from './shell'

/** A window gets this `window.name` when a newer one replaces it. The name survives a reload. */
const replacedWindowName = 'left'

/**
 * Makes this the only window of the shop in the browser, because an order in one window could use the payment chosen in another.
 * The older window reloads at once, even during a request. After the reload, it calls this function too, which then waits until
 * the user returns to the older window.
 */
export async function takeOverFromOtherWindows() {
  if (isNativeApp || !navigator.locks) return
  const isOtherWindowInUse = document.hidden || window.name === replacedWindowName
  if (isOtherWindowInUse) await waitUntilUserReturns()
  window.name = '' // removes `replacedWindowName`, because this window now replaces the others
  takeLockUntilPageIsLeft()
  reloadWhenRestoredFromMemory()
}

/** The back button may bring this page back from memory, with outdated data. */
function reloadWhenRestoredFromMemory() {
  addEventListener('pageshow', ({ persisted }) => {
    if (persisted) location.reload()
  })
}

/** Takes the lock that only one window of the shop can have. The older window that had the lock reloads. */
function takeLockUntilPageIsLeft() {
  const untilPageIsLeft = new Promise(resolve => addEventListener('pagehide', resolve))
  // if a newer window steals the lock in the same way, this request fails with an `AbortError`
  navigator.locks.request('window', { steal: true }, () => untilPageIsLeft).catch(reloadIfNewerWindowOpened)
}

function reloadIfNewerWindowOpened(error: Error) {
  // A newer window steals this window's lock, which causes an `AbortError`. Any other error means that the browser blocks locks.
  const hasNewerWindow = error.name === 'AbortError'
  if (!hasNewerWindow) return
  // after the reload, `takeOverFromOtherWindows` finds this name, and doesn't start the app until the user returns to this window
  window.name = replacedWindowName
  location.reload()
}

const waitUntilUserReturns = () =>
  new Promise<void>(resolve => {
    // This window may stay visible beside a newer one. A click in this window shows that the user wants to use it again. (`focus`
    // doesn't show that, because a reload causes it too.)
    addEventListener('click', () => resolve())
    // the user may also return to this window's tab
    addEventListener('visibilitychange', () => {
      if (!document.hidden) resolve()
    })
  })
