import { useState } from 'react'
import { dayFromToday } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { useCountdown } from './useCountdown'

/** Hours, minutes and seconds left of today, in two digits each; at its end the next day begins. */
export function useTimeUntilMidnight() {
  // to a midnight that no page lives to see: what lies between is whole days
  const [span] = useState(() => dayFromToday(365).getTime() - shopNow())
  const seconds = Math.ceil(useCountdown(span) / 1000) - 1
  return [Math.floor(seconds / 3600) % 24, Math.floor(seconds / 60) % 60, seconds % 60].map(part => String(part).padStart(2, '0'))
}
