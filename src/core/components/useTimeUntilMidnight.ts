import { useSyncExternalStore } from 'react'
import { formatTimeParts, getStartOfDay } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { listenEverySecond } from './listenEverySecond'

/** Returns the hours, minutes and seconds until midnight, such as `['05', '03', '09']`. */
export const useTimeUntilMidnight = () => formatTimeParts(useSyncExternalStore(listenEverySecond, countSecondsUntilMidnight))

function countSecondsUntilMidnight() {
  const now = shopNow()
  const endOfDay = getStartOfDay(now, 1).getTime()
  const secondsLeft = Math.ceil((endOfDay - now) / 1000)
  return secondsLeft - 1 // a day's countdown begins at 23:59:59, because no clock shows 24:00:00, and ends at 00:00:00
}
