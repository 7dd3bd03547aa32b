import { useState } from 'react'
import { getDayFromToday, splitTime } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { useCountdown } from './useCountdown'

const secondsPerDay = 24 * 60 * 60

/** Returns the hours, minutes and seconds until midnight, such as `['05', '03', '09']`. At midnight, a new countdown begins. */
export function useTimeUntilMidnight() {
  // a countdown to the next midnight would stop there, but the page may stay open longer: count down to a midnight in a year
  const [duration] = useState(() => getDayFromToday(365).getTime() - shopNow())
  const timeLeft = useCountdown(duration)
  // Leaves out the whole days. The last second of a day shows 00:00:00, and midnight shows 23:59:59.
  const secondsLeft = (Math.ceil(timeLeft / 1000) - 1) % secondsPerDay
  return splitTime(secondsLeft)
}
