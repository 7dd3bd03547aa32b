// All countdowns share one timer. It ends at every full second of the clock, so that all of them change at the same moment.
const listeners = new Set<() => void>()
let timer: ReturnType<typeof setTimeout>

function startTimer() {
  const timeUntilNextSecond = 1000 - (Date.now() % 1000)
  timer = setTimeout(() => {
    // start the next timer first, so that it can still be stopped if the last listener is removed during these calls
    startTimer()
    for (const listener of [...listeners]) listener()
  }, timeUntilNextSecond)
}

/** Calls the listener at every full second of the clock. Returns a function that removes it. */
export function listenEverySecond(listener: () => void) {
  const isFirstListener = !listeners.size
  if (isFirstListener) startTimer()
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    const wasLastListener = !listeners.size
    if (wasLastListener) clearTimeout(timer)
  }
}
