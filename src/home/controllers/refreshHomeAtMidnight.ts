import { scope } from '#/appConfig/scope'
import { getShopDateParts } from '#/core/functions/dates'
import { HomeController } from './HomeController'

/** How often to check whether a new day has begun, in milliseconds. */
const checkInterval = 10_000

/** The day of the month on which the home was last refreshed. */
let refreshedDay = getShopDateParts().day
/** The day of the month of the offers of the day. It is older than `refreshedDay` while only these can't be loaded. */
let offersDay = refreshedDay

/** Loads the home again after midnight, when the offers of the day have ended. Returns a function that stops this. */
export function refreshHomeAtMidnight() {
  const home = new HomeController()
  const timer = setInterval(async () => {
    const { productController } = scope
    const today = getShopDateParts().day
    if (today === offersDay) return
    if (today !== refreshedDay) {
      await home.refresh()
      const hasNewShelves = productController.showCasesLoaded // false if the refresh has failed
      if (!hasNewShelves) return // the next check tries again
      refreshedDay = today
    }
    const hasNewOffers = await productController.loadMissingOffersOfTheDay()
    if (hasNewOffers) offersDay = today // otherwise the next check tries again
  }, checkInterval)
  return () => clearInterval(timer)
}
