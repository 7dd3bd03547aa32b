// All countdowns share one timer. It fires at every full second of the clock, so that all countdowns change at the same moment.
const listeners = new Set<() => void>()
let timer: ReturnType<typeof setTimeout>

function startTimer() {
  const timeUntilNextSecond = 1000 - (Date.now() % 1000)
  timer = setTimeout(() => {
    // Start the next timer first: a listener may remove the last listener, which stops `timer`. A timer that started after that
    // would run for ever.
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
