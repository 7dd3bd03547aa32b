// All countdowns share one timer. It ends at every full second of the clock, so that all of them change at the same moment.
const listeners = new Set<() => void>()
let timer: ReturnType<typeof setTimeout>

function startTimer() {
  const timeUntilNextSecond = 1000 - (Date.now() % 1000)
  timer = setTimeout(() => {
    // Start the next timer before the calls: one of them may remove the last listener, which stops the timer in `timer`. With the
    // old timer there, the next one would never be stopped.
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
