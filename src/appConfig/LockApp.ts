import { isAppOutdated } from '#/core/repository/http'
import { appVersion, isAndroid } from '#/core/settings'
import { Data } from './Data'

export const LockApp = {
  /** Tells whether this version of the app is too old to be used. */
  isLockApp() {
    const { versionMinAppAndroid, versionMinAppIOS } = Data.appConfig
    const minimum = isAndroid ? versionMinAppAndroid : versionMinAppIOS
    // `isAppOutdated` is true if the checkout service has refused a request because of the app's version
    return isAppOutdated.value || isVersionBelow(appVersion, minimum)
  },
}

/** Compares the numbers of two versions: "1.9" is below "1.10". */
export function isVersionBelow(version: string, minimum: string) {
  const numbers = version.split('.').map(Number)
  const minimumNumbers = minimum.split('.').map(Number)
  // a minimum with a typing error, such as "1.x", must not lock the app
  if (minimumNumbers.some(Number.isNaN)) return false
  // the first number that differs decides
  for (const [index, minimumNumber] of minimumNumbers.entries()) {
    const number = numbers[index] ?? 0
    if (number !== minimumNumber) return number < minimumNumber
  }
  return false
}
