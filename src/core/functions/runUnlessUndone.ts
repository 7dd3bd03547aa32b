import { snackbarMessage } from '#/core/OurSnackbar'

/** For each work that can still be undone, the function that runs it at once. */
const pending = new Set<() => void>()

const runAllPending = () => {
  for (const runNow of [...pending]) runNow()
}

// Closing the app doesn't undo anything. The requests need `keepalive`, otherwise the browser cancels them with the page.
addEventListener('pagehide', runAllPending)

// A phone may end an app in the background without a `pagehide` event.
addEventListener('visibilitychange', () => {
  if (!document.hidden || !pending.size) return
  runAllPending()
  // the notice still has the button to undo, which can't do anything now
  snackbarMessage.value = undefined
})

/**
 * Runs work after `wait` milliseconds, unless the customer undoes it before. It runs even if they have left the page.
 *
 *     const undo = runUnlessUndone(2400, () => removeList(list))
 *     const action = { label: 'Desfazer', run: () => undo() && show(list) }
 *     OurSnackbar.snackBarOf(false, 'Lista removida', { seconds: 2, action })
 *
 * `undo()` returns false if it comes too late.
 */
export function runUnlessUndone(wait: number, run: () => unknown) {
  const timer = setTimeout(runNow, wait)
  pending.add(runNow)

  function runNow() {
    clearTimeout(timer)
    if (pending.delete(runNow)) void run()
  }

  return () => {
    clearTimeout(timer)
    return pending.delete(runNow)
  }
}
