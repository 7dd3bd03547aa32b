import { runInQueue } from '#/core/functions/runInQueue'
import { showError } from '#/core/OurSnackbar'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { wait } from '#/platform/wait'
import * as Devices from '#/user/repository/devices'
import { listUpdateDelay } from './customerLoaders'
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
export const signOutEverywhere = (code: number) => runInDeviceQueue(() => endAllSignIns(code))

async function endAllSignIns(code: number) {
  const sendRequest = () => Devices.deleteAllDevicesLogin(code).catch(() => false)
  if (await sendRequest()) return true
  // after a failure other phones would stay signed in, so try a second time
  return sendRequest()
}

export const signOutElsewhere = (controller: UserController, code: number) =>
  runInDeviceQueue(async () => {
    const isStillSignedIn = () => controller.code === code
    // `endAllSignIns` also removes this phone from the service's list, until the last line adds it again. Clear the flag first:
    // otherwise, if the app closes in between, its next start would take the missing phone for a sign-out.
    if (isStillSignedIn()) setFlag('isDeviceListed', false)
    await endAllSignIns(code)
    if (isStillSignedIn()) await reportPendingSignOutAndRegisterDevice(controller, code)
  })

/** Adds this phone to the list of those on which the customer is signed in. */
export const registerDevice = (controller: UserController, code: number) =>
  runInDeviceQueue(() => reportPendingSignOutAndRegisterDevice(controller, code))

async function reportPendingSignOutAndRegisterDevice(controller: UserController, code: number) {
  const isStillSignedIn = () => controller.code === code
  // the phone counts as one of the customer's only after the service has confirmed that
  setFlag('isDeviceListed', false)
  // Report an earlier sign-out first. The report names only the phone, not the customer: if it were sent after this sign-in, it
  // would end this sign-in too.
  await reportPendingSignOut()
  // the customer may have signed out while this function waited: then don't register the phone for them
  if (!isStillSignedIn()) return
  // if the earlier sign-out couldn't be reported to the service, don't report it later: that would end the new sign-in
  setFlag('mustUnregisterDevice', false)
  const isDone = await Devices.recordDeviceLogin(code).catch(() => false)
  if (isDone && isStillSignedIn()) setFlag('isDeviceListed', true)
}

/**
 * Loads the service's list of the phones on which the customer is signed in. Adds this phone if it was never in the list. If this
 * phone has disappeared from the list, the customer has signed it out from another phone: this function then signs them out here
 * too. Before that, it checks the list a second time, because the service may be slow to update it.
 */
export async function registerDeviceOrSignOut(controller: UserController, { isSecondCheck = false } = {}): Promise<void> {
  const code = controller.user?.idClient
  if (!code) return
  const isStillSignedIn = () => controller.user?.idClient === code
  const { wasListed, deviceKeys } = await runInDeviceQueue(async () => ({
    wasListed: hasFlag('isDeviceListed'),
    deviceKeys: await Devices.getDeviceKeys(code).catch(() => undefined),
  }))
  if (!deviceKeys || !isStillSignedIn()) return
  const isListed = deviceKeys.includes(DeviceInfo.deviceKey)
  // the flag may still be false, if the service has added this phone but its answer got lost
  if (isListed) return setFlag('isDeviceListed', true)
  if (!wasListed) return registerDevice(controller, code)
  // This phone was on the list and is missing now. If it is still missing at the second check, another phone has signed it out.
  if (isSecondCheck) return signOutWithNotice(controller)
  await wait(listUpdateDelay)
  // The second check signs out a phone that isn't listed. If somebody else has just signed in, theirs may not be listed yet.
  if (isStillSignedIn()) await registerDeviceOrSignOut(controller, { isSecondCheck: true })
}

async function signOutWithNotice(controller: UserController) {
  await controller.signOut()
  showError('Sua conta foi desconectada deste aparelho')
}
