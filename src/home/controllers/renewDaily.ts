import { scope } from '#/appConfig/scope'
import { HomeController } from './HomeController'

/** Milliseconds between two looks at the calendar. */
const pause = 10_000

let shownDay = new Date().getDate()

/**
 * The offers of a day end with it: a home that is open at midnight, or is looked at again the next morning,
 * asks for the new ones until it has them.
 */
export function renewDaily() {
  const timer = setInterval(async () => {
    const today = new Date().getDate()
    if (today === shownDay) return
    await new HomeController().refresh()
    if (scope.productController.showCasesLoaded) shownDay = today
  }, pause)
  return () => clearInterval(timer)
}
