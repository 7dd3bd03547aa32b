import { isNativeApp } from './shell'

/** Names the window that was left for a newer one: it keeps its name through a reload. */
const replacedName = 'left'

/**
 * A phone opens the shop once, and so does a browser: the newest window takes over, since two would order with each other's
 * payment. The older one reloads at once, whatever it was about to send, and stays on the load page until its user is back.
 */
export async function takeOverFromOtherWindows() {
  if (isNativeApp || !navigator.locks) return
  if (document.hidden || window.name === replacedName) await waitUntilUserReturns()
  window.name = ''
  const pageIsLeft = new Promise(resolve => addEventListener('pagehide', resolve))
  navigator.locks
    .request('window', { steal: true }, () => pageIsLeft)
    .catch(({ name }) => {
      // only this error means that a newer window has taken over: a browser that blocks site data refuses every lock
      if (name !== 'AbortError') return
      window.name = replacedName
      location.reload()
    })
  // the way back may show an earlier page as it was: it knows nothing of the later ones
  addEventListener('pageshow', ({ persisted }) => persisted && location.reload())
}

/** Not by `focus`: a reload brings that too. */
const waitUntilUserReturns = () =>
  new Promise<void>(resolve => {
    addEventListener('visibilitychange', () => document.hidden || resolve())
    addEventListener('click', () => resolve())
  })
