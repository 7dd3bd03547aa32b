import { isNativeApp } from './shell'

/** A window gets this `window.name` when a newer one replaces it. The name survives a reload. */
const replacedWindowName = 'left'

/**
 * Makes this the only window of the shop in the browser, because an order in one window could use the payment chosen in another.
 * The older window reloads at once, even during a request. Its new start calls this function too, and waits here until the user
 * returns to that window.
 */
export async function takeOverFromOtherWindows() {
  if (isNativeApp || !navigator.locks) return
  // if a newer window replaces this one, `reloadIfNewerWindowOpened` sets this name and reloads the page
  const isReplaced = window.name === replacedWindowName
  // the user is looking at another window, or has opened a newer one: this window must not take over before they return to it
  if (document.hidden || isReplaced) await waitUntilUserReturns()
  window.name = '' // it isn't replaced any more
  takeLockUntilPageIsLeft()
  reloadWhenRestoredFromMemory()
}

/** The back button may bring this page back from memory, with outdated data. */
function reloadWhenRestoredFromMemory() {
  addEventListener('pageshow', ({ persisted }) => {
    if (persisted) location.reload()
  })
}

/** Takes the lock from an older window, which then reloads. Keeps the lock until the customer leaves this page. */
function takeLockUntilPageIsLeft() {
  const untilPageIsLeft = new Promise(resolve => addEventListener('pagehide', resolve))
  // The request fails if a newer window steals the lock in the same way. This window then reloads, but doesn't take the lock back
  // before the user returns to it.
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
