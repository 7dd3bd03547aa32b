import { scope } from '#/appConfig/scope'
import { getShopDateParts } from '#/core/functions/dates'
import { HomeController } from './HomeController'

/** How often to check whether a new day has begun, in milliseconds. */
const checkInterval = 10_000

/** The day of the month on which the home was last refreshed. */
let refreshedDay = getShopDateParts().day
/** The day of the month of the offers of the day. It is older than `refreshedDay` while only these can't be loaded. */
let offersDay = refreshedDay
/** Milliseconds until missing offers are tried again. The wait doubles after each try, because the store may have none today. */
let offersRetryDelay = checkInterval
/** The `performance.now()` from which missing offers may be tried again. */
let nextOffersTry = 0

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
      offersRetryDelay = checkInterval
      nextOffersTry = 0
    }
    if (performance.now() < nextOffersTry) return
    nextOffersTry = performance.now() + offersRetryDelay
    offersRetryDelay *= 2
    const hasNewOffers = await productController.loadMissingOffersOfTheDay()
    if (hasNewOffers) offersDay = today
  }, checkInterval)
  return () => clearInterval(timer)
}
