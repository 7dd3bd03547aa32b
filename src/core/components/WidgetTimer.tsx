import { type ReactNode, useSyncExternalStore } from 'react'

/** Hours, minutes and seconds until midnight, and the clock's current millisecond. */
export type Counter = readonly [hours: number, minutes: number, seconds: number, millisecond: number]

const readClock = (): Counter => {
  const now = new Date()
  return [23 - now.getHours(), 59 - now.getMinutes(), 59 - now.getSeconds(), now.getMilliseconds()]
}

// One clock for all that show it: it runs from the first listener to the last.
const listeners = new Set<() => void>()
let counter = readClock()
let timer: ReturnType<typeof setInterval>

function tick() {
  counter = readClock()
  for (const listener of listeners) listener()
}

function listen(listener: () => void) {
  if (!listeners.size) {
    counter = readClock()
    timer = setInterval(tick, 50)
  }
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    if (!listeners.size) clearInterval(timer)
  }
}

/** Draws the time that is left of today's offers, some twenty times a second: keep what is inside small. */
export function WidgetTimer({ children }: { children: (counter: Counter) => ReactNode }) {
  return children(useSyncExternalStore(listen, () => counter))
}
