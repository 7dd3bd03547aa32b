import { snackbarMessage } from '#/core/OurSnackbar'

/** What still can be taken back. */
const pending = new Set<() => void>()

// who closes the app doesn't take back: give requests `keepalive`, so that they outlive the page
const runAllPending = () => {
  for (const finish of [...pending]) finish()
}
addEventListener('pagehide', runAllPending)
// a phone ends an app that was put away without another word
addEventListener('visibilitychange', () => {
  if (!document.hidden || !pending.size) return
  runAllPending()
  // it still offers to take back
  snackbarMessage.value = undefined
})

/**
 * Work that can be taken back until its time is up, and is done whatever page is open by then. Each call stands for itself:
 *
 *     const undo = undoable(2400, () => removeList(list))
 *     OurSnackbar.snackBarOf(false, 'Lista removida', { seconds: 2, action: { label: 'Desfazer', run: () => undo() && show(list) } })
 *
 * `undo` tells whether it came in time.
 */
export function runUnlessUndone(wait: number, run: () => unknown) {
  const timer = setTimeout(finish, wait)
  pending.add(finish)

  function finish() {
    clearTimeout(timer)
    if (pending.delete(finish)) void run()
  }

  return () => {
    clearTimeout(timer)
    return pending.delete(finish)
  }
}
