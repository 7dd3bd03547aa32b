import { useSyncExternalStore } from 'react'
import { getStartOfDay, splitIntoHoursMinutesSeconds } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { listenEverySecond } from './listenEverySecond'

/** Returns the hours, minutes and seconds until midnight, such as `['05', '03', '09']`. */
export const useTimeUntilMidnight = () =>
  splitIntoHoursMinutesSeconds(useSyncExternalStore(listenEverySecond, getSecondsOfMidnightCountdown))

function getSecondsOfMidnightCountdown() {
  const now = shopNow()
  const startOfTomorrow = getStartOfDay(now, 1).getTime()
  const secondsLeft = Math.ceil((startOfTomorrow - now) / 1000)
  return secondsLeft - 1 // the countdown begins at 23:59:59, because no clock shows 24:00:00, so it is always a second ahead
}
