import { latestMessage } from '#/core/OurSnackbar'

/** What still can be taken back. */
const waiting = new Set<() => void>()

// who closes the app doesn't take back: give requests `isLeaving`, so that they outlive the page
const finishAll = () => {
  for (const finish of [...waiting]) finish()
}
addEventListener('pagehide', finishAll)
// a phone ends an app that was put away without another word
addEventListener('visibilitychange', () => {
  if (!document.hidden || !waiting.size) return
  finishAll()
  // it still offers to take back
  latestMessage.value = undefined
})

/**
 * Work that can be taken back until its time is up, and is done whatever page is open by then. Each call stands for itself:
 *
 *     const undo = undoable(2400, () => removeList(list))
 *     OurSnackbar.snackBarOf(false, 'Lista removida', { seconds: 2, action: { label: 'Desfazer', run: () => undo() && show(list) } })
 *
 * `undo` tells whether it came in time.
 */
export function undoable(wait: number, run: () => unknown) {
  const timer = setTimeout(finish, wait)
  waiting.add(finish)

  function finish() {
    clearTimeout(timer)
    if (waiting.delete(finish)) void run()
  }

  return () => {
    clearTimeout(timer)
    return waiting.delete(finish)
  }
}
