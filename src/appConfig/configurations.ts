import { ChangeNotifier } from '#/core/ChangeNotifier'
import { isAppOutdated } from '#/core/repository/http'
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
const maxWait = 5000
/** Milliseconds until a service that gave no answer is asked again. */
const retryDelay = 10_000

/** Resolves when the app can go on: at once with the configurations of the last run, else with the answers. */
export async function restoreOrLoadConfigurations() {
  isAppOutdated.addListener(updateLockPage)
  Data.appConfig = ConfigRepository.getSavedAppConfig()
  Data.genericConfig = ConfigRepository.getSavedGenericConfig()
  if (!ConfigRepository.hasSavedConfigurations()) await Promise.race([loadConfigurations(), wait(maxWait)])
}

/** An answer holds as soon as it comes. */
export function loadConfigurations() {
  return Promise.all([
    ConfigRepository.getAppConfig().then(config => setConfiguration('appConfig', config)),
    loadGenericConfig().then(areThere => {
      // a start without network must not cost the whole run the store's ways to pay and to deliver
      if (!areThere) setTimeout(loadConfigurations, retryDelay)
    }),
  ])
}

/** Whether the store has told its switches. */
export async function loadGenericConfig() {
  const json = await ConfigRepository.getConfigGeneric()
  if (json) setConfiguration('genericConfig', GenericConfigModel.fromJson(json))
  return !!json
}

function setConfiguration<Name extends 'appConfig' | 'genericConfig'>(name: Name, value: (typeof Data)[Name]) {
  if (JSON.stringify(value) === JSON.stringify(Data[name])) return
  Data[name] = value
  scope.themeModel.apply()
  configurationChanges.notifyListeners()
  updateLockPage()
}

/** A version that may no longer run shows nothing but the way to the app shop. */
export function updateLockPage() {
  const isLocked = LockApp.isLockApp()
  const isShown = stack.top?.name === 'LockPage'
  if (isLocked && !isShown) void replaceAll('LockPage')
  if (!isLocked && isShown) void replaceAll('HomePage')
}
