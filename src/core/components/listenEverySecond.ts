// All countdowns share one timer. It fires at every full second of the clock, so that all countdowns change at the same moment.
const listeners = new Set<() => void>()
let timer: ReturnType<typeof setTimeout>

function callListenersAtNextSecond() {
  const timeUntilNextSecond = 1000 - (Date.now() % 1000)
  timer = setTimeout(callListeners, timeUntilNextSecond)
}

function callListeners() {
  // start the next timer before the listeners run, so that the timer stops if the last listener removes itself
  callListenersAtNextSecond()
  for (const listener of [...listeners]) listener()
}

/** Calls the listener at every full second of the clock. Returns a function that removes it. */
export function listenEverySecond(listener: () => void) {
  const isFirstListener = !listeners.size
  if (isFirstListener) callListenersAtNextSecond()
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    const wasLastListener = !listeners.size
    if (wasLastListener) clearTimeout(timer)
  }
}
