import { scope } from '#/appConfig/scope'
import { shopClock } from '#/core/functions/dates'
import { HomeController } from './HomeController'

/** Milliseconds between two looks at the calendar. */
const pause = 10_000

let shownDay = shopClock().day

/**
 * The offers of a day end with it: a home that is open at midnight, or is looked at again the next morning,
 * asks for the new ones until it has them.
 */
export function renewDaily() {
  const timer = setInterval(async () => {
    const today = shopClock().day
    if (today === shownDay) return
    await new HomeController().refresh()
    if (scope.productController.showCasesLoaded) shownDay = today
  }, pause)
  return () => clearInterval(timer)
}
