import { runInQueue } from '#/core/functions/runInQueue'
import { OurSnackbar } from '#/core/OurSnackbar'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { wait } from '#/platform/wait'
import * as Devices from '#/user/repository/devices'
import { listUpdateDelay } from './customerLoaders'
import { hasFlag, setFlag } from './signInFlags'
import type { UserController } from './UserController'

/*
 * The list of the phones on which a customer is signed in. Its changes run in turn: a phone that is put on it while it is still
 * being struck off would go as well. Never wait for a turn inside another one: that would take for ever.
 */
const runInDeviceQueue = <R>(work: () => Promise<R>) => runInQueue('devices', work)

/** Takes this phone off the list of whoever has signed out here; what fails is noted for another time. */
export const unregisterDevice = () => runInDeviceQueue(removeLeftoverDevice)

async function removeLeftoverDevice() {
  if (hasFlag('isDeviceLeft') && (await Devices.deleteDeviceLogin(DeviceInfo.deviceKey).catch(() => false)))
    setFlag('isDeviceLeft', false)
}

/** Gives whether the service ended all sign-ins. */
export const signOutEverywhere = (code: number) => runInDeviceQueue(() => removeAllDevices(code))

/** A second time if need be, as others may still be in. */
async function removeAllDevices(code: number) {
  const removeAll = () => Devices.deleteAllDevicesLogin(code).catch(() => false)
  return (await removeAll()) || removeAll()
}

/** Ends all other sign-ins of the customer who is signed in here. */
export const signOutElsewhere = (controller: UserController, code: number) =>
  runInDeviceQueue(async () => {
    // should the app be closed in between, its next start lists it again, instead of taking it for struck off
    if (controller.code === code) setFlag('isDeviceListed', false)
    await removeAllDevices(code)
    if (controller.code === code) await saveDevice(controller, code)
  })

export const registerDevice = (controller: UserController, code: number) => runInDeviceQueue(() => saveDevice(controller, code))

async function saveDevice(controller: UserController, code: number) {
  setFlag('isDeviceListed', false)
  // never later: it would strike off whoever signs in now, who has the same key
  await removeLeftoverDevice()
  // whoever has gone while this turn was waited for would stay on the list
  if (controller.code !== code) return
  setFlag('isDeviceLeft', false)
  const isDone = await Devices.saveDeviceLogin(code).catch(() => false)
  if (isDone && controller.user?.idClient === code) setFlag('isDeviceListed', true)
}

/** A sign-in that was ended on another phone ends here too, once a second look has confirmed it. */
export async function checkDevice(controller: UserController, isConfirmed = false): Promise<void> {
  const code = controller.user?.idClient
  if (!code) return
  const [wasListed, keys] = await runInDeviceQueue(async () => {
    // only what stood on the list before it was asked for can have been struck off
    const wasListed = hasFlag('isDeviceListed')
    return [wasListed, await Devices.getDeviceKeys(code).catch(() => undefined)]
  })
  if (!keys || controller.user?.idClient !== code) return
  // also when the app was closed before it heard that it had been listed
  if (keys.includes(DeviceInfo.deviceKey)) return setFlag('isDeviceListed', true)
  if (!wasListed) return registerDevice(controller, code)
  if (!isConfirmed) {
    await wait(listUpdateDelay)
    // not for somebody who has signed in since: they may not be on the list yet
    if (controller.user?.idClient === code) await checkDevice(controller, true)
    return
  }
  await controller.signOut()
  OurSnackbar.snackBarOf(true, 'Sua conta foi desconectada deste aparelho')
}
