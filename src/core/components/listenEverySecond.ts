// All countdowns share one timer. It ends at every full second of the clock, so that all of them change at the same moment.
const listeners = new Set<() => void>()
let timer: ReturnType<typeof setTimeout>

function callListenersEverySecond() {
  const timeUntilNextSecond = 1000 - (Date.now() % 1000)
  timer = setTimeout(() => {
    // set the next timer first, so that it can still be stopped if the last listener is removed during these calls
    callListenersEverySecond()
    for (const listener of [...listeners]) listener()
  }, timeUntilNextSecond)
}

/** Returns a function that removes the listener. */
export function listenEverySecond(listener: () => void) {
  const isFirstListener = !listeners.size
  if (isFirstListener) callListenersEverySecond()
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    const wasLastListener = !listeners.size
    if (wasLastListener) clearTimeout(timer)
  }
}
