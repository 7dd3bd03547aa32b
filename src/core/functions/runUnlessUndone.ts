import { snackbarMessage } from '#/core/OurSnackbar'

/** The changes that are still waiting, because the customer may undo them. Each function makes its change now. */
const pending = new Set<() => void>()

const runAllPending = () => {
  for (const runNow of [...pending]) runNow()
}

// If the customer closes the app, the work runs at once. Its requests need `keepalive`, otherwise they end with the page.
addEventListener('pagehide', runAllPending)

// A phone may end an app in the background without a `pagehide` event.
addEventListener('visibilitychange', () => {
  if (!document.hidden || !pending.size) return
  runAllPending()
  // hides the notice, because its button can't undo anything any more
  snackbarMessage.value = undefined
})

/**
 * Runs work after `wait` milliseconds, unless the customer undoes it before. It also runs if they have left the page.
 *
 *     const undo = runUnlessUndone(2400, () => removeList(list))
 *     const action = { label: 'Desfazer', run: () => undo() && show(list) }
 *     showInfo('Lista removida', { seconds: 2, action })
 *
 * `undo()` returns false if it comes too late.
 */
export function runUnlessUndone(wait: number, run: () => unknown) {
  const timer = setTimeout(runNow, wait)
  pending.add(runNow) // `runAllPending` calls it if the customer leaves the app

  function runNow() {
    const wasWaiting = stopWaiting()
    if (wasWaiting) void run()
  }

  function stopWaiting() {
    clearTimeout(timer)
    const wasWaiting = pending.delete(runNow)
    return wasWaiting // false if the work has already run or been undone
  }

  return stopWaiting // work that hasn't run yet is undone by not running it
}
