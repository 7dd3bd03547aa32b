import { snackbarMessage } from '#/core/OurSnackbar'

type Work = { run: () => unknown }

/** The work that is waiting, because the customer may still undo it. */
const pending = new Set<Work>()

function runIfPending(work: Work) {
  const wasPending = pending.delete(work) // false if the work has already run or been undone
  if (wasPending) void work.run()
}

function runAllPending() {
  for (const work of [...pending]) runIfPending(work)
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
  const work = { run }
  pending.add(work) // if the customer leaves the app before the timer fires, `runAllPending` runs the work
  setTimeout(() => runIfPending(work), wait)
  const undo = () => pending.delete(work)
  return undo
}
