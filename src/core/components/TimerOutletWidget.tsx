import { type ReactNode, useEffect, useEffectEvent, useSyncExternalStore } from 'react'
import { splitIntoHoursMinutesSeconds } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { listenEverySecond } from './listenEverySecond'

type Props = {
  /** The end time as a timestamp in milliseconds. */
  end: number
  /** Runs once: at the end time, or immediately if that has already passed. */
  onEnd?: () => void
  contentAfterEnd?: ReactNode
  /** Gets the remaining time: "2 dias", or "05:03:09" on the last day. */
  children: (timeLeft: string) => ReactNode
}

/** Counts down to any end time, not only to the end of an offer of the outlet. */
export function TimerOutletWidget({ end, onEnd, contentAfterEnd, children }: Props) {
  const timeLeft = useSyncExternalStore(listenEverySecond, () => formatTimeLeft(end))
  const isOver = timeLeft === undefined
  const handleEnd = useEffectEvent(() => onEnd?.())

  // biome-ignore lint/correctness/useExhaustiveDependencies: `onEnd` must run again for a new end time
  useEffect(() => {
    if (isOver) handleEnd()
  }, [isOver, end])

  return isOver ? contentAfterEnd : children(timeLeft)
}

/** Returns the time between `now` and `end`: "2 dias", or "05:03:09" on the last day. Undefined after the end. */
export function formatTimeLeft(end: number, now = shopNow()) {
  const secondsLeft = Math.ceil((end - now) / 1000)
  const hasTimeLeft = secondsLeft > 0 // false for NaN too
  if (!hasTimeLeft) return undefined
  const days = Math.floor(secondsLeft / 86_400)
  if (days) return `${days} ${days === 1 ? 'dia' : 'dias'}`
  return splitIntoHoursMinutesSeconds(secondsLeft).join(':')
}
