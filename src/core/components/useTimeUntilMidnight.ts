import { useState } from 'react'
import { getDayFromToday } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { useCountdown } from './useCountdown'

/** Returns the hours, minutes and seconds until midnight, such as `['05', '03', '09']`. At midnight, a new countdown begins. */
export function useTimeUntilMidnight() {
  // This countdown lasts about a year, because the page may stay open after midnight. `hours` leaves out the whole days.
  const [duration] = useState(() => getDayFromToday(365).getTime() - shopNow())
  const timeLeft = useCountdown(duration)
  // the last second of the day shows 00:00:00, and midnight shows 23:59:59
  const secondsLeft = Math.ceil(timeLeft / 1000) - 1
  const hours = Math.floor(secondsLeft / 3600) % 24
  const minutes = Math.floor(secondsLeft / 60) % 60
  const seconds = secondsLeft % 60
  return [hours, minutes, seconds].map(part => String(part).padStart(2, '0'))
}
