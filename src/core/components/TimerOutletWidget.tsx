import { type ReactNode, useEffect, useEffectEvent, useSyncExternalStore } from 'react'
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
  const isOver = !timeLeft
  const handleEnd = useEffectEvent(() => onEnd?.())

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new end time must call `onEnd` again
  useEffect(() => {
    if (isOver) handleEnd()
  }, [isOver, end])

  return isOver ? ended : children(timeLeft)
}

/** Returns the time between `now` and `end`: "2 dias", or "05:03:09" on the last day. Empty from the end on, and for NaN. */
export function formatTimeLeft(end: number, now = shopNow()) {
  const seconds = Math.ceil((end - now) / 1000)
  if (!(seconds > 0)) return ''
  const days = Math.floor(seconds / 86_400)
  if (days) return `${days} ${days === 1 ? 'dia' : 'dias'}`
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
  return parts.map(part => String(part).padStart(2, '0')).join(':')
}

// All countdowns share one timer. It runs at every full second, so that they change at the same time.
const listeners = new Set<() => void>()
let timer: ReturnType<typeof setTimeout>

function callListenersEverySecond() {
  const untilNextSecond = 1000 - (Date.now() % 1000)
  timer = setTimeout(() => {
    callListenersEverySecond()
    for (const listener of [...listeners]) listener()
  }, untilNextSecond)
}

function listenEverySecond(listener: () => void) {
  if (!listeners.size) callListenersEverySecond()
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    if (!listeners.size) clearTimeout(timer)
  }
}
