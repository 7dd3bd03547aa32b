import { type ReactNode, useEffect, useEffectEvent, useSyncExternalStore } from 'react'
import { shopNow } from '#/core/functions/shopNow'

type Props = {
  /** The moment in milliseconds. */
  end: number
  /** Told once, also when the moment has long passed. */
  onEnd?: () => void
  /** Stands there from the end on. */
  ended?: ReactNode
  /** Draws the time left: "2 dias", in the last day "05:03:09". */
  children: (left: string) => ReactNode
}

/** Counts down to a moment. */
export function TimerOutletWidget({ end, onEnd, ended, children }: Props) {
  const left = useSyncExternalStore(listenToSeconds, () => formatTimeLeft(end))
  const isOver = !left
  const tellEnd = useEffectEvent(() => onEnd?.())

  // biome-ignore lint/correctness/useExhaustiveDependencies: another moment ends anew
  useEffect(() => {
    if (isOver) tellEnd()
  }, [isOver, end])

  return isOver ? ended : children(left)
}

/** Nothing once the moment has come. */
export function formatTimeLeft(end: number, now = shopNow()) {
  const seconds = Math.ceil((end - now) / 1000)
  if (!(seconds > 0)) return ''
  const days = Math.floor(seconds / 86_400)
  if (days) return `${days} ${days === 1 ? 'dia' : 'dias'}`
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60]
  return parts.map(part => String(part).padStart(2, '0')).join(':')
}

// One clock for all countdowns, which strikes on the full second.
const listeners = new Set<() => void>()
let timer: ReturnType<typeof setTimeout>

function callListeners() {
  timer = setTimeout(callListeners, 1000 - (Date.now() % 1000))
  for (const listener of [...listeners]) listener()
}

function listenToSeconds(listener: () => void) {
  if (!listeners.size) timer = setTimeout(callListeners, 1000 - (Date.now() % 1000))
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
    if (!listeners.size) clearTimeout(timer)
  }
}
