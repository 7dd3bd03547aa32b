import { inTurn } from '#/core/functions/inTurn'
import { OurSnackbar } from '#/core/OurSnackbar'
import { DeviceInfo } from '#/platform/DeviceInfo'
import { storage } from '#/platform/storage'
import { wait } from '#/platform/wait'
import * as Devices from '#/user/repository/devices'
import type { UserController } from './UserController'

// The places where customers are signed in. A new one is listed after what is still being struck off, or it would go as well.

export const strikeOffDevice = (deviceKey: string) => inTurn('devices', () => Devices.deleteDeviceLogin(deviceKey))
export const strikeOffAllDevices = (code: number) => inTurn('devices', () => Devices.deleteAllDevicesLogin(code))

/** The service has this phone on the customer's list. */
const isListed = {
  get: () => storage.get('isDeviceListed') === 'yes',
  set: (isTrue: boolean) => storage.set('isDeviceListed', isTrue ? 'yes' : 'no'),
}

export async function listDevice(controller: UserController, code: number) {
  isListed.set(false)
  const isDone = await inTurn('devices', () => Devices.saveDeviceLogin(code)).catch(() => false)
  if (isDone && controller.user?.idClient === code) isListed.set(true)
}

/** Milliseconds by which the list may lag behind what was done to it. */
export const listLag = 2000

/** A sign-in that was ended on another phone ends here too, once a second look has confirmed it. */
export async function checkDevice(controller: UserController, isConfirmed = false): Promise<void> {
  const code = controller.user?.idClient
  if (!code) return
  // only what stood on the list before it was asked for can have been struck off
  const wasListed = isListed.get()
  const keys = await Devices.getDeviceKeys(code).catch(() => undefined)
  if (!keys || controller.user?.idClient !== code) return
  // also when the app was closed before it heard that it had been listed
  if (keys.includes(DeviceInfo.deviceKey)) return isListed.set(true)
  if (!wasListed) return listDevice(controller, code)
  if (!isConfirmed) {
    await wait(listLag)
    // whoever has come since is on the list as late
    if (controller.user?.idClient === code) await checkDevice(controller, true)
    return
  }
  await controller.signOut()
  OurSnackbar.snackBarOf(true, 'Sua conta foi desconectada deste aparelho')
}
