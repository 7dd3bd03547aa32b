import { ChangeNotifier } from '#/core/ChangeNotifier'
import { isOutdated } from '#/core/repository/http'
import { wait } from '#/platform/wait'
import { replaceAll, stack } from '#/routes/stack'
import * as ConfigRepository from './ConfigRepository'
import { Data } from './Data'
import { GenericConfigModel } from './GenericConfigModel'
import { LockApp } from './LockApp'
import { scope } from './scope'

/** Speaks up after every change of the configurations, which any page may have read. */
export const configurationChanges = new ChangeNotifier()

/** Milliseconds that a first start waits for them at most. */
const patience = 5000
/** Milliseconds until a service that gave no answer is asked again. */
const retryPause = 10_000

/** Resolves when the app can go on: at once with the configurations of the last run, else with the answers. */
export async function startConfigurations() {
  isOutdated.addListener(showLock)
  Data.appConfig = ConfigRepository.lastAppConfig()
  Data.genericConfig = ConfigRepository.lastGenericConfig()
  if (!ConfigRepository.hasLast()) await Promise.race([askForConfigurations(), wait(patience)])
}

/** An answer holds as soon as it comes. */
export function askForConfigurations() {
  return Promise.all([
    ConfigRepository.getAppConfig().then(config => change('appConfig', config)),
    askForSwitches().then(areThere => {
      // a start without network must not cost the whole run the store's ways to pay and to deliver
      if (!areThere) setTimeout(askForConfigurations, retryPause)
    }),
  ])
}

/** Whether the store has told its switches. */
export async function askForSwitches() {
  const json = await ConfigRepository.getConfigGeneric()
  if (json) change('genericConfig', GenericConfigModel.fromJson(json))
  return !!json
}

function change<Name extends 'appConfig' | 'genericConfig'>(name: Name, value: (typeof Data)[Name]) {
  if (JSON.stringify(value) === JSON.stringify(Data[name])) return
  Data[name] = value
  scope.themeModel.apply()
  configurationChanges.notifyListeners()
  showLock()
}

/** A version that may no longer run shows nothing but the way to the app shop. */
export function showLock() {
  const isLocked = LockApp.isLockApp()
  const isShown = stack.top?.name === 'LockPage'
  if (isLocked && !isShown) void replaceAll('LockPage')
  if (!isLocked && isShown) void replaceAll('HomePage')
}
