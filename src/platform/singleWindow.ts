import { isNativeApp } from './shell'

/** A replaced window gets this `window.name` before it reloads. After the reload, the name tells it to wait for the user. */
const replacedWindowName = 'left'

/**
 * Makes this the only window of the shop in the browser, because an order in one window could use the payment chosen in another.
 * An older window reloads at once, even during a request. It then waits in this function until the user returns to it. Otherwise
 * the two windows would replace each other again and again.
 */
export async function takeOverFromOtherWindows() {
  if (isNativeApp || !navigator.locks) return
  const isOtherWindowInUse = document.hidden || window.name === replacedWindowName
  if (isOtherWindowInUse) await waitUntilUserReturns()
  window.name = '' // removes `replacedWindowName`, because this window now replaces the others
  takeLockUntilPageIsLeft()
  reloadWhenRestoredFromMemory()
}

/** If the customer comes back from another website, the browser may restore the whole app from memory, with outdated data. */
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
    // If this window is visible beside the newer one, a click in this window shows that the user wants to use it again. (`focus`
    // doesn't show that, because the reload of this window causes `focus` too.)
    addEventListener('click', () => resolve())
    // if this window is a hidden tab, the user needn't click: the wait ends when they switch to the tab
    addEventListener('visibilitychange', () => {
      if (!document.hidden) resolve()
    })
  })
