// All countdowns share one timer. It fires at every full second of the clock, so that all countdowns change at the same moment.
const listeners = new Set<() => void>()
let timer: ReturnType<typeof setTimeout>

function startTimer() {
  const timeUntilNextSecond = 1000 - (Date.now() % 1000)
  timer = setTimeout(callListeners, timeUntilNextSecond)
}

function callListeners() {
  // Start the next timer before the listeners run. If the last one removes itself now, that also stops this timer.
  startTimer()
  for (const listener of [...listeners]) listener()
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
