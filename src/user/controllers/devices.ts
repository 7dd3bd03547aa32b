import { loadUntilUpdated } from '#/core/functions/loadUntilUpdated'
import { runInQueue } from '#/core/functions/runInQueue'
import { shopNow } from '#/core/functions/shopNow'
import { showError } from '#/core/OurSnackbar'
import { removeMask } from '#/core/utils/masks'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { durableStorage } from '#/platform/durableStorage'
import * as Devices from '#/user/repository/devices'
import { hasFlag, setFlag } from './signInFlags'
import type { UserController } from './UserController'

/**
 * The service keeps a list of the phones on which a customer is signed in. All changes of this list run one after another: if
 * this phone were added while the request to remove it is still on its way, it would be removed again. Don't call this function
 * inside its own `work`, because that would wait for itself forever.
 */
const runInDeviceQueue = <R>(work: () => Promise<R>) => runInQueue('devices', work)

/** Tells the service that the customer has signed out on this phone. If that fails, `syncDeviceWithService` tries again. */
export const unregisterDevice = () => runInDeviceQueue(reportPendingSignOut)

async function reportPendingSignOut() {
  if (!hasFlag('mustUnregisterDevice')) return
  const isRemoved = await Devices.deleteDeviceLogin(DeviceInfo.deviceKey).catch(() => false)
  if (isRemoved) setFlag('mustUnregisterDevice', false)
}

/**
 * Removes all phones, also this one, from the service's list. The other phones then sign the customer out by themselves. On this
 * one, the caller has to do that. Returns false if the service didn't confirm it.
 */
export const signOutEverywhere = (code: number) =>
  runInDeviceQueue(async () => {
    if (await endAllSignIns(code)) return true
    // the service may have done it although its answers got lost: its list is then empty
    const deviceKeys = await Devices.getDeviceKeys(code)
    return deviceKeys?.length === 0
  })

async function endAllSignIns(code: number) {
  const sendRequest = () => Devices.deleteAllDevicesLogin(code).catch(() => false)
  if (await sendRequest()) return true
  // after a failure other phones would stay signed in, so try a second time
  return sendRequest()
}

/** Signs the customer out on all phones but this one. */
export const signOutElsewhere = (controller: UserController, code: number) =>
  runInDeviceQueue(async () => {
    const isStillSignedIn = () => controller.code === code
    // `endAllSignIns` also removes this phone from the service's list, and the last line adds it again. If the app closes in
    // between and this flag is still true, the next start of the app signs the customer out.
    if (isStillSignedIn()) setFlag('isDeviceListed', false)
    await endAllSignIns(code)
    if (isStillSignedIn()) await reportPendingSignOutAndRegisterDevice(controller, code)
  })

/** Adds this phone to the list of those on which the customer is signed in. */
export const registerDevice = (controller: UserController, code: number) =>
  runInDeviceQueue(() => reportPendingSignOutAndRegisterDevice(controller, code))

async function reportPendingSignOutAndRegisterDevice(controller: UserController, code: number) {
  const isStillSignedIn = () => controller.code === code
  setFlag('isDeviceListed', false)
  // Wait until the sign-in is stored. If the phone ends the app before that, nobody is signed in at the next start, and the
  // customer's list must not contain this phone.
  await durableStorage.waitUntilWritten()
  // Report an earlier sign-out before the new sign-in. The report names only the phone, not the customer: if it were sent later,
  // it would end the new sign-in too.
  await reportPendingSignOut()
  if (!isStillSignedIn()) return
  // Clear this flag even if the service hasn't received the old sign-out: reporting it later would end the new sign-in.
  setFlag('mustUnregisterDevice', false)
  const isRegistered = await Devices.recordDeviceLogin(code).catch(() => false)
  if (!isRegistered || !isStillSignedIn()) return
  durableStorage.set('deviceAddedAt', String(shopNow()))
  saveDeviceAsListed()
}

function saveDeviceAsListed() {
  durableStorage.set('listedDeviceKey', DeviceInfo.deviceKey)
  setFlag('isDeviceListed', true)
}

/**
 * Adds this phone to the service's list of the customer's phones if it was never there. If it has disappeared from the list, the
 * customer has signed it out from another phone: this function then signs them out here too.
 */
export async function registerDeviceOrSignOut(controller: UserController) {
  const code = controller.user?.idClient
  if (!code) return
  const isStillSignedIn = () => controller.user?.idClient === code
  const status = await fetchConfirmedDeviceStatus(code, isStillSignedIn)
  // somebody else may have signed in meanwhile, to whom the answer doesn't apply
  if (!isStillSignedIn()) return
  if (status === 'neverListed') await registerDevice(controller, code)
  if (status === 'removed') await signOutWithNotice(controller)
}

/** Milliseconds that the service may need to show this phone in its list after adding it. */
const maxListDelay = 10_000
const wasJustAdded = () => shopNow() - Number(durableStorage.get('deviceAddedAt') ?? 0) < maxListDelay

/**
 * Like `fetchDeviceStatus`, but checks 'removed' a second time. If this phone was only just added to the list, checks it up to four
 * times, because the service may be slow to show it there.
 */
function fetchConfirmedDeviceStatus(code: number, isStillSignedIn: () => boolean) {
  let maxChecks = 2
  const fetchStatus = () =>
    runInDeviceQueue(() => {
      // decide this before the request: its answer shows the list as it was then, but may arrive much later
      maxChecks = wasJustAdded() ? 4 : 2
      return fetchDeviceStatus(code, isStillSignedIn)
    })
  return loadUntilUpdated(
    fetchStatus,
    status => status === 'removed' && isStillSignedIn(),
    () => maxChecks,
  )
}

/**
 * Finds out whether this phone is on the service's list of the customer's phones. Undefined if the list can't be loaded. Call it
 * inside `runInDeviceQueue`.
 */
async function fetchDeviceStatus(code: number, isStillSignedIn: () => boolean) {
  const wasListed = hasFlag('isDeviceListed')
  const deviceKeys = await Devices.getDeviceKeys(code).catch(() => undefined)
  const hasNoList = deviceKeys === null
  if (hasNoList && !wasListed) return 'neverListed'
  if (!deviceKeys) return undefined
  const isListed = (key: string) => deviceKeys.some(listedKey => isSameDevice(listedKey, key))
  if (!isListed(DeviceInfo.deviceKey)) {
    // If the phone has lost its local storage, it has a new key, but the list still contains the old one.
    const isOldKeyListed = isListed(durableStorage.get('listedDeviceKey') ?? '')
    return wasListed && !isOldKeyListed ? 'removed' : 'neverListed'
  }
  // set the flag here, inside the queue: later, `signOutElsewhere` may already have cleared it for its own change of the list
  if (isStillSignedIn()) saveDeviceAsListed()
  return 'listed'
}

/** Compares the letters and digits of two keys, because the service may write a key in capitals or with other separators. */
export const isSameDevice = (key: string, otherKey: string) =>
  removeMask(key).toLowerCase() === removeMask(otherKey).toLowerCase()

async function signOutWithNotice(controller: UserController) {
  await controller.signOut()
  showError('Sua conta foi desconectada deste aparelho')
}
