import { isNativeApp } from './shell'

/** A window gets this `window.name` when a newer one replaces it. The name survives a reload. */
const replacedName = 'left'

/**
 * Makes this the only window of the shop in the browser, because an order in one window could use the payment chosen in another.
 * The older window reloads at once, even during a request. Its new start calls this function too, and waits here until the user
 * returns to that window.
 */
export async function takeOverFromOtherWindows() {
  if (isNativeApp || !navigator.locks) return
  // `reloadIfNewerWindowOpened` has set this window name before the reload
  const isReplaced = window.name === replacedName
  // a window that the user doesn't look at must not take over from the one that they are using
  if (document.hidden || isReplaced) await waitUntilUserReturns()
  // this is the newest window now, so delete the name that says that a newer one has replaced it
  window.name = ''
  takeLockUntilPageIsLeft()
  // the back button may bring this page back from memory, with outdated data
  addEventListener('pageshow', ({ persisted }) => {
    if (persisted) location.reload()
  })
}

/** Takes the lock from an older window, which then reloads. Keeps the lock until the customer leaves this page. */
function takeLockUntilPageIsLeft() {
  const untilPageIsLeft = new Promise(resolve => addEventListener('pagehide', resolve))
  // if a newer window steals the lock in the same way, this request fails with an `AbortError`
  navigator.locks.request('window', { steal: true }, () => untilPageIsLeft).catch(reloadIfNewerWindowOpened)
}

function reloadIfNewerWindowOpened({ name }: Error) {
  // A newer window steals this window's lock, which causes an `AbortError`. Any other error means that the browser blocks locks.
  const hasNewerWindow = name === 'AbortError'
  if (!hasNewerWindow) return
  // after the reload, `takeOverFromOtherWindows` finds this name, and doesn't start the app until the user returns to this window
  window.name = replacedName
  location.reload()
}

const waitUntilUserReturns = () =>
  new Promise<void>(resolve => {
    // A window may stay visible beside a newer one: a click in it then shows that the user is back. (`focus` doesn't show that,
    // because a reload causes it too.)
    addEventListener('click', () => resolve())
    addEventListener('visibilitychange', () => {
      if (!document.hidden) resolve()
    })
  })
