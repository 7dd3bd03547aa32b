import { scope } from '#/appConfig/scope'
import { getShopDateParts } from '#/core/functions/dates'
import { HomeController } from './HomeController'

/** How often to check whether a new day has begun, in milliseconds. */
const checkInterval = 10_000

let shownDay = getShopDateParts().day

/** Loads the home again after midnight, when the offers of the day have ended. Returns a function that stops this. */
export function refreshHomeAtMidnight() {
  const home = new HomeController()
  const timer = setInterval(async () => {
    const today = getShopDateParts().day
    if (today === shownDay) return
    await home.refresh()
    const hasNewShelves = scope.productController.showCasesLoaded // false if the refresh has failed
    if (hasNewShelves) shownDay = today // otherwise the next check tries again
  }, checkInterval)
  return () => clearInterval(timer)
}
