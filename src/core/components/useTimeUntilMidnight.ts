import { useState } from 'react'
import { getDayFromToday } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { useCountdown } from './useCountdown'

/** Returns the hours, minutes and seconds until midnight, with two digits each. After midnight, the next day counts. */
export function useTimeUntilMidnight() {
  // counts down to a midnight in a year, so that it never ends while the page is open
  const [duration] = useState(() => getDayFromToday(365).getTime() - shopNow())
  const secondsLeft = Math.ceil(useCountdown(duration) / 1000) - 1
  const hours = Math.floor(secondsLeft / 3600) % 24 // without the whole days
  const minutes = Math.floor(secondsLeft / 60) % 60
  return [hours, minutes, secondsLeft % 60].map(part => String(part).padStart(2, '0'))
}
