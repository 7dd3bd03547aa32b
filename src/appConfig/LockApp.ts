import { isAppOutdated } from '#/core/repository/http'
import { appVersion, isAndroid } from '#/core/settings'
import { Data } from './Data'

export const LockApp = {
  /** Whether this version may no longer run. */
  isLockApp() {
    const { versionMinAppAndroid, versionMinAppIOS } = Data.appConfig
    return isAppOutdated.value || isVersionBelow(appVersion, isAndroid ? versionMinAppAndroid : versionMinAppIOS)
  },
}

/** Compares part by part as numbers; an unreadable minimum asks for nothing. */
export function isVersionBelow(version: string, minimum: string) {
  const parts = version.split('.').map(Number)
  const least = minimum.split('.').map(Number)
  if (least.some(Number.isNaN)) return false
  const difference = least.map((part, place) => (parts[place] ?? 0) - part).find(part => part !== 0) ?? 0
  return difference < 0
}
