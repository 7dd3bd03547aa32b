import { ChangeNotifier } from '#/core/ChangeNotifier'
import { isAppOutdated } from '#/core/repository/http'
import { wait } from '#/platform/wait'
import { replaceAll, stack } from '#/routes/stack'
import * as ConfigRepository from './ConfigRepository'
import { Data } from './Data'
import { GenericConfigModel } from './GenericConfigModel'
import { LockApp } from './LockApp'
import { scope } from './scope'

/** Tells its listeners about each change of a configuration, so that the pages can be redrawn. */
export const configurationChanges = new ChangeNotifier()

/** Milliseconds that the first start of the app waits for the configurations at most. */
const maxWait = 5000
/** Milliseconds until the configurations are loaded again if the store's switches could not be loaded. */
const retryDelay = 10_000

/** Restores the configurations that the last run has saved. If there are none, loads them and waits for the answers. */
export async function restoreOrLoadConfigurations() {
  isAppOutdated.addListener(openOrCloseLockPage)
  Data.appConfig = ConfigRepository.getSavedAppConfig()
  Data.genericConfig = ConfigRepository.getSavedGenericConfig()
  if (!ConfigRepository.hasSavedConfigurations()) await Promise.race([loadConfigurations(), wait(maxWait)])
}

/** Loads both configurations. Each takes effect as soon as it arrives. */
export function loadConfigurations() {
  return Promise.all([
    ConfigRepository.getAppConfig().then(config => setConfiguration('appConfig', config)),
    loadGenericConfig().then(isLoaded => {
      // with the defaults, some ways to pay and to deliver are off: they must come back after a start without network
      if (!isLoaded) setTimeout(loadConfigurations, retryDelay)
    }),
  ])
}

/** Loads the store's switches. Returns false if that fails. */
export async function loadGenericConfig() {
  const json = await ConfigRepository.getConfigGeneric()
  if (json) setConfiguration('genericConfig', GenericConfigModel.fromJson(json))
  return !!json
}

function setConfiguration<Name extends 'appConfig' | 'genericConfig'>(name: Name, value: (typeof Data)[Name]) {
  if (JSON.stringify(value) === JSON.stringify(Data[name])) return
  Data[name] = value
  scope.themeModel.applyTheme()
  configurationChanges.notifyListeners()
  openOrCloseLockPage()
}

/** Closes all pages and opens `LockPage` if this version of the app is too old. Opens the home when it may be used again. */
export function openOrCloseLockPage() {
  const isLocked = LockApp.isLockApp()
  const isLockPageOpen = stack.top?.name === 'LockPage'
  if (isLocked && !isLockPageOpen) void replaceAll('LockPage')
  if (!isLocked && isLockPageOpen) void replaceAll('HomePage')
}
