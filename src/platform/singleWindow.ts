import { isNativeApp } from './shell'

/** The name of a window that a newer one has replaced. A window keeps its name when it reloads. */
const replacedName = 'left'

/**
 * Makes this the only window of the shop in the browser: two windows could order with each other's payment. The older window
 * reloads at once, whatever it was about to send. It then waits here, on the load page, until its user returns to it.
 */
export async function takeOverFromOtherWindows() {
  if (isNativeApp || !navigator.locks) return
  const isReplaced = window.name === replacedName
  if (document.hidden || isReplaced) await waitUntilUserReturns()
  window.name = ''
  const pageIsLeft = new Promise(resolve => addEventListener('pagehide', resolve))
  navigator.locks
    .request('window', { steal: true }, () => pageIsLeft)
    .catch(({ name }) => {
      // any other error comes from a browser that blocks site data: it refuses every lock
      const hasNewerWindow = name === 'AbortError'
      if (!hasNewerWindow) return
      window.name = replacedName
      location.reload()
    })
  // the back button may bring this page back from memory, without anything that has happened since
  addEventListener('pageshow', ({ persisted }) => persisted && location.reload())
}

/** Doesn't listen for `focus`, because a reload triggers that as well. */
const waitUntilUserReturns = () =>
  new Promise<void>(resolve => {
    addEventListener('visibilitychange', () => document.hidden || resolve())
    addEventListener('click', () => resolve())
  })
