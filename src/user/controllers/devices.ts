import { runInQueue } from '#/core/functions/runInQueue'
import { OurSnackbar } from '#/core/OurSnackbar'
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

/** Removes this phone from the list of the customer who has signed out. If that fails, a later start of the app tries again. */
export const unregisterDevice = () => runInDeviceQueue(removeSignedOutDevice)

async function removeSignedOutDevice() {
  if (!hasFlag('isDeviceLeft')) return
  const isRemoved = await Devices.deleteDeviceLogin(DeviceInfo.deviceKey).catch(() => false)
  if (isRemoved) setFlag('isDeviceLeft', false)
}

/** Ends the customer's sign-ins on all phones, also on this one. Returns false if the service didn't confirm it. */
export const signOutEverywhere = (code: number) => runInDeviceQueue(() => removeAllDevices(code))

/** Tries twice, because a failure would leave other people signed in. */
async function removeAllDevices(code: number) {
  const removeAll = () => Devices.deleteAllDevicesLogin(code).catch(() => false)
  return (await removeAll()) || removeAll()
}

/** Ends the customer's sign-ins on all other phones. */
export const signOutElsewhere = (controller: UserController, code: number) =>
  runInDeviceQueue(async () => {
    // The service can only remove all phones, so this one is added again. If the app is closed in between, its next start adds it
    // again because of this flag, instead of signing the customer out.
    if (controller.code === code) setFlag('isDeviceListed', false)
    await removeAllDevices(code)
    if (controller.code === code) await registerDeviceNow(controller, code)
  })

/** Adds this phone to the list of the customer who has signed in. */
export const registerDevice = (controller: UserController, code: number) =>
  runInDeviceQueue(() => registerDeviceNow(controller, code))

async function registerDeviceNow(controller: UserController, code: number) {
  setFlag('isDeviceListed', false)
  // report an earlier sign-out first: the service only gets the phone's key, so a later report would end the new sign-in
  await removeSignedOutDevice()
  // if the customer has signed out while this waited in the queue, the phone would stay on their list
  if (controller.code !== code) return
  setFlag('isDeviceLeft', false)
  const isDone = await Devices.saveDeviceLogin(code).catch(() => false)
  if (isDone && controller.user?.idClient === code) setFlag('isDeviceListed', true)
}

/**
 * Signs the customer out if this phone has disappeared from their list, because they have ended its sign-in on another phone.
 * Checks the list a second time before that, because it may lag behind.
 */
export async function registerDeviceOrSignOut(controller: UserController, { isSecondCheck = false } = {}): Promise<void> {
  const code = controller.user?.idClient
  if (!code) return
  const [wasListed, keys] = await runInDeviceQueue(async () => {
    // read this before the request: only a phone that was already on the list can have been removed from it
    const wasListed = hasFlag('isDeviceListed')
    return [wasListed, await Devices.getDeviceKeys(code).catch(() => undefined)]
  })
  if (!keys || controller.user?.idClient !== code) return
  // the flag may still be false, if the answer to `registerDeviceNow` got lost
  if (keys.includes(DeviceInfo.deviceKey)) return setFlag('isDeviceListed', true)
  if (!wasListed) return registerDevice(controller, code)
  if (!isSecondCheck) {
    await wait(listUpdateDelay)
    // if somebody else has signed in, their list may not contain this phone yet
    if (controller.user?.idClient === code) await registerDeviceOrSignOut(controller, { isSecondCheck: true })
    return
  }
  await controller.signOut()
  OurSnackbar.snackBarOf(true, 'Sua conta foi desconectada deste aparelho')
}
