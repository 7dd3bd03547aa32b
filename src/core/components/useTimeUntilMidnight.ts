import { useSyncExternalStore } from 'react'
import { createShopDate, formatTimeParts, getShopDateParts } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { listenEverySecond } from './listenEverySecond'

/** Returns the hours, minutes and seconds until midnight, such as `['05', '03', '09']`. */
export const useTimeUntilMidnight = () => formatTimeParts(useSyncExternalStore(listenEverySecond, countSecondsUntilMidnight))

function countSecondsUntilMidnight() {
  const now = shopNow()
  const { year, month, day } = getShopDateParts(now)
  const midnight = createShopDate(year, month, day + 1).getTime()
  // the last second of a day shows 00:00:00, and midnight shows 23:59:59
  return Math.ceil((midnight - now) / 1000) - 1
}
