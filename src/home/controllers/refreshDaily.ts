import { scope } from '#/appConfig/scope'
import { shopDateParts } from '#/core/functions/dates'
import { HomeController } from './HomeController'

/** Milliseconds between two looks at the calendar. */
const checkInterval = 10_000

let shownDay = shopDateParts().day

/**
 * The offers of a day end with it: a home that is open at midnight, or is looked at again the next morning,
 * asks for the new ones until it has them.
 */
export function refreshDaily() {
  const timer = setInterval(async () => {
    const today = shopDateParts().day
    if (today === shownDay) return
    await new HomeController().refresh()
    if (scope.productController.showCasesLoaded) shownDay = today
  }, checkInterval)
  return () => clearInterval(timer)
}
