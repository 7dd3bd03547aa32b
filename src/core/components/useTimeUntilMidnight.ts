import { useSyncExternalStore } from 'react'
import { createShopDate, getShopDateParts, splitIntoTimeParts } from '#/core/functions/dates'
import { shopNow } from '#/core/functions/shopNow'
import { listenEverySecond } from './listenEverySecond'

/** Returns the hours, minutes and seconds until midnight, such as `['05', '03', '09']`. */
export const useTimeUntilMidnight = () => splitIntoTimeParts(useSyncExternalStore(listenEverySecond, countSecondsUntilMidnight))

function countSecondsUntilMidnight() {
  const now = shopNow()
  const { year, month, day } = getShopDateParts(now)
  const midnight = createShopDate(year, month, day + 1).getTime()
  // minus 1, because no clock shows 24:00:00: the countdown runs from 23:59:59 at midnight to 00:00:00 in the day's last second
  return Math.ceil((midnight - now) / 1000) - 1
}
