import { useEffect, useEffectEvent, useState } from 'react'

/**
 * Counts down from `duration`, in milliseconds, as soon as the component appears. Returns the milliseconds that are left, and
 * redraws the component every second. Calls `onEnd` once at the end, but never if the duration is 0 or negative from the start.
 */
export function useCountdown(duration: number, onEnd?: () => void) {
  const [timeLeft, setTimeLeft] = useState(duration)
  const handleEnd = useEffectEvent(() => onEnd?.())

  useEffect(() => {
    setTimeLeft(duration)
    if (!(duration > 0)) return // also for NaN
    // compares with the clock instead of counting seconds, because timers stop while the phone is asleep
    const endTime = Date.now() + duration
    let timer: ReturnType<typeof setTimeout>
    scheduleUpdate(duration)

    function scheduleUpdate(remaining: number) {
      // the display must change at each full second: after 300 ms if 2300 ms are left, and after 1000 ms if 2000 ms are left
      const timeUntilFullSecond = remaining % 1000 || 1000
      timer = setTimeout(updateTimeLeft, timeUntilFullSecond)
    }
    function updateTimeLeft() {
      const remaining = endTime - Date.now()
      setTimeLeft(remaining)
      if (remaining > 0) scheduleUpdate(remaining)
      else handleEnd()
    }
    return () => clearTimeout(timer)
  }, [duration])

  return timeLeft
}
