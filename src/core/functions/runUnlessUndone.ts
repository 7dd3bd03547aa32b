import { snackbarMessage } from '#/core/OurSnackbar'

/** The work that is waiting, because the customer may still undo it. Calling one of these functions runs its work at once. */
const pending = new Set<() => void>()

const runAllPending = () => {
  for (const runIfPending of [...pending]) runIfPending()
}

// If the customer closes the app, all work that is still waiting runs at once. Its requests need `keepalive`, otherwise they end
// with the page.
addEventListener('pagehide', runAllPending)

// A phone may end an app in the background without a `pagehide` event, so the waiting work already runs when the app is hidden.
addEventListener('visibilitychange', () => {
  if (!document.hidden || !pending.size) return
  runAllPending()
  // hides the notice, because its button can't undo anything any more
  snackbarMessage.value = undefined
})

/**
 * Runs work after `wait` milliseconds, unless the customer undoes it before. If they leave the app, it runs at once.
 *
 *     const undo = runUnlessUndone(2400, () => removeList(list)) // a little longer than the notice is visible
 *     const action = { label: 'Desfazer', run: () => undo() && show(list) }
 *     showInfo('Lista removida', { seconds: 2, action })
 *
 * `undo()` returns false if it comes too late.
 */
export function runUnlessUndone(wait: number, run: () => unknown) {
  function runIfPending() {
    const wasPending = pending.delete(runIfPending) // false if the work has already run or been undone
    if (wasPending) void run()
  }
  pending.add(runIfPending) // if the customer leaves the app before the timer fires, `runAllPending` runs the work
  setTimeout(runIfPending, wait)

  const undo = () => pending.delete(runIfPending)
  return undo
}
