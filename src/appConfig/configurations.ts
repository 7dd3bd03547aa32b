import { ChangeNotifier } from '#/core/ChangeNotifier'
import { wait } from '#/platform/wait'
import { replaceAll, stack } from '#/routes/stack'
import * as ConfigRepository from './ConfigRepository'
import { Data } from './Data'
import { GenericConfigModel } from './GenericConfigModel'
import { LockApp } from './LockApp'
import { scope } from './scope'

export const configurationChanges = new ChangeNotifier()

/**
 * The longest time in milliseconds that the page of a link waits for the configurations at the first start. After that, it uses
 * the defaults. The home doesn't wait that long, but only for `maxStartWait`.
 */
const maxWait = 5000
/** Milliseconds until the app tries again to load the generic configuration. */
const retryDelay = 10_000

/** Restores the saved configurations. If one is missing, requests both, and waits up to `maxWait` for the answers. */
export async function restoreOrLoadConfigurations() {
  // on the first start, nothing is saved, so these are the defaults
  Data.appConfig = ConfigRepository.getSavedAppConfig()
  Data.genericConfig = ConfigRepository.getSavedGenericConfig()
  const isFirstStart = !ConfigRepository.hasSavedConfigurations()
  if (isFirstStart) await Promise.race([loadConfigurations(), wait(maxWait)])
}

/** Loads both configurations. Each takes effect as soon as it arrives. */
export const loadConfigurations = () => Promise.all([loadAppConfig(), loadGenericConfigOrRetryBoth()])

async function loadAppConfig() {
  const config = await ConfigRepository.getAppConfig()
  applyConfiguration('appConfig', config)
}

/** Without the generic configuration, some ways to pay and to deliver may be missing. So if loading fails, tries again later. */
async function loadGenericConfigOrRetryBoth() {
  const isLoaded = await loadGenericConfig()
  // load the app's configuration again too: usually the phone has no network, so neither of the two has arrived
  if (!isLoaded) setTimeout(loadConfigurations, retryDelay)
}

/** Loads the generic configuration, which tells for example which features are on. Returns false if that fails. */
export async function loadGenericConfig() {
  const json = await ConfigRepository.getConfigGeneric()
  if (!json) return false
  applyConfiguration('genericConfig', GenericConfigModel.fromJson(json))
  return true
}

function applyConfiguration<Name extends 'appConfig' | 'genericConfig'>(name: Name, value: (typeof Data)[Name]) {
  const isUnchanged = JSON.stringify(value) === JSON.stringify(Data[name])
  if (isUnchanged) return
  Data[name] = value
  scope.themeModel.applyTheme()
  configurationChanges.notifyListeners()
  openOrCloseLockPage()
}

/**
 * Replaces all pages with `LockPage` if this version of the app is too old to be used. If the store allows this version again,
 * replaces `LockPage` with the home.
 */
export function openOrCloseLockPage() {
  const isLocked = LockApp.isLockApp()
  const isLockPageOpen = stack.top?.name === 'LockPage'
  if (isLocked && !isLockPageOpen) void replaceAll('LockPage')
  if (!isLocked && isLockPageOpen) void replaceAll('HomePage')
}
