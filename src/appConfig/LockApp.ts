import { isAppOutdated } from '#/core/repository/http'
import { appVersion, isAndroid } from '#/core/settings'
import { Data } from './Data'

export const LockApp = {
  /** Tells whether this version of the app is too old to be used. */
  isLockApp() {
    const { versionMinAppAndroid, versionMinAppIOS } = Data.appConfig
    const minimum = isAndroid ? versionMinAppAndroid : versionMinAppIOS
    return isAppOutdated.value || isVersionBelow(appVersion, minimum)
  },
}

/** Compares the numbers of two versions: "1.9" is below "1.10". If the minimum can't be read, no version is below it. */
export function isVersionBelow(version: string, minimum: string) {
  const numbers = version.split('.').map(Number)
  const minimumNumbers = minimum.split('.').map(Number)
  if (minimumNumbers.some(Number.isNaN)) return false
  // the first number that differs decides
  for (const [index, minimumNumber] of minimumNumbers.entries()) {
    const number = numbers[index] ?? 0
    if (number !== minimumNumber) return number < minimumNumber
  }
  return false
}
