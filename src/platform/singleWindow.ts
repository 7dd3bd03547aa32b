import { isNativeApp } from './shell'

/** A window gets this `window.name` when a newer one replaces it. The name survives a reload. */
const replacedName = 'left'

/**
 * Makes this the only window of the shop in the browser, because an order in one window could use the payment chosen in another.
 * The older window reloads at once, even during a request. It then waits in this function until its user returns to it.
 */
export async function takeOverFromOtherWindows() {
  if (isNativeApp || !navigator.locks) return
  const isReplaced = window.name === replacedName
  if (document.hidden || isReplaced) await waitUntilUserReturns()
  // this window is the newest now: delete the mark that another one has replaced it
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
  const hasNewerWindow = name === 'AbortError'
  // A browser that blocks site data refuses every lock, with another error. That doesn't mean that there is a newer window.
  if (!hasNewerWindow) return
  // the reloaded page finds this name, and waits until its user returns
  window.name = replacedName
  location.reload()
}

/**
 * Waits until the user switches to this window, or clicks in it if it has stayed visible beside the newer one. It ignores `focus`
 * events, because a reload causes one too.
 */
const waitUntilUserReturns = () =>
  new Promise<void>(resolve => {
    addEventListener('click', () => resolve())
    addEventListener('visibilitychange', () => {
      if (!document.hidden) resolve()
    })
  })
