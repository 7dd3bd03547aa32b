import { type ReactNode, useEffect, useEffectEvent, useSyncExternalStore } from 'react'
import { splitTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'

type Props = {
  /** The end time as a timestamp in milliseconds. */
  end: number
  /** Runs once: at the end time, or immediately if that has already passed. */
  onEnd?: () => void
  /** Shown after the end time. */
  ended?: ReactNode
  /** Gets the remaining time: "2 dias", or "05:03:09" on the last day. */
  children: (timeLeft: string) => ReactNode
}

/** Counts down to an end time. */
export function TimerOutletWidget({ end, onEnd, ended, children }: Props) {
  const timeLeft = useSyncExternalStore(listenEverySecond, () => formatTimeLeft(end))
  const isOver = timeLeft === ''
  const handleEnd = useEffectEvent(() => onEnd?.())

  // biome-ignore lint/correctness/useExhaustiveDependencies: `onEnd` must run again for a new end time
  useEffect(() => {
    if (isOver) handleEnd()
  }, [isOver, end])

  return isOver ? ended : children(timeLeft)
}

/** Returns the time between `now` and `end`: "2 dias", or "05:03:09" on the last day. Empty after the end. */
export function formatTimeLeft(end: number, now = shopNow()) {
  const secondsLeft = Math.ceil((end - now) / 1000)
  if (!(secondsLeft > 0)) return '' // also for NaN
  const days = Math.floor(secondsLeft / 86_400)
  if (days) return `${days} ${days === 1 ? 'dia' : 'dias'}`
  return splitTime(secondsLeft).join(':')
}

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
function listenEverySecond(listener: () => void) {
  const isFirstListener = !listeners.size
  if (isFirstListener) callListenersEverySecond()
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    const wasLastListener = !listeners.size
    if (wasLastListener) clearTimeout(timer)
  }
}
